#pragma once

// What the graphics card holds for meshes and textures.

#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"

#include <epoxy/gl.h>

namespace keepfront {

// Textures that the renderer itself provides, by their units.
enum TextureUnit { SunMap, SunDepth, SkyMap, SourceTexture, FirstFreeUnit };

// Names on the card die with the context; whoever frees one later must not touch its successor.
struct GlContext {
    static int Number();  // 0 without one
    static void Begin();
    static void End();
};

struct GlObject : OnCard {
    int context = GlContext::Number();
    bool IsAlive() const { return context == GlContext::Number(); }
};

struct GlMesh : GlObject {
    GLuint array = 0, vertices = 0, indices = 0;
    GLsizei count = 0;

    explicit GlMesh(const MeshData& data);
    ~GlMesh() override;
    static const GlMesh& Of(const Mesh& mesh);
};

struct GlTexture : GlObject {
    GLuint name = 0;

    explicit GlTexture(const Texture& texture);
    ~GlTexture() override;
    static GLuint Of(const Texture& texture);
};

// A picture with several samples a pixel, for soft edges. It must be resolved before it can be read.
struct GlSoftTarget : GlObject {
    int width, height, samples;
    GLuint frame = 0, color = 0, depth = 0;

    GlSoftTarget(int width, int height, int samples);
    ~GlSoftTarget() override;
};

// A render texture with what it takes to draw into it. What cameras need beside it is made for the first one.
struct GlTarget : GlTexture {
    GLuint frame = 0, depth = 0;
    mutable std::unique_ptr<GlSoftTarget> soft;
    mutable std::array<RenderTexture, 5> glow;  // each half the size of the one before

    explicit GlTarget(const RenderTexture& texture);
    ~GlTarget() override;
    static const GlTarget& Of(const RenderTexture& texture);
};

GLenum InternalFormat(PixelFormat format);

}  // namespace keepfront
