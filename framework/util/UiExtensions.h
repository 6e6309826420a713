#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "engine/ui/RectTransform.h"

namespace keepfront {

// UiRectExtensions: places of elements. Sizes grow and shrink round the pivot, whatever the anchors are.
enum class AnchorModes { Center, Stretch };
// To the middle of its parent, 100 by 100 units, or over all of it.
void Reset(RectTransform& rect, AnchorModes mode);
RectTransform* RectParent(const RectTransform& rect);  // or none, when that is no rectangle
inline float GetWidth(const RectTransform& rect) { return rect.Size().x; }
inline float GetHeight(const RectTransform& rect) { return rect.Size().y; }
void SetSize(RectTransform& rect, const Vector2& size);
inline void SetWidth(RectTransform& rect, float width) { SetSize(rect, {width, GetHeight(rect)}); }
inline void SetHeight(RectTransform& rect, float height) { SetSize(rect, {GetWidth(rect), height}); }

// UiGroupExtensions: a group has one fade at a time.
void FadeIn(CanvasGroup& group, float seconds, std::function<void()> done = nullptr);
void FadeOut(CanvasGroup& group, float seconds, std::function<void()> done = nullptr);
void KillFade(CanvasGroup& group, bool complete);  // at its end, or where it stands

// SpriteExtensions and TextUtils.
void SetAlpha(Graphic& graphic, float alpha);
Routine FadeOut(Ref<Label> text, float seconds);

// ScrollViewExtensions: bring a child of the content to the lower left edge of the view, or to the upper
// right one if it sticks out only there. With fewer than two children nothing happens; one that doesn't exist
// raises an error.
void SnapToIndex(ScrollRect& view, size_t index);
void SnapToTransform(ScrollRect& view, const Transform& child);
// Where the view would stand then, and the child in the world.
Vector2 GetNormalizedPositionForIndex(ScrollRect& view, size_t index, Vector3* childPosition = nullptr);
Vector2 GetNormalizedPositionForTransform(ScrollRect& view, const Transform& child);

}  // namespace keepfront
