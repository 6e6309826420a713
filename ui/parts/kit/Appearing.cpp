/*
 * Fades an element in while sliding it to its place, in real time, and completes the movement when
 * the element is disabled.
 */
#include "ui/parts/kit/Appearing.h"

#include "engine/ui/RectTransform.h"

namespace keepfront {

COMPONENT(Appearing)

// Whoever moves the element meanwhile says where it belongs.
void Appearing::OnEnable() {
    RectTransform& rect = GetRectTransform();
    auto* group = Get<CanvasGroup>();
    if (!group) group = GetObject().Add<CanvasGroup>();
    auto show = [this, &rect, group = Ref(group)](float share) {
        if (group) group->SetAlpha(share);
        // A position other than the one last set means that someone else moved the element, so
        // that becomes the new target. With a target of 100 and from at -32, the height runs from
        // 68 to 100.
        if (shown != rect.AnchoredPosition()) place = rect.AnchoredPosition();
        shown = place + Vector2(0, from * (1 - share));
        rect.SetAnchoredPosition(*shown);
    };
    show(0);
    moving = Tween::Value(this, 0, 1, duration, show).Ease(Easing::OutCubic).InRealTime().Play();
}

void Appearing::OnDisable() { moving.Complete(); }

}  // namespace keepfront
