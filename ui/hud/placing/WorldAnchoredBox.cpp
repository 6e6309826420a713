#include "ui/hud/placing/WorldAnchoredBox.h"

#include "engine/ui/RectTransform.h"
#include "ui/toolkit/UICamera.h"

namespace keepfront {

void WorldAnchoredBox::Grow(float to, float wait, Easing easing) {
    change.Kill();
    CanvasGroup& box = *root;
    auto fade = [&box](float value) { box.SetAlpha(value); };
    change = Tween::Sequence()
                 .Insert(wait, Tween::Scale(box.GetTransform(), Vector3(to), duration).Ease(easing))
                 .Insert(wait, Tween::Value(&box, box.Alpha(), to, duration, fade).Ease(easing))
                 .OnComplete([this] { root->GetObject().SetActive(isVisible); })
                 .Play();
}

void WorldAnchoredBox::OnWake() { root->GetObject().SetActive(false); }

void WorldAnchoredBox::Show() {
    isVisible = true;
    root->GetTransform().SetLocalScale(Vector3(0));
    root->SetAlpha(0);
    root->GetObject().SetActive(true);
    Grow(1, delay, Easing::OutQuad);
}

void WorldAnchoredBox::Hide() {
    if (std::exchange(isVisible, false)) Grow(0, 0, Easing::InQuad);
}

void WorldAnchoredBox::SetVisible(bool value) {
    if (isVisible == value) return;
    change.Kill();
    root->GetTransform().SetLocalScale(Vector3(1));
    root->SetAlpha(1);
    isVisible = value;
    root->GetObject().SetActive(value);
}

// There the box just touches the keys along the screen's upper edge.
float WorldAnchoredBox::HighestPlace() const {
    constexpr float KeysAbove = 180;
    const RectTransform& box = *root->GetObject().Get<RectTransform>();
    Rect screen = parentRectTransform->GetRect();
    return screen.y + screen.height - KeysAbove - box.AnchoredPosition().y - box.Size().y;
}

void WorldAnchoredBox::OnLateUpdate() {
    if (!isVisible) return;
    worldPosition = Anchor().value_or(worldPosition);
    Vector2 place = UICamera::WorldToRectTransformLocal(*parentRectTransform, worldPosition);
    rectTransform->SetAnchoredPosition({place.x, std::min(place.y, HighestPlace())});
}

}  // namespace keepfront
