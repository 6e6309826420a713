#pragma once

#include "engine/scene/SceneObject.h"

#include <array>

namespace keepfront {

// The place of an element of the interface: a rectangle held by two anchors in its parent's rectangle, from
// (0, 0) at the lower left to (1, 1). With P for the parent's rectangle:
//
//     size        = sizeDelta + (anchorMax - anchorMin) * P.size
//     pivot point = P.min + lerp(anchorMin, anchorMax, pivot) * P.size + anchoredPosition
//
// The object's transform follows. Setting pivot or anchors keeps position and size delta as they are.
class RectTransform : public Component {
public:
    const Vector2& AnchorMin() const { return anchorMin; }
    const Vector2& AnchorMax() const { return anchorMax; }
    const Vector2& Pivot() const { return pivot; }
    const Vector2& AnchoredPosition() const { return anchoredPosition; }
    const Vector2& SizeDelta() const { return sizeDelta; }
    void SetAnchorMin(const Vector2& value);
    void SetAnchorMax(const Vector2& value);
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
    // Whatever the anchors are.
    void SetSizeWithCurrentAnchors(Axis axis, float size);
    void SetInsetAndSizeFromParentEdge(Edge edge, float inset, float size);

    // Measured from the pivot, in the element's own space.
    Rect GetRect() const;
    Vector2 Size() const;
    // Lower left, upper left, upper right, lower right.
    std::array<Vector3, 4> WorldCorners() const;

    RectTransform* Parent() const;

    FIELDS(anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta)

private:
    Vector2 anchorMin{0.5f}, anchorMax{0.5f}, pivot{0.5f}, anchoredPosition{0}, sizeDelta{100};
};

class Camera;
struct RectTransformUtility {
    // Screen places are pixels from the lower left corner.
    static Vector2 WorldToScreenPoint(const Camera* camera, const Vector3& point);
    static bool RectangleContainsScreenPoint(const RectTransform& rect, const Vector2& screen,
                                             const Camera* camera);
    // Nothing when the camera never looks at the element's plane there.
    static std::optional<Vector2> ScreenPointToLocalPoint(const RectTransform& rect, const Vector2& screen,
                                                          const Camera* camera);
    static Bounds CalculateRelativeBounds(const Transform& root, const RectTransform& child);
};

}  // namespace keepfront
