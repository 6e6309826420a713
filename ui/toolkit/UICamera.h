#pragma once

#include "engine/scene/Component.h"

namespace keepfront {

class Camera;
class RectTransform;

// Draws the interface over whatever the main camera sees, and knows the ways from the world and the screen to
// its elements.
class UICamera : public Component {
public:
    // In the element's own space.
    static Vector2 WorldToRectTransformLocal(const RectTransform& rect, const Vector3& worldPosition);
    static Vector2 ScreenToRectTransformLocal(const RectTransform& rect, const Vector2& screenPosition);

    // In the world of the interface: the place that lies over what another camera sees there, and the one
    // under a point of the screen.
    static Vector3 WorldToScreenPoint(const Camera& worldCamera, const Vector3& worldPosition);
    static Vector3 ScreenToUICameraScreenPoint(const Vector2& screenPosition);

    // Where a place on an element lies on the screen, in pixels.
    static Vector2 ToScreen(const Vector3& uiPosition);

protected:
    void OnWake() override;
};

}  // namespace keepfront
