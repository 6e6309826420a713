#pragma once

#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/render/View.h"

#include <optional>

namespace keepfront {

// Before the last one, the camera's depths are there to compare with, but not yet its colours.
enum class FramePoint { BeforeOpaques, AfterOpaques, AfterTransparents };

// Which renderers a pass draws.
struct DrawFilter {
    int fromQueue = 0, toQueue = 2500;
    uint32_t layers = ~0u;
    uint32_t renderingLayers = ~0u;
};

// What a pass can do to the picture under way.
class Painter {
public:
    virtual ~Painter() = default;

    virtual const View& GetView() const = 0;
    virtual int Width() const = 0;
    virtual int Height() const = 0;

    // The camera's picture as it is now, to read from and to draw into.
    virtual RenderTexture& CameraColor() = 0;

    // A texture that lasts until the end of this camera's frame. The same name gives the same texture.
    virtual RenderTexture& Temporary(PropertyId name, int width, int height,
                                     PixelFormat format = PixelFormat::Rgba8, bool smooth = true) = 0;

    // Draws renderers into `target`, all with `material` if given. `test` compares with the camera's own
    // depth, so that what stands behind something stays hidden.
    virtual void DrawRenderers(const DrawFilter& filter, RenderTexture& target,
                               const Material* material = nullptr, std::optional<DepthTest> test = {}) = 0;

    // Fills `target` with `source`, which the material's shader reads as `source`. Without a material, copies
    // it.
    virtual void Blit(Texture& source, RenderTexture& target, const Material* material = nullptr,
                      int pass = 0) = 0;
    virtual void Fill(RenderTexture& target, const Color& color) = 0;
};

// A step that others add to a camera's frame.
class FramePass {
public:
    FramePoint point = FramePoint::AfterTransparents;

    virtual ~FramePass() = default;
    virtual void Draw(Painter& painter) = 0;
};

}  // namespace keepfront
