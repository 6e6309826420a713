#pragma once

#include "engine/core/Event.h"
#include "engine/physics/Collider.h"
#include "engine/render/DrawList.h"
#include "engine/render/FramePass.h"
#include "engine/scene/SceneObject.h"

namespace keepfront {

// Looks along its object's forward axis. Cameras draw in the order of their depth, each with the overlay
// cameras of its stack on top.
class Camera : public Component {
public:
    float fieldOfView = 60;  // upright, in degrees
    bool isOrthographic = false;
    float orthographicSize = 5;  // half the height that it sees
    float nearest = 0.3f, farthest = 400;
    float depth = 0;
    Color background{0, 0, 0, 1};
    Clear clear = Clear::Color;
    uint32_t layers = ~0u;
    std::string tag = "MainCamera";
    bool isOverlay = false;  // draws only in the stack of another camera
    FIELDS(fieldOfView, isOrthographic, orthographicSize, nearest, farthest, depth, background, layers, tag,
           isOverlay)

    std::vector<Ref<Camera>> stack;
    RenderTexture* target = nullptr;  // or the window
    const UiSheet* sheet = nullptr;   // the interface before it

    // The first working camera that is no overlay.
    static Camera* Main();

    // Raised before each camera's picture, for those who add passes to it.
    static Event<Camera&>& OnBegin();
    // The pass takes part in the picture that is about to be drawn.
    void AddPass(FramePass& pass) { passes.push_back(&pass); }

    // Draws at once what this camera alone sees, outside the frame's own order: for stills.
    void Render();

    // In pixels from the lower left corner of the screen; z is the distance from the camera.
    glm::ivec2 PixelSize() const;
    Vector3 WorldToScreen(const Vector3& point) const;
    Vector3 ScreenToWorld(const Vector3& point) const;
    Ray ScreenToRay(const Vector2& point) const;

    Matrix ViewMatrix() const;
    Matrix ProjectionMatrix() const;

    // Draws the frame: every camera in its order.
    static void DrawFrame();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    std::vector<FramePass*> passes;

    void Draw(const DrawList& list);
    void DrawStack(const DrawList& list);
};

}  // namespace keepfront
