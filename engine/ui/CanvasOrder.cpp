/*
 * Makes the list of graphics in drawing order and keeps it until it is outdated. Get compares the
 * places of the canvases with those of the last time; if they differ, or MarkChanged was called,
 * it walks the tree from each root canvas, gathers the graphics sheet by sheet and sorts the
 * sheets by their order. Version calls Get first, so that its number belongs to the present list.
 */
#include "engine/ui/CanvasOrder.h"

#include "engine/core/ProcessState.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"

namespace keepfront {

// Canvases say their place in public fields, which may change at any time.
struct CanvasPlace {
    Canvas* canvas;
    bool overrides;
    int order;
    bool operator==(const CanvasPlace&) const = default;
};

struct OrderState {
    std::vector<OrderedGraphic> graphics;
    std::vector<CanvasPlace> canvases, seen;
    uint32_t version = 0;
    bool changed = true;
};
static ProcessState<OrderState> canvasOrder;

void CanvasOrder::MarkChanged() { canvasOrder->changed = true; }

// What stands on one canvas, and the canvases that are drawn apart.
struct Sheet {
    int order;
    std::vector<OrderedGraphic> graphics;
};

static void Collect(const RectTransform& rect, Canvas* canvas, const RectMask* mask, size_t sheet,
                    std::vector<Sheet>& sheets) {
    if (!rect.GetObject().IsActive()) return;
    const UiParts& parts = rect.Parts();
    if (parts.canvas && parts.canvas->IsWorking()) {
        // A root comes in without a canvas, as its sheet is already there; within another canvas,
        // only overrideSorting opens a new sheet.
        if (canvas && parts.canvas->overrideSorting) {
            sheet = sheets.size();
            sheets.push_back({parts.canvas->sortingOrder, {}});
            mask = nullptr;
        }
        canvas = parts.canvas;
    }
    if (parts.mask && parts.mask->IsWorking()) mask = parts.mask;
    // An object may carry several graphics; they are taken in the order of its components.
    if (parts.graphic) {
        for (Component* one : rect.GetObject().Components()) {
            if (auto* graphic = dynamic_cast<Graphic*>(one))
                sheets[sheet].graphics.push_back({graphic, canvas, mask});
        }
    }
    for (Transform* child : rect.GetTransform().Children()) {
        if (RectTransform* below = RectTransform::Of(*child)) Collect(*below, canvas, mask, sheet, sheets);
    }
}

const std::vector<OrderedGraphic>& CanvasOrder::Get() {
    OrderState& now = *canvasOrder;
    now.seen.clear();
    for (Canvas* one : Canvas::All()) now.seen.push_back({one, one->overrideSorting, one->sortingOrder});
    if (!now.changed && now.seen == now.canvases) return now.graphics;
    // The new places are kept for the next comparison, and the old list is reused for gathering.
    std::swap(now.seen, now.canvases);
    now.changed = false;
    now.version++;

    std::vector<Sheet> sheets;
    for (Canvas* one : Canvas::All()) {
        if (!one->IsRoot()) continue;
        sheets.push_back({one->sortingOrder, {}});
        Collect(one->GetRectTransform(), nullptr, nullptr, sheets.size() - 1, sheets);
    }
    // Stable, so that sheets of the same order stay as they were found: 0, 5, 0 becomes first,
    // third, second.
    std::ranges::stable_sort(sheets, {}, &Sheet::order);
    now.graphics.clear();
    for (const Sheet& sheet : sheets)
        now.graphics.insert(now.graphics.end(), sheet.graphics.begin(), sheet.graphics.end());
    return now.graphics;
}

uint32_t CanvasOrder::Version() {
    Get();
    return canvasOrder->version;
}

}  // namespace keepfront
