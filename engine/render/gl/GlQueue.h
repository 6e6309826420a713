#pragma once

#include "engine/render/DrawList.h"
#include "engine/render/Renderer.h"
#include "engine/render/gl/GlProgram.h"

#include <optional>
#include <span>

namespace keepfront {

struct UiSheet;

// Meshes on their way to the card. Those that share mesh, shader and values are drawn in one call.
class GlQueue {
public:
    GlQueue();
    ~GlQueue();

    Vector4 depthOf{0};  // times a place: how far it lies before the camera
    float afar = 0;      // from this distance on, small details are left out
    float land = 0;  // how far the land lies: it changes as a whole, or roads lose their joints in mid-road
    Matrix toDecal{1};  // for the decal that is about to be drawn
    Renderer::Count count;

    void Add(const DrawItem& item, const Material& material);
    // Draws what was added, and forgets it. A test given here takes the place of the shaders' own.
    void Draw(std::optional<DepthTest> test = {});
    void Draw(const UiSheet& sheet);
    // Lets a shader fill the whole target.
    void DrawFull(const Material& material, int pass = 0);

private:
    // A mesh in the order of drawing.
    struct Entry {
        uint64_t order;
        uint64_t values;  // stands for all that its shader reads of its material
        const DrawItem* item;
        const Mesh* mesh;
        const Material* material;
        const Material* replaced;  // the thing's own, when another one stands in for it
        const GlProgram* program;
    };

    std::vector<Entry> entries;
    std::vector<float> data;  // of each drawn thing: its place, its tint and its own values
    GLuint places = 0, emptyArray = 0;
    Texture white{Image(1, 1)};  // stands in for a texture that nobody has set

    void DrawBatch(std::span<const Entry> batch, size_t offset, std::optional<DepthTest> test);
    void Use(const GlProgram& program, const Material& material, const Material* replaced = nullptr);
    static void Apply(const DrawState& state);
    static DrawState StateOf(const Material& material);
};

}  // namespace keepfront
