/*
 * Puts the interface camera on the main camera's stack and converts points between world, screen
 * and interface. The conversions go through Eye, the camera of the main canvas, so ViewManager and
 * that canvas must be there before they are called.
 */
#include "ui/toolkit/UICamera.h"

#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(UICamera)

// Scenes come with cameras of their own: the interface is there from the first picture on.
void UICamera::OnWake() {
    Camera::OnBegin().Add(this, [self = Get<Camera>()](Camera& camera) {
        // This runs whenever a camera begins, so the count is needed to keep the same camera from
        // being stacked again each time.
        if (&camera == Camera::Main() && !std::ranges::count(camera.stack, self, &Ref<Camera>::Get))
            camera.stack.emplace_back(self);
    });
}

static Camera* Eye() { return ViewManager::Instance().MainUICanvas().GetCamera(); }

Vector2 UICamera::WorldToRectTransformLocal(const RectTransform& rect, const Vector3& worldPosition) {
    Camera* main = Camera::Main();
    // Without a main camera the answer is the element's origin, which a caller cannot tell from a
    // real hit there.
    return main ? ScreenToRectTransformLocal(rect, main->WorldToScreen(worldPosition)) : Vector2(0);
}

Vector2 UICamera::ScreenToRectTransformLocal(const RectTransform& rect, const Vector2& screenPosition) {
    return RectTransformUtility::ScreenPointToLocalPoint(rect, screenPosition, Eye()).value_or(Vector2(0));
}

Vector3 UICamera::WorldToScreenPoint(const Camera& worldCamera, const Vector3& worldPosition) {
    const Camera* eye = Eye();
    Vector3 canvas = ViewManager::Instance().MainUICanvas().GetTransform().Position();
    // The distance to the canvas serves as depth, to bring the point out to the canvas and not
    // leave it at the eye.
    float depth = glm::distance(canvas, eye->GetTransform().Position());
    return eye->ScreenToWorld({Vector2(worldCamera.WorldToScreen(worldPosition)), depth});
}

Vector3 UICamera::ScreenToUICameraScreenPoint(const Vector2& screenPosition) {
    return Eye()->ScreenToWorld({screenPosition, 0});
}

Vector2 UICamera::ToScreen(const Vector3& uiPosition) {
    return RectTransformUtility::WorldToScreenPoint(Eye(), uiPosition);
}

}  // namespace keepfront
