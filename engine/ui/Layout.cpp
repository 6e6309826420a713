/*
 * Collects elements whose layout is out of date and lays them out in rounds. A mark climbs to the
 * outermost layout that depends on the element, and the rebuild starts there. For one axis at a
 * time, Measure gathers wishes from the children upwards and stores them in each element, then
 * Arrange hands out sizes from the top down using what was stored. The list of marks and the
 * element being rebuilt are shared state.
 */
#include "engine/ui/Layout.h"

#include "engine/core/ProcessState.h"
#include "engine/ui/Graphic.h"

namespace keepfront {

COMPONENT(LayoutElement)
COMPONENT(ContentSizeFitter)

using Axis = RectTransform::Axis;
// The order matters: widths have to be placed before heights are measured, because the height of a
// wrapped text depends on its width.
constexpr Axis BothAxes[] = {Axis::Horizontal, Axis::Vertical};

void LayoutElement::OnEnable() { LayoutRebuilder::MarkLayoutForRebuild(GetRectTransform()); }
void LayoutElement::OnDisable() { LayoutRebuilder::MarkLayoutForRebuild(GetRectTransform()); }
void ContentSizeFitter::OnEnable() { LayoutRebuilder::MarkLayoutForRebuild(GetRectTransform()); }

// -- wishes -------------------------------------------------------------------------

template <class T>
static T* Working(const Ref<T>& part) {
    // A part that is absent and one that is not working both give null, so callers treat them
    // alike.
    return part && part->IsWorking() ? part.Get() : nullptr;
}

static bool IsIgnored(const RectTransform& rect) {
    const LayoutElement* element = Working(rect.Parts().element);
    return element && element->ignoreLayout;
}

// Text answers for itself; a picture is as large as it was made.
static float ContentSize(const RectTransform& rect, Axis axis) {
    float most = 0;
    if (rect.Parts().graphic) {
        // An object may carry several graphics; the largest wish counts. Widths are asked for
        // without a limit, heights at the present width.
        for (Component* one : rect.GetObject().Components()) {
            if (auto* graphic = one->IsWorking() ? dynamic_cast<Graphic*>(one) : nullptr)
                most = std::max(most,
                                graphic->PreferredSize(axis == Axis::Vertical ? rect.Size().x : 0)[At(axis)]);
        }
    }
    return most > 0 ? most : rect.GivenSize()[At(axis)];
}

// The wishes of a LayoutElement go before those of the group, field by field, and a negative one
// leaves the group's or the content's answer. A text 80 wide with a minWidth of 120 ends up with a
// preferred width of 120.
LayoutSize LayoutUtility::Measure(RectTransform& rect, Axis axis) {
    LayoutGroup* group = Working(rect.Parts().layout);
    LayoutSize size = group ? group->Measure(axis) : LayoutSize();
    const LayoutElement* element = Working(rect.Parts().element);
    float preferred = -1;
    if (element) {
        bool across = axis == Axis::Horizontal;
        float min = across ? element->minWidth : element->minHeight;
        float flexible = across ? element->flexibleWidth : element->flexibleHeight;
        preferred = across ? element->preferredWidth : element->preferredHeight;
        if (min >= 0) size.min = min;
        if (flexible >= 0) size.flexible = flexible;
    }
    if (preferred < 0) preferred = group ? size.preferred : ContentSize(rect, axis);
    size.preferred = std::max(preferred, size.min);
    // Kept for the steps that follow: the parent's Place and a fitter in Arrange read it from
    // here.
    rect.measured[At(axis)] = size;
    return size;
}

float LayoutUtility::PreferredWidth(RectTransform& rect) { return Measure(rect, Axis::Horizontal).preferred; }
float LayoutUtility::PreferredHeight(RectTransform& rect) { return Measure(rect, Axis::Vertical).preferred; }

// -- rebuilding ------------------------------------------------------------------------

struct LayoutState {
    // Two lists, so that marks made during a round go into the next one and do not disturb the
    // list being walked.
    std::vector<Ref<RectTransform>> marked, now;
    const RectTransform* rebuilding = nullptr;
};
static ProcessState<LayoutState> layouts;

bool LayoutRebuilder::IsPlacing() { return layouts->rebuilding; }

// The outermost element whose layout depends on this one.
static RectTransform& LayoutRoot(RectTransform& rect) {
    RectTransform* root = &rect;
    // For a label in a row, in a column, in a panel without a layout, this ends at the column. An
    // ignored element is a root of its own.
    while (!IsIgnored(*root)) {
        RectTransform* above = root->Parent();
        if (!above || !Working(above->Parts().layout)) break;
        root = above;
    }
    return *root;
}

void LayoutRebuilder::MarkLayoutForRebuild(RectTransform& rect) {
    RectTransform& root = LayoutRoot(rect);
    // Placing children can mark the very root that is being rebuilt; taking that mark would cause
    // another round for nothing.
    if (&root == layouts->rebuilding || root.isMarked) return;
    if (!root.Parts().layout && !root.Parts().fitter) return;
    root.isMarked = true;
    layouts->marked.emplace_back(&root);
}

void LayoutRebuilder::NoteChange(RectTransform& rect) { MarkLayoutForRebuild(rect); }

static void Arrange(RectTransform& rect, Axis axis) {
    const ContentSizeFitter* fitter = Working(rect.Parts().fitter);
    // The element takes its own size first, since the group below places the children within it.
    if (fitter && fitter->Fits(axis)) rect.SetSizeWithCurrentAnchors(axis, rect.Measured(axis).preferred);
    LayoutGroup* group = Working(rect.Parts().layout);
    if (!group) return;
    group->Place(axis);
    for (Transform* below : rect.GetTransform().Children()) {
        RectTransform* child = below->object.IsActive() ? RectTransform::Of(*below) : nullptr;
        if (child && !IsIgnored(*child)) Arrange(*child, axis);
    }
}

void LayoutRebuilder::ForceRebuildLayoutImmediate(RectTransform& rect) {
    // The former value is put back at the end, so a rebuild may start within another.
    const RectTransform* before = std::exchange(layouts->rebuilding, &rect);
    for (Axis axis : BothAxes) {
        LayoutUtility::Measure(rect, axis);
        Arrange(rect, axis);
    }
    layouts->rebuilding = before;
}

static int DepthOf(const RectTransform& rect) {
    const RectTransform* above = rect.Parent();
    return above ? DepthOf(*above) + 1 : 0;
}

// Outer layouts first: they decide the room of the inner ones.
void LayoutRebuilder::RebuildMarked() {
    // Layouts that keep marking one another would never finish. After eight rounds the remaining
    // marks wait for the next call.
    constexpr int Patience = 8;
    for (int round = 0; round < Patience && !layouts->marked.empty(); round++) {
        std::swap(layouts->marked, layouts->now);
        // Elements that are gone have to leave before the sort, which follows each reference to
        // find its depth.
        std::erase_if(layouts->now, [](const auto& one) { return !one; });
        std::ranges::stable_sort(layouts->now, {}, [](const auto& one) { return DepthOf(*one); });
        for (const Ref<RectTransform>& one : layouts->now) {
            // An element can still vanish while an earlier one is laid out.
            if (!one) continue;
            // Reset for inactive elements too; otherwise they could not be marked again later.
            one->isMarked = false;
            if (one->GetObject().IsActive()) ForceRebuildLayoutImmediate(*one);
        }
        layouts->now.clear();
    }
}

}  // namespace keepfront
