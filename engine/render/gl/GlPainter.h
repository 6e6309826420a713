/*
 * Ties one view and the picture it is drawn into to the renderer that does the work, so that
 * passes see only the Painter interface. Run is called for one frame point at a time, and the
 * passes call the overridden methods in return.
 */
#pragma once

#include "engine/render/FramePass.h"

namespace keepfront {

class GlRenderer;

// Carries out the passes that others added to a camera.
class GlPainter : public Painter {
public:
    // Only references are kept: renderer, view and target must live longer than the painter.
    GlPainter(GlRenderer& renderer, const View& view, RenderTexture& target)
        : renderer(renderer), view(view), target(target) {}

    bool Has(FramePoint point) const;
    void Run(FramePoint point);

    const View& GetView() const override { return view; }
    // The size is that of the camera's target, which need not be the window's.
    int Width() const override { return target.width; }
    int Height() const override { return target.height; }
    RenderTexture& CameraColor() override { return target; }
    RenderTexture& Temporary(PropertyId name, int width, int height, PixelFormat format,
                             bool smooth) override;
    void DrawRenderers(const DrawFilter& filter, RenderTexture& target, const Material* material,
                       std::optional<DepthTest> test) override;
    void Blit(Texture& source, RenderTexture& target, const Material* material, int pass) override;
    void Fill(RenderTexture& target, const Color& color) override;

private:
    GlRenderer& renderer;
    const View& view;
    RenderTexture& target;
};

}  // namespace keepfront
