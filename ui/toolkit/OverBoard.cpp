/*
 * Keeps a list of the enabled OverBoard components and answers questions about the screen space
 * they take. OnEnable and OnDisable maintain the list, so the static methods see only what is
 * enabled at the time of the call.
 */
#include "ui/toolkit/OverBoard.h"

#include "engine/core/ProcessState.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"
#include "ui/toolkit/UICamera.h"

namespace keepfront {

COMPONENT(OverBoard)

static ProcessState<std::vector<OverBoard*>> marked;

void OverBoard::OnEnable() { marked->push_back(this); }
void OverBoard::OnDisable() { std::erase(*marked, this); }

static void Enclose(const RectTransform& rect, Vector2& low, Vector2& high) {
    const Graphic* graphic = rect.Parts().graphic;
    const auto& children = rect.GetTransform().Children();
    // A working graphic counts with its own rectangle and hides its children from the search; a
    // bare holder is measured by its active children. An element with no children counts even
    // without a graphic.
    if (children.empty() || (graphic && graphic->IsWorking())) {
        auto corners = rect.WorldCorners();
        low = glm::min(low, UICamera::ToScreen(corners[0]));
        high = glm::max(high, UICamera::ToScreen(corners[2]));
        return;
    }
    for (Transform* child : children) {
        const RectTransform* one = RectTransform::Of(*child);
        if (one && child->object.IsActive()) Enclose(*one, low, high);
    }
}

// What folds is listed only while enabled, so finding one means it is open.
bool OverBoard::IsAnyUnfolded() { return std::ranges::any_of(*marked, &OverBoard::folds); }

bool OverBoard::IsAmongGaps(const Vector2& screen) {
    return std::ranges::any_of(*marked, [&](const OverBoard* one) {
        const RectTransform& rect = one->GetRectTransform();
        return one->hasGaps && rect.GetRect().Contains(UICamera::ScreenToRectTransformLocal(rect, screen));
    });
}

std::vector<Rect> OverBoard::Places(bool withUnfolded) {
    std::vector<Rect> places;
    for (const OverBoard* one : *marked) {
        if (one->folds && !withUnfolded) continue;
        // The bounds start inside out. A holder with no active children leaves them so, and the
        // test below drops it. Corners (100, 50) and (300, 90) become a place at 100, 50 that is
        // 200 wide and 40 high.
        Vector2 low(1e9f), high(-1e9f);
        Enclose(one->GetRectTransform(), low, high);
        if (low.x < high.x) places.push_back({low.x, low.y, high.x - low.x, high.y - low.y});
    }
    return places;
}

}  // namespace keepfront
