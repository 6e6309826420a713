/*
 * Keeps a small box beside a place in the world, popping it up and fading it out. A subclass sets
 * worldPosition or overrides Anchor, then calls Show, Hide or SetVisible. isVisible is the state
 * that is wanted, and the tween in change only catches up with it. Each late update turns the
 * place into screen coordinates and looks for a free spot near it.
 */
#include "ui/hud/placing/WorldAnchoredBox.h"

#include "engine/ui/RectTransform.h"
#include "ui/toolkit/OverBoard.h"
#include "ui/toolkit/UICamera.h"

namespace keepfront {

// Starts from the present scale and alpha, so a box caught halfway turns back without a jump. When
// done, it reads isVisible to decide whether the object stays active.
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
    // Only the first call fades; later ones would start the fade anew. OnLateUpdate stops
    // following at once, so the box fades where it stands.
    if (std::exchange(isVisible, false)) Grow(0, 0, Easing::InQuad);
}

void WorldAnchoredBox::SetVisible(bool value) {
    // An unchanged state returns early and leaves a running pop-up or fade alone.
    if (isVisible == value) return;
    change.Kill();
    root->GetTransform().SetLocalScale(Vector3(1));
    root->SetAlpha(1);
    isVisible = value;
    root->GetObject().SetActive(value);
}

// Where it would run into a key or over the edge, or hide what it speaks of, it stands as far on the other
// side of its place, or moves aside as little as it must.
Vector2 WorldAnchoredBox::BesideTheKeys(const Vector2& place) const {
    const RectTransform& box = *root->GetObject().Get<RectTransform>();
    const Vector2 size = box.Size(), aside = box.AnchoredPosition();
    const Rect screen = parentRectTransform->GetRect();
    std::vector<std::pair<Vector2, Vector2>> taken;  // from the lower left to the upper right corner
    auto toScreen = [&](const Vector2& pixel) {
        return UICamera::ScreenToRectTransformLocal(*parentRectTransform, pixel);
    };
    for (const Rect& key : OverBoard::Places()) {
        const Vector2 corner(key.x, key.y);
        taken.emplace_back(toScreen(corner), toScreen(corner + Vector2(key.width, key.height)));
    }
    if (const std::vector<Vector3> subject = Subject(); !subject.empty()) {
        // The bounds start inside out, so the first corner sets both.
        Vector2 low(1e9f), high(-1e9f);
        for (const Vector3& corner : subject) {
            const Vector2 seen = UICamera::WorldToRectTransformLocal(*parentRectTransform, corner);
            low = glm::min(low, seen);
            high = glm::max(high, seen);
        }
        taken.emplace_back(low, high);
    }
    auto isFree = [&](const Vector2& at) {
        // The box is taken to hang by the middle of its lower edge, shifted by its own offset.
        const Vector2 low = at + aside - Vector2(size.x / 2, 0), high = low + size;
        return low.x >= screen.x && low.y >= screen.y && high.x <= screen.x + screen.width &&
               high.y <= screen.y + screen.height && std::ranges::none_of(taken, [&](const auto& one) {
                   return low.x < one.second.x && one.first.x < high.x && low.y < one.second.y &&
                          one.first.y < high.y;
               });
    };
    constexpr float Step = 20, Farthest = 600;
    Vector2 best = place;
    float shortest = Farthest;
    // The second start mirrors the box: with place.y 100, offset 40 and height 60 it spans 140 to
    // 200, or 0 to 60 on the other side.
    for (float side : {place.y, place.y - 2 * aside.y - size.y}) {
        const float outward = (side == place.y) == (aside.y > 0) ? Step : -Step;
        for (float y = 0; std::abs(y) < shortest; y += outward) {
            for (float x = 0; x + std::abs(y) < shortest; x += Step) {
                for (const Vector2 at : {Vector2(place.x - x, side + y), Vector2(place.x + x, side + y)}) {
                    if (!isFree(at)) continue;
                    best = at;
                    // From now on only a strictly shorter way counts, so the usual side wins a
                    // tie. If nothing is free within 600, the place itself is kept.
                    shortest = x + std::abs(y);
                    break;
                }
            }
        }
    }
    return best;
}

void WorldAnchoredBox::OnLateUpdate() {
    if (!isVisible) return;
    // Without an anchor the last position set stays.
    worldPosition = Anchor().value_or(worldPosition);
    const Vector2 place = UICamera::WorldToRectTransformLocal(*parentRectTransform, worldPosition);
    rectTransform->SetAnchoredPosition(BesideTheKeys(place));
}

}  // namespace keepfront
