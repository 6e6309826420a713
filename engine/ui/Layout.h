#pragma once

#include "engine/core/Enum.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/UiBehaviour.h"

namespace keepfront {

ENUM(ChildAlignment, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft,
     LowerCenter, LowerRight)

// What an element wants, for the layout of its parent. Negative: no wish of its own; then its layout or its
// label answers, and whoever has nothing to say keeps the size that it was given. Who changes a wish in code
// marks the element for a rebuild.
class LayoutElement : public UiBehaviour {
public:
    bool ignoreLayout = false;
    float minWidth = -1, minHeight = -1, preferredWidth = -1, preferredHeight = -1;
    float flexibleWidth = -1, flexibleHeight = -1;
    FIELDS(ignoreLayout, minWidth, minHeight, preferredWidth, preferredHeight, flexibleWidth, flexibleHeight)

protected:
    void OnEnable() override;
    void OnDisable() override;
};

// The place of an axis in a vector.
inline int At(RectTransform::Axis axis) { return static_cast<int>(axis); }

struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;
    FIELDS(left, right, top, bottom)
};

// Places the children of its element. A rebuild places them again, whatever was shifted by hand. It comes by
// itself when a child has come, gone, changed its size or its text.
class LayoutGroup : public UiBehaviour {
public:
    using Axis = RectTransform::Axis;

    Padding padding;
    ChildAlignment childAlignment = ChildAlignment::UpperLeft;
    FIELDS(padding, childAlignment)

    Vector2 PreferredSize() const;

    // The sizes across are placed before the heights are measured: text wraps in between.
    virtual LayoutSize Measure(Axis axis) = 0;
    virtual void Place(Axis axis) = 0;

protected:
    const std::vector<RectTransform*>& Children();  // the active ones that take part
    void OnEnable() override;
    void OnDisable() override;

    float PaddingBefore(Axis axis) const { return axis == Axis::Horizontal ? padding.left : padding.top; }
    float PaddingOf(Axis axis) const;
    // 0 to 1 from the left or the top.
    float Alignment(Axis axis) const;
    // Where the first of them begins when together they need so much.
    float StartOf(Axis axis, float needed) const;

private:
    std::vector<RectTransform*> children;
};

// Children in a row or a column. Across it, who wants nothing gets all the room.
class LinearLayoutGroup : public LayoutGroup {
public:
    float spacing = 0;
    bool childControlWidth = true, childControlHeight = true;
    bool childForceExpandWidth = false, childForceExpandHeight = false;
    bool reverseArrangement = false;
    FIELDS_OF(LayoutGroup, spacing, childControlWidth, childControlHeight, childForceExpandWidth,
              childForceExpandHeight, reverseArrangement)

    LayoutSize Measure(Axis axis) override;
    void Place(Axis axis) override;

protected:
    virtual bool IsVertical() const = 0;

private:
    LayoutSize total[2];

    LayoutSize SizeOf(const RectTransform& child, Axis axis) const;
    void PlaceChild(RectTransform& child, Axis axis, float from, float room) const;
};
class HorizontalLayoutGroup : public LinearLayoutGroup {
    bool IsVertical() const override { return false; }
};
class VerticalLayoutGroup : public LinearLayoutGroup {
    bool IsVertical() const override { return true; }
};

class GridLayoutGroup : public LayoutGroup {
public:
    Vector2 cellSize{100}, spacing{0};  // cells without a width share the room
    int columns = 0;                    // 0: as many as fit
    FIELDS_OF(LayoutGroup, cellSize, spacing, columns)

    LayoutSize Measure(Axis axis) override;
    void Place(Axis axis) override;

private:
    int Columns() const;
    float Cell(Axis axis) const;
    float Span(Axis axis, int cells) const;
};

// Gives its element the size that its content prefers.
class ContentSizeFitter : public UiBehaviour {
public:
    bool horizontal = false, vertical = false;
    FIELDS(horizontal, vertical)

    bool Fits(RectTransform::Axis axis) const {
        return axis == RectTransform::Axis::Horizontal ? horizontal : vertical;
    }

protected:
    void OnEnable() override;
};

struct LayoutUtility {
    static LayoutSize Measure(RectTransform& rect, RectTransform::Axis axis);
    static float PreferredWidth(RectTransform& rect);
    static float PreferredHeight(RectTransform& rect);  // at its present width
};

// Whoever changes what an element would take (a text, a wish) marks it. All that is marked is laid out once,
// after the late updates; or at once by Canvas::ForceUpdateCanvases.
class LayoutRebuilder {
public:
    static void MarkLayoutForRebuild(RectTransform& rect);
    static void ForceRebuildLayoutImmediate(RectTransform& rect);

    // The size, the children or the activity of an element has changed: marks those who care.
    static void NoteChange(RectTransform& rect);
    static void RebuildMarked();
    static bool IsPlacing();
};

}  // namespace keepfront
