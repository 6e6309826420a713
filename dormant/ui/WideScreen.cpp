/*
 * Makes two adjustments at start: one trims a rect to a limiting aspect, the other puts the UI
 * camera on top of its own object's camera.
 */
#include "dormant/ui/WideScreen.h"

#include "engine/render/Camera.h"
#include "engine/scene/World.h"
#include "engine/ui/RectTransform.h"
#include "ui/toolkit/UICamera.h"

namespace keepfront {

COMPONENT(LimitCanvasRect)
COMPONENT(GetOverlayCamera)

void LimitCanvasRect::OnStart() {
    const Camera* main = Camera::Main();
    if (!main || !rectTransform) return;
    Vector2 screen(main->PixelSize());
    bool isWide = screen.x / screen.y > minAspect;
    if (isWide) {
        Vector2 size = rectTransform->Size();
        // The delta of a stretched element counts from its parent's width: 900 by 300 at 7/3 gives
        // 700 - 900 = -200.
        rectTransform->SetSizeDelta({size.y * minAspect - size.x, 0});
    }
    if (fadeGO) fadeGO->SetActive(isWide);
}

void GetOverlayCamera::OnStart() {
    const UICamera* ui = World::Find<UICamera>();
    Camera *own = Get<Camera>(), *over = ui ? ui->Get<Camera>() : nullptr;
    if (!own || !over || std::ranges::find(own->stack, over, &Ref<Camera>::Get) != own->stack.end()) return;
    own->stack.emplace_back(over);
}

}  // namespace keepfront
