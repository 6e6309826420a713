/*
 * Makes the card's copies of meshes, textures and render targets when they are first asked for,
 * and frees them with their owners. The Of methods go through CardOf, which looks into the card
 * field of the source and builds anew if it is empty or from an earlier context. Objects note the
 * number of the context they were made in, and the destructors compare it before they free a name.
 * Textures go up whole the first time, later only in their changed parts.
 */
#include "engine/render/gl/GlObjects.h"

#include "engine/render/NumberTexture.h"

#include <cstddef>

namespace keepfront {

// End leaves the number as it is and Begin raises it, so a new context never gets the number of an
// earlier one.
static int lastContext = 0;
static bool hasContext = false;

int GlContext::Number() { return hasContext ? lastContext : 0; }

void GlContext::Begin() {
    lastContext++;
    hasContext = true;
}

void GlContext::End() { hasContext = false; }

GlMesh::GlMesh(const MeshData& data) : count(static_cast<GLsizei>(data.indices.size())) {
    glGenVertexArrays(1, &array);
    // The vertex array must be bound first: it records the index buffer and the inputs set below,
    // so that binding it alone brings them back.
    glBindVertexArray(array);
    glGenBuffers(1, &vertices);
    glBindBuffer(GL_ARRAY_BUFFER, vertices);
    glBufferData(GL_ARRAY_BUFFER, data.vertices.size() * sizeof(Vertex), data.vertices.data(),
                 GL_STATIC_DRAW);
    glGenBuffers(1, &indices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, data.indices.size() * 4, data.indices.data(), GL_STATIC_DRAW);

    auto input = [](GLuint index, GLint size, GLenum type, size_t offset) {
        glEnableVertexAttribArray(index);
        // Bytes are scaled, so that 255 arrives in the shader as 1; floats go through as they are.
        glVertexAttribPointer(index, size, type, type != GL_FLOAT, sizeof(Vertex),
                              reinterpret_cast<void*>(offset));
    };
    // The places 0 to 3 must agree with the names that GlProgram binds to them: position, normal,
    // paint, open.
    input(0, 3, GL_FLOAT, offsetof(Vertex, position));
    input(1, 3, GL_FLOAT, offsetof(Vertex, normal));
    input(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, paint));
    input(3, 1, GL_UNSIGNED_BYTE, offsetof(Vertex, open));
}

GlMesh::~GlMesh() {
    // In a later context the same numbers may belong to other objects, which would be deleted
    // instead.
    if (!IsAlive()) return;
    glDeleteVertexArrays(1, &array);
    glDeleteBuffers(1, &vertices);
    glDeleteBuffers(1, &indices);
}

template <class Made, class Source, class... From>
static const Made& CardOf(const Source& source, const From&... from) {
    // The cast isn't checked, so a source must get the same type of card each time. That is why
    // GlTexture::Of sends render textures to GlTarget first.
    auto* known = static_cast<Made*>(source.card.get());
    if (!known || !known->IsAlive()) {
        // The new object is built before the old one goes; one from a dead context then frees
        // nothing on the card.
        source.card = std::make_unique<Made>(from...);
        known = static_cast<Made*>(source.card.get());
    }
    return *known;
}

const GlMesh& GlMesh::Of(const Mesh& mesh) { return CardOf<GlMesh>(mesh, mesh.Data()); }

GLenum InternalFormat(PixelFormat format) {
    // In the order of PixelFormat; a new format needs its entry here.
    constexpr GLenum Formats[] = {GL_RGBA8, GL_R8, GL_RGBA16F};
    return Formats[static_cast<int>(format)];
}

static void Upload(const Texture& texture) {
    // The whole picture goes up, with the changed parts in it.
    texture.changedParts.clear();
    const std::vector<uint8_t>& pixels = texture.Pixels().pixels;
    // A render texture has no pixels of its own and only gets its storage.
    if (pixels.empty()) return;
    const uint8_t* start = pixels.data();
    std::vector<uint8_t> red;
    bool isRed = texture.format == PixelFormat::Red8;
    if (isRed) {
        // Pictures in memory have four bytes a pixel, of which only the first is sent: 8 bytes
        // become 2.
        for (size_t i = 0; i < pixels.size(); i += 4) red.push_back(pixels[i]);
        start = red.data();
        // By default rows are expected to begin at multiples of four bytes: a row of 5 red pixels
        // would be read as 8 bytes.
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    }
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, texture.width, texture.height, isRed ? GL_RED : GL_RGBA,
                    GL_UNSIGNED_BYTE, start);
}

GlTexture::GlTexture(const Texture& texture) {
    glGenTextures(1, &name);
    glActiveTexture(GL_TEXTURE0 + SourceTexture);  // the others hold what is being drawn with
    glBindTexture(GL_TEXTURE_2D, name);
    auto* table = dynamic_cast<const NumberTexture*>(&texture);
    // This storage can't change its size or format later, so a resized texture needs a new object,
    // which Resize brings about by dropping the card.
    glTexStorage2D(GL_TEXTURE_2D, 1, table ? GL_RGBA32F : InternalFormat(texture.format), texture.width,
                   texture.height);
    if (table) {
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, texture.width, texture.height, GL_RGBA, GL_FLOAT,
                        table->numbers.data());
    } else {
        Upload(texture);
    }
    GLint filter = texture.smooth ? GL_LINEAR : GL_NEAREST,
          edge = texture.repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
}

GlTexture::~GlTexture() {
    if (IsAlive()) glDeleteTextures(1, &name);
}

static void UploadParts(GLuint name, const Texture& texture) {
    glActiveTexture(GL_TEXTURE0 + SourceTexture);
    glBindTexture(GL_TEXTURE_2D, name);
    // The rows of a part lie a whole picture's width apart in memory. The value is set back to 0
    // below, or later uploads would skip through their pixels in the same way.
    glPixelStorei(GL_UNPACK_ROW_LENGTH, texture.width);
    for (const glm::ivec4& part : texture.changedParts) {
        const uint8_t* start = &texture.Pixels().pixels[(size_t(part.y) * texture.width + part.x) * 4];
        glTexSubImage2D(GL_TEXTURE_2D, 0, part.x, part.y, part.z, part.w, GL_RGBA, GL_UNSIGNED_BYTE, start);
    }
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    texture.changedParts.clear();
}

GLuint GlTexture::Of(const Texture& texture) {
    if (auto* target = dynamic_cast<const RenderTexture*>(&texture)) return GlTarget::Of(*target).name;
    GLuint name = CardOf<GlTexture>(texture, texture).name;
    // A texture made just now has no changed parts left, so this concerns only those that were
    // already on the card.
    if (!texture.changedParts.empty()) UploadParts(name, texture);
    return name;
}

// Makes a target without disturbing the one that is being drawn into.
struct KeepTarget {
    GLint draw, read;
    KeepTarget() {
        glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &draw);
        glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &read);
    }
    ~KeepTarget() {
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, draw);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, read);
    }
};

GlTarget::GlTarget(const RenderTexture& texture) : GlTexture(texture) {
    // Puts the former targets back when the constructor ends, also on the early return for
    // textures without depth.
    KeepTarget kept;
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, name, 0);
    // The name of the depth buffer then stays 0, which OpenGL ignores when it is deleted.
    if (!texture.hasDepth) return;
    glGenRenderbuffers(1, &depth);
    glBindRenderbuffer(GL_RENDERBUFFER, depth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, texture.width, texture.height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
}

GlTarget::~GlTarget() {
    // The colour texture is freed by the destructor of the base, which runs after this one.
    if (!IsAlive()) return;
    glDeleteFramebuffers(1, &frame);
    glDeleteRenderbuffers(1, &depth);
}

const GlTarget& GlTarget::Of(const RenderTexture& texture) { return CardOf<GlTarget>(texture, texture); }

GlSoftTarget::GlSoftTarget(int width, int height, int samples)
    : width(width), height(height), samples(samples) {
    KeepTarget kept;
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    auto attach = [&](GLuint& buffer, GLenum format, GLenum place) {
        glGenRenderbuffers(1, &buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        // Colour and depth must have the same number of samples, or the frame is incomplete and
        // can't be drawn into.
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    };
    attach(color, GL_RGBA8, GL_COLOR_ATTACHMENT0);
    attach(depth, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
}

GlSoftTarget::~GlSoftTarget() {
    if (!IsAlive()) return;
    glDeleteFramebuffers(1, &frame);
    glDeleteRenderbuffers(1, &color);
    glDeleteRenderbuffers(1, &depth);
}

}  // namespace keepfront
