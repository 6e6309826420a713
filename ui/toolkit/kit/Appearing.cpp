/*
 * Each time the element is enabled, it fades in and slides vertically from an offset to its
 * resting place.
 */
#include "ui/toolkit/kit/Appearing.h"

#include "engine/ui/RectTransform.h"

namespace keepfront {

COMPONENT(Appearing)

void Appearing::OnEnable() {
    RectTransform& rect = GetRectTransform();
    // Taken only at the first enabling: a later reading could catch a shifted position, and the
    // element would drift.
    if (!place) place = rect.AnchoredPosition();
    auto* group = Get<CanvasGroup>();
    if (!group) group = GetObject().Add<CanvasGroup>();
    auto show = [this, &rect, group = Ref(group)](float share) {
        if (group) group->SetAlpha(share);
        rect.SetAnchoredPosition(*place + Vector2(0, from * (1 - share)));
    };
    show(0);
    moving = Tween::Value(this, 0, 1, duration, show).Ease(Easing::OutCubic).InRealTime().Play();
}

void Appearing::OnDisable() { moving.Complete(); }

}  // namespace keepfront
