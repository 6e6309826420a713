/*
 * Converts between screen points and world positions through a camera's rays and matrices, and
 * sizes billboards by their depth.
 */
#include "dormant/util/CameraUtils.h"

#include "engine/platform/Window.h"

namespace keepfront {

// Without a camera there must be a main one, as it is dereferenced at once.
static const Camera& OrMain(const Camera* camera) { return camera ? *camera : *Camera::Main(); }

Vector2 CameraUtils::ScreenCenter() { return Vector2(Window::Current().Size()) * 0.5f; }

Vector3 CameraUtils::ScreenToGround(Vector2 screenPoint, const Camera* camera, float height) {
    Ray ray = OrMain(camera).ScreenToRay(screenPoint);
    // A level ray has no single crossing with the plane, and the division would blow up; the ray's
    // origin stands in. Otherwise, from height 10 with a direction y of -0.5, height 0 is reached
    // at 20.
    bool isLevel = std::abs(ray.direction.y) < 1e-6f;
    Vector3 point = isLevel ? ray.origin : ray.At((height - ray.origin.y) / ray.direction.y);
    return {point.x, 0, point.z};
}

Collider* CameraUtils::RaycastFromInput(Vector2 screenPoint, const Camera& camera, uint32_t layers) {
    return Physics::Cast(camera.ScreenToRay(screenPoint), layers).collider;
}

std::vector<Collider*> CameraUtils::RaycastAllFromInput(Vector2 screenPoint, const Camera* camera) {
    std::vector<Collider*> all;
    for (const RayHit& hit : Physics::CastAll(OrMain(camera).ScreenToRay(screenPoint)))
        all.push_back(hit.collider);
    return all;
}

void CameraUtils::RenderAsBillboard(SceneObject& object, const Vector3& baseScale, const Camera* camera) {
    if (!camera) return;
    const Transform& eye = camera->GetTransform();
    Transform& transform = object.transform;
    // Looks along the camera's direction instead of at its position, so the object lies parallel
    // to the screen even near the edges.
    transform.LookAt(transform.Position() + eye.Forward(), eye.Up());
    // Perspective shrinks with depth along the view, so the scale grows with it: a base of 0.1 at
    // depth 10 becomes 1.
    transform.SetLocalScale(baseScale * glm::dot(transform.Position() - eye.Position(), eye.Forward()));
}

Vector3 WorldToScreenPoint(const OrbitRig& rig, const Vector3& point) {
    const Camera& camera = *rig.Get<Camera>();
    Vector4 seen = camera.ProjectionMatrix() * camera.ViewMatrix() * Vector4(point, 1);
    // Dividing by w gives -1 to 1, which becomes 0 to 1. The y is turned over below, as pixels
    // count downward: 0.75 ends a quarter from the top.
    Vector3 share = (Vector3(seen) / seen.w + 1.0f) * 0.5f;
    Vector2 screen = Window::Current().Size();
    return {share.x * screen.x, (1 - share.y) * screen.y, share.z};
}

Rect ToScreenSpace(const Bounds& bounds, const Camera& camera) {
    // Starts inside out, so that the first corner sets both ends.
    Vector2 low(std::numeric_limits<float>::max()), high(std::numeric_limits<float>::lowest());
    for (int corner = 0; corner < 8; corner++) {
        // The three bits pick the sides: corner 5 is (1, -1, 1).
        Vector3 side{corner & 1 ? 1 : -1, corner & 2 ? 1 : -1, corner & 4 ? 1 : -1};
        Vector2 point = camera.WorldToScreen(bounds.center + side * bounds.extents);
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace keepfront
