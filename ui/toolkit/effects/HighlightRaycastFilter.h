#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"

namespace keepfront {

// On a graphic that covers the screen: keeps the pointer from everything but the highlighted elements.
// Without any, it lets everything through.
class HighlightRaycastFilter : public UiBehaviour, public ICanvasRaycastFilter {
public:
    void AddHighlightTarget(RectTransform& target) { highlightTargets.emplace_back(&target); }
    void RemoveHighlightTarget(RectTransform& target);
    void CleanHighlithList() { highlightTargets.clear(); }
    const std::vector<Ref<RectTransform>>& HighlightTargets() const { return highlightTargets; }

    bool IsRaycastLocationValid(const Vector2& screen, const Camera* camera) const override;

private:
    std::vector<Ref<RectTransform>> highlightTargets;
};

}  // namespace keepfront
