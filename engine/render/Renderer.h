#pragma once

#include "engine/render/DrawList.h"
#include "engine/render/Texture.h"
#include "engine/render/View.h"

#include <string>

namespace keepfront {

// Turns what there is to see into pictures: with OpenGL ES, or not at all where there is no screen.
class Renderer {
public:
    virtual ~Renderer() = default;

    static Renderer& Current();  // the window's

    virtual glm::ivec2 ScreenSize() const = 0;  // of the window, in pixels
    // What neither notches nor rounded corners cut off, in pixels from the lower left corner.
    virtual Rect SafeArea() const {
        return {0, 0, static_cast<float>(ScreenSize().x), static_cast<float>(ScreenSize().y)};
    }
    virtual std::string DeviceName() const {
        return {};
    }                                                // of the graphics card, or of what stands in for it
    virtual bool IsSilent() const { return false; }  // nobody will see anything: the lists may stay empty

    // One camera's picture. All views of a frame share the list, which stays unchanged until the frame ends.
    virtual void Draw(const View& view, const DrawList& list) = 0;
    virtual void EndFrame() = 0;
    // Waits until everything is drawn.
    virtual void Finish() = 0;

    // What was drawn into a texture, or into the window. The stand-in answers a black picture.
    virtual Image Read(const RenderTexture* source = nullptr) = 0;

    struct Count {
        int calls = 0, triangles = 0;
    };
    virtual Count Drawn() const = 0;  // in the last frame
};

// Where the sun stands, and the ground its shadows fall on.
struct Sun {
    Vector3 direction{-0.4924f, 0.6428f, -0.5868f};  // toward it
    static Sun& Current();
};

}  // namespace keepfront
