/*
 * Decides whether the covering graphic catches the pointer at a point: false makes a hole there,
 * through which the pointer reaches what lies behind.
 */
#include "ui/toolkit/effects/HighlightRaycastFilter.h"

namespace keepfront {

COMPONENT(HighlightRaycastFilter)

void HighlightRaycastFilter::RemoveHighlightTarget(RectTransform& target) {
    // Takes out the first match only; an element added twice needs removing twice.
    auto found = std::ranges::find(highlightTargets, &target, &Ref<RectTransform>::Get);
    if (found != highlightTargets.end()) highlightTargets.erase(found);
}

bool HighlightRaycastFilter::IsRaycastLocationValid(const Vector2& screen, const Camera* camera) const {
    if (highlightTargets.empty()) return false;
    return std::ranges::none_of(highlightTargets, [&](const Ref<RectTransform>& one) {
        return one && RectTransformUtility::RectangleContainsScreenPoint(*one, screen, camera);
    });
}

}  // namespace keepfront
