/*
 * Keeps two depth maps seen from the sun: `still` is for what stands still, and `whole` is a copy
 * of it to which moving things are added. Follow hashes the sun's direction, the size, the focus
 * changes and the still items, and makes and fits the maps anew when the hash differs. True means
 * that the kept map is out of date and has to be drawn after BeginStill. BeginMoving then makes
 * the copy, which Bind gives to the shaders.
 */
#include "engine/render/gl/SunShadows.h"

#include "engine/Application.h"
#include "engine/core/Hash.h"
#include "engine/render/Renderer.h"
#include "engine/render/gl/GlProgram.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

// OpenGL ignores the name 0, so maps that were not made yet may come here too.
static void FreeMap(GLuint texture, GLuint frame) {
    glDeleteTextures(1, &texture);
    glDeleteFramebuffers(1, &frame);
}

SunShadows::~SunShadows() {
    for (const Map& map : {still, whole}) FreeMap(map.texture, map.frame);
    glDeleteSamplers(1, &compare);
    glDeleteSamplers(1, &plain);
}

void SunShadows::Resize(int size) {
    this->size = size;
    for (Map* map : {&still, &whole}) {
        // Storage from glTexStorage2D can't change its size, so another size takes a new texture.
        FreeMap(map->texture, map->frame);
        glGenTextures(1, &map->texture);
        glBindTexture(GL_TEXTURE_2D, map->texture);
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, size, size);
        glGenFramebuffers(1, &map->frame);
        glBindFramebuffer(GL_FRAMEBUFFER, map->frame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, map->texture, 0);
    }
    // The samplers don't depend on the size and are made just once.
    if (compare) return;
    glGenSamplers(1, &compare);
    glGenSamplers(1, &plain);
    for (GLuint sampler : {compare, plain}) {
        bool compares = sampler == compare;
        glSamplerParameteri(sampler, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glSamplerParameteri(sampler, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        glSamplerParameteri(sampler, GL_TEXTURE_MIN_FILTER, compares ? GL_LINEAR : GL_NEAREST);
        glSamplerParameteri(sampler, GL_TEXTURE_MAG_FILTER, compares ? GL_LINEAR : GL_NEAREST);
        glSamplerParameteri(sampler, GL_TEXTURE_COMPARE_MODE, compares ? GL_COMPARE_REF_TO_TEXTURE : GL_NONE);
    }
}

bool SunShadows::Follow(const SomeItems& still, const SomeItems& moving, int size) {
    uint64_t now = MixHash(KeyHash<Vector3>()(Sun::Current().direction), size);
    // Asleep, some drivers lose what was drawn. A minimised window draws nothing: so the changes count.
    now = MixHash(now, Application::FocusChanges());
    for (const DrawItem* item : still) {
        now = MixHash(now, item->mesh->InstanceId());
        for (int i = 0; i < 4; i++) now = MixHash(now, KeyHash<Vector4>()(item->place[i]));
    }
    // With nothing that stands still, the map has to go along with what moves, so it is fitted
    // even when the hash is the same.
    if (still.empty()) Fit(moving);
    if (now == seen) return false;
    seen = now;
    // The size is part of the hash, so a new one gets past the return above.
    if (size != this->size) Resize(size);
    if (!still.empty()) Fit(still);
    return true;
}

void SunShadows::Fit(const SomeItems& items) {
    // The projection has no perspective and is fitted to bounds in this same view, so the eye's
    // distance doesn't matter, just its direction.
    Matrix toSun = glm::lookAtLH(Sun::Current().direction, Vector3(0), Up);
    std::optional<Bounds> reach;
    for (const DrawItem* item : items) {
        Bounds bounds = Placed(item->mesh->GetBounds(), toSun * item->place);
        reach ? reach->Enclose(bounds) : (void)(reach = bounds);
    }
    Bounds box = reach.value_or(Bounds{{}, {1, 1, 1}});
    // Room at the sides, so that a soft edge finds light there, and above for what flies.
    box.extents += Vector3(0.5f, 0.5f, 3);
    Vector3 low = box.Min(), high = box.Max();
    // The map is square, so the longer side decides: extents of 20 by 12 have grown to 20.5 by
    // 12.5, and the width is 41.
    width = 2 * std::max(box.extents.x, box.extents.y);
    depth = 2 * box.extents.z;
    toMap = glm::orthoLH_NO(box.center.x - width / 2, box.center.x + width / 2, box.center.y - width / 2,
                            box.center.y + width / 2, low.z, high.z) *
            toSun;
}

static void Begin(GLuint frame, int size) {
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glViewport(0, 0, size, size);
}

void SunShadows::BeginStill() {
    Begin(still.frame, size);
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
}

void SunShadows::BeginMoving() {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, still.frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, whole.frame);
    // Depths can be copied only with GL_NEAREST and between equal formats, which Resize gives to
    // both maps.
    glBlitFramebuffer(0, 0, size, size, 0, 0, size, size, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
    Begin(whole.frame, size);
}

void SunShadows::Bind() const {
    for (GLuint unit : {SunMap, SunDepth}) {
        glActiveTexture(GL_TEXTURE0 + unit);
        glBindTexture(GL_TEXTURE_2D, whole.texture);
        // A sampler belongs to the unit and overrides the texture's own settings. So one texture
        // can be read in both ways at once.
        glBindSampler(unit, unit == SunMap ? compare : plain);
    }
}

}  // namespace keepfront
