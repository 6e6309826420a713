/*
 * Finds the graphics under a point of the screen. Raycast goes through the list of CanvasOrder
 * from its end, so later entries are hit first, and stops once it has enough. The simple flags are
 * asked before the geometry, and IsOpen, which climbs the tree, comes last.
 */
#include "engine/physics/Collider.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasOrder.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"

namespace keepfront {

// Whether masks, filters and groups from an element upward let the pointer come to it.
static bool IsOpen(const RectTransform& rect, const Vector2& screen, const Ray& ray, const Camera* camera) {
    if (!CanvasGroup::Of(rect.GetTransform()).blocksRaycasts) return false;
    // Begins at the element itself, so its own mask and filter count too.
    for (const RectTransform* at = &rect; at; at = at->Parent()) {
        const UiParts& parts = at->Parts();
        if (parts.mask && parts.mask->IsWorking()) {
            auto local = RectTransformUtility::LocalPointOnRay(*at, ray);
            if (!local || !at->GetRect().Contains(*local)) return false;
        }
        auto* filter = dynamic_cast<Component*>(parts.filter.Get());
        if (filter && filter->IsWorking() && !parts.filter->IsRaycastLocationValid(screen, camera))
            return false;
        // A canvas with its own sorting is free of the masks and filters above it, but its own
        // have just been asked.
        if (parts.canvas && parts.canvas->overrideSorting) break;
    }
    return true;
}

void EventSystem::Raycast(const Vector2& screen, std::vector<RaycastHit>& hits, size_t most) {
    hits.clear();
    const std::vector<OrderedGraphic>& all = CanvasOrder::Get();
    const Canvas* canvas = nullptr;
    const Camera* camera = nullptr;
    Ray ray;
    // Compares before it counts down, so the index runs from the last entry to 0 and an empty list
    // ends at once.
    for (size_t i = all.size(); i-- > 0 && hits.size() < most;) {
        const auto& [graphic, on, mask] = all[i];
        if (!graphic->raycastTarget || !graphic->IsWorking()) continue;
        // Camera and ray depend only on the canvas, so graphics of one canvas in a row share them.
        if (on != canvas) {
            canvas = on;
            camera = on->GetCamera();
            ray = RectTransformUtility::ScreenPointToRay(screen, camera);
        }
        const RectTransform& rect = graphic->GetRectTransform();
        auto local = RectTransformUtility::LocalPointOnRay(rect, ray);
        if (local && rect.GetRect().Contains(*local) && graphic->Hits(*local) &&
            IsOpen(rect, screen, ray, camera)) {
            hits.push_back({&graphic->GetObject(), graphic});
        }
    }
}

std::vector<RaycastHit> EventSystem::RaycastAll(const Vector2& screen) {
    std::vector<RaycastHit> hits;
    Raycast(screen, hits, std::numeric_limits<size_t>::max());
    return hits;
}

}  // namespace keepfront
