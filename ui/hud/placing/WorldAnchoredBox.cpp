#include "ui/hud/placing/WorldAnchoredBox.h"

#include "engine/ui/RectTransform.h"
#include "ui/toolkit/OverBoard.h"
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

// Where it would run into a key or over the edge, it stands as far on the other side of its place, or moves
// aside as little as it must.
Vector2 WorldAnchoredBox::BesideTheKeys(const Vector2& place) const {
    const RectTransform& box = *root->GetObject().Get<RectTransform>();
    const Vector2 size = box.Size(), aside = box.AnchoredPosition();
    const Rect screen = parentRectTransform->GetRect();
    std::vector<Rect> keys;
    for (const Rect& key : OverBoard::Places()) {
        const Vector2 from = UICamera::ScreenToRectTransformLocal(*parentRectTransform, {key.x, key.y}),
                      to = UICamera::ScreenToRectTransformLocal(*parentRectTransform,
                                                                {key.x + key.width, key.y + key.height});
        keys.push_back({from.x, from.y, to.x - from.x, to.y - from.y});
    }
    auto isFree = [&](const Vector2& at) {
        const Vector2 low = at + aside - Vector2(size.x / 2, 0), high = low + size;
        return low.x >= screen.x && low.y >= screen.y && high.x <= screen.x + screen.width &&
               high.y <= screen.y + screen.height && std::ranges::none_of(keys, [&](const Rect& key) {
                   return low.x < key.x + key.width && key.x < high.x && low.y < key.y + key.height &&
                          key.y < high.y;
               });
    };
    constexpr float Step = 20, Farthest = 600;
    for (float way = 0; way <= Farthest; way += Step) {
        for (float y : {place.y, place.y - 2 * aside.y - size.y}) {
            for (float x : {place.x - way, place.x + way}) {
                if (isFree({x, y})) return {x, y};
            }
        }
    }
    return place;
}

void WorldAnchoredBox::OnLateUpdate() {
    if (!isVisible) return;
    worldPosition = Anchor().value_or(worldPosition);
    const Vector2 place = UICamera::WorldToRectTransformLocal(*parentRectTransform, worldPosition);
    rectTransform->SetAnchoredPosition(BesideTheKeys(place));
}

}  // namespace keepfront
