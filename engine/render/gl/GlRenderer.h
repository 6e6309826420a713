#pragma once

#include "engine/render/FramePass.h"
#include "engine/render/Renderer.h"
#include "engine/render/gl/GlQueue.h"
#include "engine/render/gl/OpenSky.h"
#include "engine/render/gl/SunShadows.h"

namespace keepfront {

// Draws with OpenGL ES 3.0: shadows and the open sky first, then each camera's picture.
class GlRenderer : public Renderer {
public:
    // Needs a current context. The window's size is asked in every frame.
    explicit GlRenderer(std::function<glm::ivec2()> windowSize);
    ~GlRenderer() override;

    glm::ivec2 ScreenSize() const override { return windowSize(); }
    std::string DeviceName() const override {
        return reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    }
    void Draw(const View& view, const DrawList& list) override;
    void EndFrame() override;
    void Finish() override { glFinish(); }
    Image Read(const RenderTexture* source) override;
    Count Drawn() const override { return drawn; }

private:
    friend class GlPainter;

    std::function<glm::ivec2()> windowSize;
    RenderTexture screen;  // becomes the window's picture when the frame ends
    // Where a pixel has one sample, the world is drawn by itself, also smaller than the screen, and smoothed
    // as it comes there.
    RenderTexture world;
    bool isWorldPending = false;
    int mostSamples = 1;
    std::unordered_map<int32_t, std::unique_ptr<RenderTexture>> temporaries;
    Material depth{"Depth"}, openSky{"OpenSky"}, copy{"Copy"}, glow{"Glow"}, glowSpread{"GlowSpread"},
        glowOver{"GlowOver"}, enlarge{"Enlarge"};
    GlQueue queue;
    SunShadows shadows, ownShadows;
    const SunShadows* light = &shadows;  // of the picture under way
    OpenSky sky;
    bool hasShadows = false;  // of this frame
    GLuint viewBlock = 0;

    SomeItems visible, still, moving;  // the latter two throw shadows
    Count drawn;

    void FitScreen();
    RenderTexture& TargetOf(const View& view);
    void ShowWorld();
    void DrawShadows(const View& view, const DrawList& list);
    void DrawOwnShadows(const DrawList& list);
    void SeeFrom(const Matrix& viewProjection, const View* view, int width, int height);
    void FindVisible(const View& view, const DrawList& list, int height);

    void DrawItems(const DrawFilter& filter, const Material* instead = nullptr,
                   std::optional<DepthTest> test = {});
    void DrawDecals(const DrawList& list, const View& view, glm::ivec2 size);

    void Blit(Texture& source, const RenderTexture& target, const Material& material, int pass = 0);
    void ResolveInto(const RenderTexture& target, GLbitfield what);
    void AddGlow(RenderTexture& target);
};

}  // namespace keepfront
