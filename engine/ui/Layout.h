#pragma once

#include "engine/core/Enum.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/UiBehaviour.h"

namespace keepfront {

ENUM(ChildAlignment, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft,
     LowerCenter, LowerRight)

// What an element wants, for the layout of its parent. Negative: no wish of its own; then its label, its
// picture or its own layout answers.
class LayoutElement : public UiBehaviour {
public:
    bool ignoreLayout = false;
    float minWidth = -1, minHeight = -1, preferredWidth = -1, preferredHeight = -1;
    float flexibleWidth = -1, flexibleHeight = -1;
    FIELDS(ignoreLayout, minWidth, minHeight, preferredWidth, preferredHeight, flexibleWidth, flexibleHeight)
};

struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;
    FIELDS(left, right, top, bottom)
};

// Places the children of its element. A rebuild places them again, whatever was shifted by hand.
class LayoutGroup : public UiBehaviour {
public:
    Padding padding;
    ChildAlignment childAlignment = ChildAlignment::UpperLeft;
    FIELDS(padding, childAlignment)

    virtual Vector2 PreferredSize() const = 0;
    virtual Vector2 MinSize() const = 0;
    virtual void Place(RectTransform::Axis axis) = 0;

protected:
    std::vector<RectTransform*> Children() const;  // the active ones that take part
    void OnEnable() override;
    void OnDisable() override;
    void OnRectChanged() override;
};

class LinearLayoutGroup : public LayoutGroup {
public:
    float spacing = 0;
    bool childControlWidth = true, childControlHeight = true;
    bool childForceExpandWidth = false, childForceExpandHeight = false;
    bool reverseArrangement = false;
    FIELDS_OF(LayoutGroup, spacing, childControlWidth, childControlHeight, childForceExpandWidth,
              childForceExpandHeight, reverseArrangement)

    Vector2 PreferredSize() const override;
    Vector2 MinSize() const override;
    void Place(RectTransform::Axis axis) override;

protected:
    virtual bool IsVertical() const = 0;
};
class HorizontalLayoutGroup : public LinearLayoutGroup {
    bool IsVertical() const override { return false; }
};
class VerticalLayoutGroup : public LinearLayoutGroup {
    bool IsVertical() const override { return true; }
};

class GridLayoutGroup : public LayoutGroup {
public:
    Vector2 cellSize{100}, spacing{0};
    int columns = 0;  // 0: as many as fit
    FIELDS_OF(LayoutGroup, cellSize, spacing, columns)

    Vector2 PreferredSize() const override;
    Vector2 MinSize() const override;
    void Place(RectTransform::Axis axis) override;
};

// Gives its element the size that its content prefers.
class ContentSizeFitter : public UiBehaviour {
public:
    bool horizontal = false, vertical = false;
    FIELDS(horizontal, vertical)
};

struct LayoutUtility {
    static float PreferredWidth(const RectTransform& rect);
    static float PreferredHeight(const RectTransform& rect);
};

class LayoutRebuilder {
public:
    static void MarkLayoutForRebuild(RectTransform& rect);
    static void ForceRebuildLayoutImmediate(RectTransform& rect);
};

}  // namespace keepfront
