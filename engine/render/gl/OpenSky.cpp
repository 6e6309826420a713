/*
 * Makes a map of the open sky from a look straight down on what stands still. Begin lays the map
 * over the bounds of these things and leaves the cleared depth map bound, to be drawn into. Finish
 * turns the depths into heights and those into the smaller open map, with one call of `fill` for
 * each step, and Bind offers the result to shaders. Begin has to come first, as the first step of
 * Finish uses the viewport that it sets.
 */
#include "engine/render/gl/OpenSky.h"

#include "engine/render/gl/GlProgram.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

// The open sky has no sharp edges, so that its own map is smaller.
constexpr int OpenSize = OpenSky::Size / 4;

OpenSky::OpenSky() {
    auto make = [](Map& map, int size, GLenum format, int levels, GLint filter) {
        // The filter also tells the kind of map: the one read with GL_NEAREST holds depths and
        // goes to the depth attachment.
        bool isDepth = filter == GL_NEAREST;
        glGenTextures(1, &map.texture);
        glBindTexture(GL_TEXTURE_2D, map.texture);
        glTexStorage2D(GL_TEXTURE_2D, levels, format, size, size);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, isDepth ? GL_NEAREST : GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
        glGenFramebuffers(1, &map.frame);
        glBindFramebuffer(GL_FRAMEBUFFER, map.frame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, isDepth ? GL_DEPTH_ATTACHMENT : GL_COLOR_ATTACHMENT0,
                               GL_TEXTURE_2D, map.texture, 0);
    };
    make(depths, Size, GL_DEPTH_COMPONENT24, 1, GL_NEAREST);
    // Eight levels lead from 1024 texels down to 8.
    make(heights, Size, GL_R16F, 8, GL_LINEAR_MIPMAP_LINEAR);
    make(open, OpenSize, GL_R8, 1, GL_LINEAR);
}

OpenSky::~OpenSky() {
    for (const Map& map : {depths, heights, open}) {
        glDeleteTextures(1, &map.texture);
        glDeleteFramebuffers(1, &map.frame);
    }
}

void OpenSky::Begin(const SomeItems& still) {
    std::optional<Bounds> seen;
    for (const DrawItem* item : still) {
        Bounds bounds = Placed(item->mesh->GetBounds(), item->place);
        seen ? seen->Enclose(bounds) : (void)(seen = bounds);
    }
    Bounds box = seen.value_or(Bounds{{}, {1, 1, 1}});
    // The map is square, so the longer side decides, with one unit of room around. Extents of 20
    // by 12 give a reach of 21 and a map 42 wide.
    float reach = std::max(box.extents.x, box.extents.z) + 1;
    Vector3 low = box.center - Vector3(reach, box.extents.y, reach);
    // The small addition keeps a flat scene from a division by zero below. Heights from `low.y` to
    // `low.y + depth` become 1 to -1 in the map.
    depth = 2 * box.extents.y + 0.01f;
    place = {low.x, low.z, 0.5f / reach, low.y};
    // x and z of the world become x and y of the map, and what is high comes first.
    toMap = Matrix(Vector4(1 / reach, 0, 0, 0), Vector4(0, 0, -2 / depth, 0), Vector4(0, 1 / reach, 0, 0),
                   Vector4(-box.center.x / reach, -box.center.z / reach, 1 + 2 * low.y / depth, 1));
    glBindFramebuffer(GL_FRAMEBUFFER, depths.frame);
    glViewport(0, 0, Size, Size);
    // Clearing obeys the depth mask, so it has to be on before.
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
}

void OpenSky::Finish(const std::function<void(int pass)>& fill) {
    glActiveTexture(GL_TEXTURE0 + SourceTexture);
    glBindTexture(GL_TEXTURE_2D, depths.texture);
    glBindFramebuffer(GL_FRAMEBUFFER, heights.frame);
    fill(0);
    // The second step reads the heights from the same texture unit, and their smaller levels can
    // be made only after the first has drawn.
    glBindTexture(GL_TEXTURE_2D, heights.texture);
    glGenerateMipmap(GL_TEXTURE_2D);
    glBindFramebuffer(GL_FRAMEBUFFER, open.frame);
    glViewport(0, 0, OpenSize, OpenSize);
    fill(1);
}

void OpenSky::Bind() const {
    glActiveTexture(GL_TEXTURE0 + SkyMap);
    glBindTexture(GL_TEXTURE_2D, open.texture);
}

}  // namespace keepfront
