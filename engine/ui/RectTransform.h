#pragma once

#include "engine/scene/SceneObject.h"

#include <array>
#include <optional>

namespace keepfront {

class Canvas;
class CanvasGroup;
class ContentSizeFitter;
class Graphic;
class LayoutElement;
class LayoutGroup;
class RectMask;
class UiBehaviour;
struct ICanvasRaycastFilter;

// How much room is needed, is liked, and which share of the rest is taken.
struct LayoutSize {
    float min = 0, preferred = 0, flexible = 0;
};

// What the interface asks for all the time, so that nobody searches an object's components.
struct UiParts {
    Ref<Canvas> canvas;
    Ref<CanvasGroup> group;
    Ref<Graphic> graphic;
    Ref<RectMask> mask;
    Ref<ICanvasRaycastFilter> filter;
    Ref<LayoutGroup> layout;
    Ref<LayoutElement> element;
    Ref<ContentSizeFitter> fitter;
};

// The place of an element of the interface: a rectangle held by two anchors in its parent's rectangle, from
// (0, 0) at the lower left to (1, 1). With P for the parent's rectangle:
//
//     size        = sizeDelta + (anchorMax - anchorMin) * P.size
//     pivot point = P.min + lerp(anchorMin, anchorMax, pivot) * P.size + anchoredPosition
//
// The object's transform follows at once, also that of an inactive one; and whoever moves the transform moves
// the anchored position. Setting pivot or anchors keeps position and size delta as they are.
//
// In a template an object says its place in short words:
//
//     { "name": "Close", "anchor": "top right", "at": [-64, -30], "size": [88, 88], "Picture": {} }
//
//     anchor  "top left", "top", "top right", "left", "center" ... also moves the pivot there; "stretch"
//     fills
//             the parent, "stretch top" or "stretch middle" from left to right, "stretch left" or
//             "stretch center" from top to bottom
//     at      anchoredPosition
//     size    sizeDelta
//     inset   the gap to the parent where it is stretched: 24, or [left, right, top, bottom]
//     pivot   if it isn't where the anchor is
//
// An element that says nothing of its place fills its parent.
class RectTransform : public Component, private PlaceRule {
public:
    static constexpr bool IsSingle = true;
    ~RectTransform() override;

    // Nothing when the transform's object is no element of the interface.
    static RectTransform* Of(const Transform& transform);

    const Vector2& AnchorMin() const { return anchorMin; }
    const Vector2& AnchorMax() const { return anchorMax; }
    const Vector2& Pivot() const { return pivot; }
    const Vector2& AnchoredPosition() const { return anchoredPosition; }
    const Vector2& SizeDelta() const { return sizeDelta; }
    void SetAnchorMax(const Vector2& value);
    void SetAnchors(const Vector2& min, const Vector2& max);
    void SetPivot(const Vector2& value);
    void SetAnchoredPosition(const Vector2& value);
    void SetSizeDelta(const Vector2& value);

    // The lower left corner measured from the lower left anchor, and the upper right from the upper right.
    Vector2 OffsetMin() const;
    Vector2 OffsetMax() const;
    void SetOffsetMin(const Vector2& value);
    void SetOffsetMax(const Vector2& value);

    enum class Axis { Horizontal, Vertical };
    enum class Edge { Left, Right, Top, Bottom };
    void FillParent();
    // Whatever the anchors are.
    void SetSizeWithCurrentAnchors(Axis axis, float size);
    void SetInsetAndSizeFromParentEdge(Edge edge, float inset, float size);

    // Measured from the pivot, in the element's own space.
    Rect GetRect() const;
    const Vector2& Size() const { return size; }
    // Lower left, upper left, upper right, lower right.
    std::array<Vector3, 4> WorldCorners() const;

    RectTransform* Parent() const;
    Canvas* GetCanvas() const;  // the nearest, from this element upward
    const UiParts& Parts() const { return parts; }

    // For layouts: what it wanted when it was last measured, and the size that somebody else than a layout
    // gave it; 0 where it only follows its parent.
    const LayoutSize& Measured(Axis axis) const { return measured[static_cast<int>(axis)]; }
    const Vector2& GivenSize() const { return givenSize; }

    FIELDS(anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta)

protected:
    void OnAdded() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class LayoutRebuilder;
    friend struct LayoutUtility;
    friend class UiBehaviour;

    Vector2 anchorMin{0.5f}, anchorMax{0.5f}, pivot{0.5f}, anchoredPosition{0}, sizeDelta{100};
    Vector2 size{0}, placedPivot{-1};  // as the children know them
    UiParts parts;
    std::array<LayoutSize, 2> measured;
    Vector2 givenSize{0};
    bool isMarked = false;  // for a new layout

    Vector2 AnchorPoint() const;
    void Refresh();
    void Spread();
    void Adopt(UiBehaviour& part);

    void OnMoved() override;
    void OnParentChanged(Transform* before, bool keptWorldPlace) override;
    void OnOrderChanged() override;
    void OnComplete() override { Refresh(); }
};

class Camera;
struct Ray;
struct RectTransformUtility {
    // Screen places are pixels from the lower left corner. Without a camera, the world's are the same.
    static Vector2 WorldToScreenPoint(const Camera* camera, const Vector3& point);
    static bool RectangleContainsScreenPoint(const RectTransform& rect, const Vector2& screen,
                                             const Camera* camera);
    // Nothing when the camera never looks at the element's plane there.
    static std::optional<Vector2> ScreenPointToLocalPoint(const RectTransform& rect, const Vector2& screen,
                                                          const Camera* camera);
    // The same for many elements at once.
    static Ray ScreenPointToRay(const Vector2& screen, const Camera* camera);
    static std::optional<Vector2> LocalPointOnRay(const RectTransform& rect, const Ray& ray);
    static Bounds CalculateRelativeBounds(const Transform& root, const RectTransform& child);
};

}  // namespace keepfront
