/*
 * Measures and places the children of rows, columns and grids. Measure has to run before Place on
 * the same axis: it brings the children's wishes up to date, and rows and columns also keep their
 * sum in total for Place to divide the room. Horizontal comes before vertical, since the rows of a
 * grid can depend on its final width. Positions count from the left and the top edge, padding
 * included.
 */
#include "engine/ui/Layout.h"

namespace keepfront {

COMPONENT(HorizontalLayoutGroup)
COMPONENT(VerticalLayoutGroup)
COMPONENT(GridLayoutGroup)

static void Put(RectTransform& child, RectTransform::Axis axis, float from, float size) {
    bool across = axis == RectTransform::Axis::Horizontal;
    child.SetInsetAndSizeFromParentEdge(across ? RectTransform::Edge::Left : RectTransform::Edge::Top, from,
                                        size);
}

// -- all groups -----------------------------------------------------------------------

void LayoutGroup::OnEnable() { LayoutRebuilder::MarkLayoutForRebuild(GetRectTransform()); }
void LayoutGroup::OnDisable() { LayoutRebuilder::MarkLayoutForRebuild(GetRectTransform()); }

const std::vector<RectTransform*>& LayoutGroup::Children() {
    // The list is refilled on each call, so a reference from an earlier call shows the new
    // contents.
    children.clear();
    for (Transform* below : GetTransform().Children()) {
        RectTransform* child = below->object.IsActive() ? RectTransform::Of(*below) : nullptr;
        if (!child) continue;
        const LayoutElement* element = child->Parts().element;
        if (!element || !element->IsWorking() || !element->ignoreLayout) children.push_back(child);
    }
    return children;
}

Vector2 LayoutGroup::PreferredSize() const {
    RectTransform& rect = GetRectTransform();
    return {LayoutUtility::PreferredWidth(rect), LayoutUtility::PreferredHeight(rect)};
}

float LayoutGroup::PaddingOf(Axis axis) const {
    return axis == Axis::Horizontal ? padding.left + padding.right : padding.top + padding.bottom;
}

float LayoutGroup::Alignment(Axis axis) const {
    // Relies on the order of ChildAlignment, three to a row: MiddleRight is 5, so 5 % 3 gives 1
    // across and 5 / 3 gives 0.5 down.
    int place = static_cast<int>(childAlignment);
    return static_cast<float>(axis == Axis::Horizontal ? place % 3 : place / 3) / 2;
}

float LayoutGroup::StartOf(Axis axis, float needed) const {
    // With a size of 300, padding of 10 on both sides and 100 needed, 180 are left; centred, the
    // start is 10 + 90 = 100. If too much is needed the rest is negative, and centred children
    // stick out on both sides.
    float rest = GetRectTransform().Size()[At(axis)] - PaddingOf(axis) - needed;
    return PaddingBefore(axis) + rest * Alignment(axis);
}

// -- rows and columns --------------------------------------------------------------------

LayoutSize LinearLayoutGroup::SizeOf(const RectTransform& child, Axis axis) const {
    bool across = axis == Axis::Horizontal;
    LayoutSize size = child.Measured(axis);
    // A child that is not controlled keeps its present size. With a fitter the measured one counts
    // instead, because the fitter sets it only after this group has placed the child.
    if (!(across ? childControlWidth : childControlHeight)) {
        const ContentSizeFitter* fitter = child.Parts().fitter;
        if (!fitter || !fitter->IsWorking() || !fitter->Fits(axis)) size.preferred = child.Size()[At(axis)];
        size.min = size.preferred;
        size.flexible = 0;
    }
    // Applies to children of fixed size as well: their share of the room grows, and they are
    // aligned within it.
    if (across ? childForceExpandWidth : childForceExpandHeight)
        size.flexible = std::max(size.flexible, 1.0f);
    return size;
}

LayoutSize LinearLayoutGroup::Measure(Axis axis) {
    bool along = IsVertical() == (axis == Axis::Vertical);
    LayoutSize all;
    const std::vector<RectTransform*>& children = Children();
    for (RectTransform* child : children) {
        LayoutUtility::Measure(*child, axis);
        LayoutSize one = SizeOf(*child, axis);
        // Along the row or column the wishes add up; across it the largest decides.
        if (along) {
            all = {all.min + one.min, all.preferred + one.preferred, all.flexible + one.flexible};
        } else {
            all = {std::max(all.min, one.min), std::max(all.preferred, one.preferred),
                   std::max(all.flexible, one.flexible)};
        }
    }
    float around = PaddingOf(axis);
    // Three children of 50 with spacing 10 and padding of 5 on both sides come to 150 + 20 + 10 =
    // 180. The check for empty also keeps size() - 1 from wrapping around.
    if (along && !children.empty()) around += spacing * static_cast<float>(children.size() - 1);
    all.min += around;
    all.preferred += around;
    return total[At(axis)] = all;
}

void LinearLayoutGroup::PlaceChild(RectTransform& child, Axis axis, float from, float room) const {
    if (axis == Axis::Horizontal ? childControlWidth : childControlHeight)
        return Put(child, axis, from, room);
    // A child of 40 in a room of 100, centred, begins 30 further in and stays 40 wide.
    float own = SizeOf(child, axis).preferred;
    Put(child, axis, from + (room - own) * Alignment(axis), own);
}

void LinearLayoutGroup::Place(Axis axis) {
    const std::vector<RectTransform*>& children = Children();
    float size = GetRectTransform().Size()[At(axis)], inner = size - PaddingOf(axis);
    if (IsVertical() != (axis == Axis::Vertical)) {
        for (RectTransform* child : children) {
            LayoutSize wish = SizeOf(*child, axis);
            bool fills = wish.flexible > 0 || wish.preferred == 0;
            // Never below wish.min, as clamp needs its upper bound to be no less than the lower
            // one. With 200 inside, a wish of 80 gets 80, and a flexible child gets 200.
            float most = std::max(fills ? inner : wish.preferred, wish.min);
            float room = std::clamp(inner, wish.min, most);
            PlaceChild(*child, axis, StartOf(axis, room), room);
        }
        return;
    }
    const LayoutSize& all = total[At(axis)];
    float surplus = size - all.preferred, share = 0, at = PaddingBefore(axis);
    // With 100 to spare and flexible wishes of 1 and 3, the share is 25, so the children gain 25
    // and 75.
    if (surplus > 0 && all.flexible > 0) share = surplus / all.flexible;
    // Nobody wants the surplus, so the children are aligned as one block. The padding is taken off
    // because StartOf subtracts it itself.
    if (surplus > 0 && all.flexible == 0) at = StartOf(axis, all.preferred - PaddingOf(axis));
    // Where there is too little room, all give way alike, but not below what they need.
    float comfort =
        all.preferred > all.min ? std::clamp((size - all.min) / (all.preferred - all.min), 0.0f, 1.0f) : 1;
    for (size_t i = 0; i < children.size(); i++) {
        RectTransform& child = *children[reverseArrangement ? children.size() - 1 - i : i];
        LayoutSize wish = SizeOf(child, axis);
        // With a size of 150 between a minimum of 100 and a preferred 200, comfort is 0.5, and a
        // child wanting 40 to 100 gets 70. Below the minimum each keeps its own, and the children
        // run over the edge.
        float room = std::lerp(wish.min, wish.preferred, comfort) + wish.flexible * share;
        PlaceChild(child, axis, at, room);
        at += room + spacing;
    }
}

// -- grids ------------------------------------------------------------------------------------

float GridLayoutGroup::Cell(Axis axis) const {
    if (axis == Axis::Vertical || cellSize.x > 0) return cellSize[At(axis)];
    float inner = GetRectTransform().Size().x - PaddingOf(axis);
    // Each column counts with one gap, and the last gap is given back: 320 inside, spacing 10 and
    // 3 columns make 330 / 3 - 10 = 100.
    return (inner + spacing.x) / static_cast<float>(std::max(columns, 1)) - spacing.x;
}

float GridLayoutGroup::Span(Axis axis, int cells) const {
    float gap = spacing[At(axis)];
    // Four cells of 50 with gaps of 10 take 230. No cells take 0, not a negative gap.
    return cells > 0 ? static_cast<float>(cells) * (Cell(axis) + gap) - gap : 0;
}

int GridLayoutGroup::Columns() const {
    if (columns > 0) return columns;
    float inner = GetRectTransform().Size().x - PaddingOf(Axis::Horizontal);
    // Keeps a room that fits exactly from losing a column to rounding: 320 inside with cells of
    // 100 and gaps of 10 is 330 / 110 = 3.
    constexpr float Rounding = 0.001f;
    return std::max(
        1, static_cast<int>((inner + spacing.x + Rounding) / std::max(cellSize.x + spacing.x, 1.0f)));
}

// Cells have their size from the grid; what stands in them is placed by what it wants.
LayoutSize GridLayoutGroup::Measure(Axis axis) {
    const std::vector<RectTransform*>& children = Children();
    // The results do not change the cells, but layouts and fitters inside the children need them
    // when they are arranged.
    for (RectTransform* child : children) LayoutUtility::Measure(*child, axis);
    // When the number of columns is open, one cell is the least and a single row of all children
    // is preferred.
    int count = static_cast<int>(children.size()), cells = count, least = 1;
    if (axis == Axis::Horizontal && cellSize.x == 0) {
        least = cells = 0;  // they take what there is
    } else if (axis == Axis::Vertical) {
        // Rounded up, so seven children in three columns need three rows.
        least = cells = (count + Columns() - 1) / Columns();
    } else if (columns > 0) {
        least = cells = std::min(columns, count);
    }
    return {Span(axis, least) + PaddingOf(axis), Span(axis, cells) + PaddingOf(axis), 0};
}

void GridLayoutGroup::Place(Axis axis) {
    const std::vector<RectTransform*>& children = Children();
    int count = static_cast<int>(children.size()), wide = Columns();
    bool across = axis == Axis::Horizontal;
    // Two children in three columns make a block two cells wide, and that block is what gets
    // aligned.
    int cells = across ? std::min(wide, count) : (count + wide - 1) / wide;
    float size = Cell(axis), step = size + spacing[At(axis)], start = StartOf(axis, Span(axis, cells));
    for (int i = 0; i < count; i++) {
        // Fills row by row: in three columns, child 4 stands in column 1 of row 1, counted from 0.
        // An unfinished last row begins where the others do.
        int cell = across ? i % wide : i / wide;
        Put(*children[i], axis, start + static_cast<float>(cell) * step, size);
    }
}

}  // namespace keepfront
