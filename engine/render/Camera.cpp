/*
 * Draws the frame through the enabled cameras and converts between screen and world. `DrawFrame`
 * collects the drawables once, sorts the cameras by depth, and draws each one that is no overlay,
 * followed by its stack. All of them share one list. `Render` fills that same list again for a
 * single camera and leaves out its stack.
 */
#include "engine/render/Camera.h"

#include "engine/core/ProcessState.h"
#include "engine/render/Drawable.h"
#include "engine/render/Renderer.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

COMPONENT(Camera)

struct AllCameras {
    std::vector<Camera*> cameras, drawing;
    Event<Camera&> onBegin;
    DrawList list;
};
static ProcessState<AllCameras> allCameras;

void Camera::OnEnable() { allCameras->cameras.push_back(this); }
void Camera::OnDisable() { std::erase(allCameras->cameras, this); }

Event<Camera&>& Camera::OnBegin() { return allCameras->onBegin; }

Camera* Camera::Main() {
    // The cameras lie here in the order in which they were enabled; depth plays no part.
    auto found = std::ranges::find(allCameras->cameras, false, &Camera::isOverlay);
    return found == allCameras->cameras.end() ? nullptr : *found;
}

static void CollectDrawables() {
    if (!Renderer::Current().IsSilent()) Drawable::Collect(allCameras->list);
}

void Camera::DrawFrame() {
    CollectDrawables();
    allCameras->drawing.clear();
    for (Camera* camera : allCameras->cameras) {
        // Goes behind cameras of equal depth: with depths 0, 1 and 0 the third lands between the
        // other two, so equals keep the order of enabling. The sorting happens in a second list
        // because `Main` relies on the order of the first.
        auto place = std::ranges::upper_bound(allCameras->drawing, camera->depth, {}, &Camera::depth);
        allCameras->drawing.insert(place, camera);
    }
    for (Camera* camera : allCameras->drawing) {
        if (camera->isOverlay) continue;
        camera->Draw(allCameras->list);
        camera->DrawStack(allCameras->list);
    }
    Renderer::Current().EndFrame();
}

void Camera::Render() {
    CollectDrawables();
    Draw(allCameras->list);
}

void Camera::Draw(const DrawList& list) {
    // Must come before the draw, since listeners add their passes here. The passes are dropped
    // after it and have to be added anew for each picture.
    allCameras->onBegin(*this);
    Renderer::Current().Draw({.view = ViewMatrix(),
                              .projection = ProjectionMatrix(),
                              .target = target,
                              .clear = isOverlay ? Clear::Depth : clear,
                              .background = background,
                              .layers = layers,
                              .reach = farthest,
                              .isOverlay = isOverlay,
                              .passes = passes,
                              .sheet = sheet},
                             list);
    passes.clear();
}

void Camera::DrawStack(const DrawList& list) {
    for (Camera* over : stack) {
        if (!over || !over->IsWorking()) continue;
        // The overlay borrows the target of the camera below, so its `PixelSize` and aspect fit
        // that picture too. Its own stack inherits the target in turn.
        RenderTexture* before = std::exchange(over->target, target);
        over->Draw(list);
        over->DrawStack(list);
        over->target = before;
    }
}

glm::ivec2 Camera::PixelSize() const {
    return target ? glm::ivec2(target->width, target->height) : Renderer::Current().ScreenSize();
}

Matrix Camera::ViewMatrix() const {
    const Transform& place = GetTransform();
    return glm::lookAtLH(place.Position(), place.Position() + place.Forward(), place.Up());
}

Matrix Camera::ProjectionMatrix() const {
    glm::vec2 size = PixelSize();
    // On 1920 by 1080 with an `orthographicSize` of 5, `wide` is about 8.9 and the camera sees
    // 17.8 by 10 units.
    float aspect = size.x / size.y, high = orthographicSize, wide = high * aspect;
    return isOrthographic ? glm::orthoLH_NO(-wide, wide, -high, high, nearest, farthest)
                          : glm::perspectiveLH_NO(fieldOfView * DegreesToRadians, aspect, nearest, farthest);
}

Vector3 Camera::WorldToScreen(const Vector3& point) const {
    Vector4 seen = ViewMatrix() * Vector4(point, 1), flat = ProjectionMatrix() * seen;
    glm::vec2 size = PixelSize();
    // `flat` runs from -1 to 1 after the division: 0 becomes pixel 960 of 1920. The depth comes
    // from `seen`, as it is still in world units there.
    return {(flat.x / flat.w + 1) / 2 * size.x, (flat.y / flat.w + 1) / 2 * size.y, seen.z};
}

Vector3 Camera::ScreenToWorld(const Vector3& point) const {
    Ray ray = ScreenToRay({point.x, point.y});
    Vector3 ahead = GetTransform().Forward();
    // z counts along the forward axis, not along the ray. An orthographic ray begins on the near
    // plane, so `begun` is 0.3 by default and z = 10 leaves 9.7 to go. In perspective it is 0, and
    // a ray whose `dot` is 0.8 goes 12.5 far for the same z.
    float begun = glm::dot(ray.origin - GetTransform().Position(), ahead);
    return ray.At((point.z - begun) / glm::dot(ray.direction, ahead));
}

Ray Camera::ScreenToRay(const Vector2& point) const {
    Vector2 flat = point / Vector2(PixelSize()) * 2.0f - 1.0f;
    Matrix back = glm::inverse(ProjectionMatrix() * ViewMatrix());
    // -1 and 1 are the depths of the near and far planes, which holds only while
    // `ProjectionMatrix` uses the `NO` variants.
    Vector4 near = back * Vector4(flat, -1, 1), far = back * Vector4(flat, 1, 1);
    Vector3 from = Vector3(near) / near.w, to = Vector3(far) / far.w;
    if (!isOrthographic) from = GetTransform().Position();
    return {from, glm::normalize(to - from)};
}

}  // namespace keepfront
