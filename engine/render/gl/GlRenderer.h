#pragma once

#include "engine/render/FramePass.h"
#include "engine/render/Renderer.h"
#include "engine/render/gl/GlProgram.h"
#include "engine/render/gl/OpenSky.h"
#include "engine/render/gl/SunShadows.h"

namespace keepfront {

// Draws with OpenGL ES 3.0. Things that share mesh and shader are drawn in one call.
class GlRenderer : public Renderer {
public:
    // Needs a current context. The window's size is asked in every frame.
    explicit GlRenderer(std::function<glm::ivec2()> windowSize);
    ~GlRenderer() override;

    glm::ivec2 ScreenSize() const override { return windowSize(); }
    void Draw(const View& view, const DrawList& list) override;
    void EndFrame() override;
    void Finish() override { glFinish(); }
    Image Read(const RenderTexture* source) override;
    Count Drawn() const override { return drawn; }

private:
    friend class GlPainter;

    // A mesh in the order of drawing.
    struct Entry {
        uint64_t order;
        uint64_t values;  // stands for all that its shader reads of its material
        const DrawItem* item;
        const Mesh* mesh;
        const Material* material;
        const GlProgram* program;
    };

    std::function<glm::ivec2()> windowSize;
    RenderTexture screen;  // becomes the window's picture when the frame ends
    std::unordered_map<int32_t, std::unique_ptr<RenderTexture>> temporaries;
    Texture white{Image(1, 1)};
    Material depth{"Depth"}, openSky{"OpenSky"}, copy{"Copy"}, glow{"Glow"}, glowSpread{"GlowSpread"},
        glowOver{"GlowOver"};
    SunShadows shadows;
    OpenSky sky;
    bool hasShadows = false;  // of this frame
    GLuint viewBlock = 0, places = 0, emptyArray = 0;

    SomeItems visible, still, moving;  // the latter two throw shadows
    std::vector<Entry> entries;
    std::vector<float> data;  // of each drawn thing: its place, its tint and its own values
    Matrix toDecal{1};
    Vector4 depthOf{0};  // times a place: how far it lies before the camera
    float afar = 0;      // from this distance on, small details are left out
    Count drawn, counting;

    void FitScreen();
    void DrawShadows(const View& view, const DrawList& list);
    void SeeFrom(const Matrix& viewProjection, const View* view, int width, int height);
    void FindVisible(const View& view, const DrawList& list, int height);

    void DrawItems(const DrawFilter& filter, const Material* instead = nullptr,
                   std::optional<DepthTest> test = {});
    void DrawDecals(const DrawList& list, const View& view, glm::ivec2 size);
    void Add(const DrawItem& item, const Material& material);
    void DrawEntries(std::optional<DepthTest> test = {});
    void DrawBatch(std::span<const Entry> batch, size_t offset, std::optional<DepthTest> test);

    void Use(const GlProgram& program, const Material& material);
    void DrawFull(const Material& material, int pass = 0);
    void Blit(Texture& source, const RenderTexture& target, const Material& material, int pass = 0);
    void ResolveInto(const RenderTexture& target, GLbitfield what);
    void AddGlow(RenderTexture& target);
};

}  // namespace keepfront
