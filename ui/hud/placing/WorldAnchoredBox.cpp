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

// Where it would run into the keys along the screen's upper edge, it stands as far below its place as
// otherwise above.
float WorldAnchoredBox::HeightFor(float place) const {
    constexpr float KeysAbove = 180;
    const RectTransform& box = *root->GetObject().Get<RectTransform>();
    const Rect screen = parentRectTransform->GetRect();
    const float above = box.AnchoredPosition().y, height = box.Size().y;
    bool hasRoom = place + above + height <= screen.y + screen.height - KeysAbove;
    return hasRoom || above < 0 ? place : place - 2 * above - height;
}

void WorldAnchoredBox::OnLateUpdate() {
    if (!isVisible) return;
    worldPosition = Anchor().value_or(worldPosition);
    Vector2 place = UICamera::WorldToRectTransformLocal(*parentRectTransform, worldPosition);
    rectTransform->SetAnchoredPosition({place.x, HeightFor(place.y)});
}

}  // namespace keepfront
