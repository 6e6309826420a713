/*
 * Casts a ray through the UI at one point and goes through the hits to tell whether a key may act
 * there. Has asks at the middle of one control, HasBoard at the middle of the window. Both take a
 * hit at least 85% as wide as the main canvas for a barrier.
 */
#include "ui/toolkit/controls/KeyReach.h"

#include "engine/platform/Window.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "ui/toolkit/UICamera.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

// On a phone it may leave the notches free.
static bool IsWindow(const RaycastHit& hit) {
    float screen = ViewManager::Instance().MainUICanvas().GetRectTransform().Size().x;
    return hit.graphic->GetRectTransform().Size().x >= 0.85f * screen;
}

bool KeyReach::Has(const Selectable& control) {
    if (!control.IsWorking() || !control.IsInteractable()) return false;
    auto corners = control.GetRectTransform().WorldCorners();
    for (const RaycastHit& hit :
         EventSystem::RaycastAll(UICamera::ToScreen((corners[0] + corners[2]) / 2.0f))) {
        // Asked before the width, so that a control as wide as the screen doesn't bar itself.
        if (hit.object->transform.IsChildOf(control.GetTransform())) return true;
        if (IsWindow(hit)) return false;
    }
    return false;
}

bool KeyReach::HasBoard() {
    Vector2 middle = Vector2(Window::Current().Size()) / 2.0f;
    return std::ranges::none_of(EventSystem::RaycastAll(middle), IsWindow);
}

}  // namespace keepfront
