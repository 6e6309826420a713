/*
 * Lets a camera's passes draw through the renderer. Run calls the passes of one moment, and they
 * come back with requests for textures, items, copies and fills. Targets become OpenGL frames by
 * way of GlTarget::Of, while items and copies are handed on to the renderer.
 */
#include "engine/render/gl/GlPainter.h"

#include "engine/render/gl/GlRenderer.h"

namespace keepfront {

bool GlPainter::Has(FramePoint point) const {
    return std::ranges::find(view.passes, point, &FramePass::point) != view.passes.end();
}

void GlPainter::Run(FramePoint point) {
    for (FramePass* pass : view.passes) {
        // Passes of the same point run in the order of the view's list.
        if (pass->point == point) pass->Draw(*this);
    }
}

RenderTexture& GlPainter::Temporary(PropertyId name, int width, int height, PixelFormat format, bool smooth) {
    // The renderer owns these, so they outlast the painter. Asking again by the same name gives
    // the same texture, with its content if nothing about it differs.
    auto& texture = renderer.temporaries[name.number];
    if (!texture) texture = std::make_unique<RenderTexture>();
    if (texture->width != width || texture->height != height || texture->format != format ||
        texture->smooth != smooth) {
        // The filter is set when the card's texture is made, so a change of smoothness alone also
        // needs the Resize, which drops it.
        texture->smooth = smooth;
        texture->Resize(width, height, format);
    }
    return *texture;
}

void GlPainter::DrawRenderers(const DrawFilter& filter, RenderTexture& into, const Material* material,
                              std::optional<DepthTest> test) {
    glBindFramebuffer(GL_FRAMEBUFFER, GlTarget::Of(into).frame);
    glViewport(0, 0, into.width, into.height);
    // At equal size the depth of the camera's picture is borrowed, so that the items can be tested
    // against what is already drawn there.
    bool sharesDepth = &into != &target && into.width == target.width && into.height == target.height;
    auto attach = [](GLuint depth) {
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
    };
    if (sharesDepth) attach(GlTarget::Of(target).depth);
    renderer.DrawItems(filter, material, test);
    // Gives the texture its own depth back, or none if it has none. This acts on the bound frame,
    // so DrawItems must leave that of the texture bound.
    if (sharesDepth) attach(GlTarget::Of(into).depth);
}

void GlPainter::Blit(Texture& source, RenderTexture& into, const Material* material, int pass) {
    renderer.Blit(source, into, material ? *material : renderer.copy, pass);
}

void GlPainter::Fill(RenderTexture& into, const Color& color) {
    // The frame stays bound afterwards, and its depth is not cleared.
    glBindFramebuffer(GL_FRAMEBUFFER, GlTarget::Of(into).frame);
    glClearColor(color.r, color.g, color.b, color.a);
    glClear(GL_COLOR_BUFFER_BIT);
}

}  // namespace keepfront
