#pragma once

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/OrbitRig.h"

namespace keepfront {

// From the screen into the world, and back. Without a camera the main one looks.
class CameraUtils {
public:
    static Vector2 ScreenCenter();

    // Where the player points at the plane of this height; the answer itself lies at height 0.
    static Vector3 ScreenToGround(Vector2 screenPoint, const Camera* camera, float height);

    static Collider* RaycastFromInput(Vector2 screenPoint, const Camera& camera,
                                      uint32_t layers = Layers::AllButIgnoreRays);
    static std::vector<Collider*> RaycastAllFromInput(Vector2 screenPoint, const Camera* camera);

    // Turns the object to the camera, and keeps its size on the screen however far it is.
    static void RenderAsBillboard(SceneObject& object, const Vector3& baseScale, const Camera* camera);
};

// CameraRigExtensions: the place on the screen in pixels from the upper left corner; z goes from 0 at the
// nearest that the rig's camera sees to 1 at the farthest.
Vector3 WorldToScreenPoint(const OrbitRig& rig, const Vector3& point);

// BoundsExtensions: the rectangle that a box covers on the screen.
Rect ToScreenSpace(const Bounds& bounds, const Camera& camera);

}  // namespace keepfront
