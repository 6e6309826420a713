#pragma once

#include "engine/render/DrawList.h"
#include "engine/render/gl/GlObjects.h"

namespace keepfront {

// The sun's own look at the world: how far its light reaches. What stands still is drawn once and kept.
class SunShadows {
public:
    ~SunShadows();

    // Whether anything that stands still has changed since the last frame.
    bool Follow(const SomeItems& still, const SomeItems& moving, int size);

    // Begins drawing: into the map that is kept, or into a copy of it, for what moves.
    void BeginStill();
    void BeginMoving();

    // For shaders: as a map to compare with, and as plain depths.
    void Bind() const;

    const Matrix& ToMap() const { return toMap; }
    // Across the map, and along the light.
    float Width() const { return width; }
    float Depth() const { return depth; }
    int Size() const { return size; }

private:
    struct Map {
        GLuint texture = 0, frame = 0;
    };
    Map still, whole;
    GLuint compare = 0, plain = 0;  // ways to read a map
    int size = 0;
    uint64_t seen = 0;
    Matrix toMap{1};
    float width = 1, depth = 1;

    void Resize(int size);
    void Fit(const SomeItems& items);  // lays the map over them
};

}  // namespace keepfront
