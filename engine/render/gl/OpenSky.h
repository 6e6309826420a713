#pragma once

#include "engine/render/DrawList.h"
#include "engine/render/gl/GlObjects.h"

namespace keepfront {

// How much sky the ground sees at each place, past the cliffs and the things that stand on it. Made from a
// look straight down whenever something that stands still has changed.
class OpenSky {
public:
    static constexpr int Size = 1024;

    OpenSky();
    ~OpenSky();

    // Fits the map over all that stands still, and begins to draw how high it reaches.
    void Begin(const SomeItems& still);
    // `fill` fills the bound frame from what was drawn last: first heights, then the open sky.
    void Finish(const std::function<void(int pass)>& fill);
    void Bind() const;

    const Matrix& ToMap() const { return toMap; }
    // For shaders: the map's corner in x and z, one over its width, and the height it begins at.
    const Vector4& Place() const { return place; }
    float Depth() const { return depth; }

private:
    struct Map {
        GLuint texture = 0, frame = 0;
    };
    Map depths, heights, open;
    Matrix toMap{1};
    Vector4 place{0};
    float depth = 1;
};

}  // namespace keepfront
