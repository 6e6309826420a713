/*
 * Turns pointer and key input into the value of a slider or a scrollbar, and shows the value
 * through the anchors of its parts. A press on the handle keeps the place held as grip; while
 * dragging, the pointer's place less the grip becomes a share of the handle's parent, and this
 * becomes a value. Values are clamped before they are compared, so listeners hear only of real
 * changes.
 */
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "engine/ui/RectTransform.h"

namespace keepfront {

COMPONENT(Slider)
COMPONENT(Scrollbar)

static bool IsVertical(SlideDirection direction) { return direction >= SlideDirection::BottomToTop; }
static bool IsReversed(SlideDirection direction) { return Directed(direction, 0) > 0; }

// Gives a part of the control its share of the parent, along the way.
static void Span(RectTransform* part, SlideDirection direction, float from, float to) {
    if (!part) return;
    Vector2 min(0), max(1);
    int axis = IsVertical(direction);
    // Reversed, 0 to 0.3 becomes 0.7 to 1, so a fill still grows from the end where the way
    // begins.
    min[axis] = IsReversed(direction) ? 1 - to : from;
    max[axis] = IsReversed(direction) ? 1 - from : to;
    part->SetAnchors(min, max);
}

// How far along the way the pointer is, from 0 to 1; `grip` is the place on the handle that it holds.
static std::optional<float> ShareAt(const RectTransform& way, SlideDirection direction,
                                    const PointerEventData& data, const Vector2& grip) {
    const Canvas* canvas = way.GetCanvas();
    auto local = RectTransformUtility::ScreenPointToLocalPoint(way, data.position,
                                                               canvas ? canvas->GetCamera() : nullptr);
    int axis = IsVertical(direction);
    float length = way.Size()[axis];
    if (!local || length <= 0) return {};
    // The point is measured from the pivot, and adding the pivot counts it from the lower end:
    // length 200, pivot 0.5, point 50 and grip 10 give 40 / 200 + 0.5 = 0.7.
    float share = ((*local)[axis] - grip[axis]) / length + way.Pivot()[axis];
    return std::clamp(Directed(direction, share), 0.0f, 1.0f);
}

// Where on the handle the pointer is, from its middle; nothing when it is beside it.
static std::optional<Vector2> GripOn(const RectTransform* handle, const PointerEventData& data) {
    const Canvas* canvas = handle ? handle->GetCanvas() : nullptr;
    if (!canvas) return {};
    auto local = RectTransformUtility::ScreenPointToLocalPoint(*handle, data.position, canvas->GetCamera());
    if (!local || !handle->GetRect().Contains(*local)) return {};
    // Changes the origin from pivot to middle: a handle 40 wide with pivot 0, held at 30, gives 30
    // - 20 = 10.
    return *local - handle->Size() * (0.5f - handle->Pivot());
}

// -- slider ----------------------------------------------------------------------------

void Slider::OnEnable() {
    Selectable::OnEnable();
    SetValueWithoutNotify(value);
    // The call above shows the value only if clamping or rounding changed it, so the parts are
    // placed here in any case.
    ShowValue();
}

float Slider::NormalizedValue() const {
    // Swapped ends work, too: from 10 to 0, the value 7 gives -3 / -10 = 0.3. Equal ends would
    // divide by zero.
    return maxValue == minValue ? 0 : std::clamp((value - minValue) / (maxValue - minValue), 0.0f, 1.0f);
}

void Slider::ShowValue() {
    float share = NormalizedValue();
    Span(fillRect, direction, 0, share);
    // Both anchors meet at the share, so the handle's length along the way comes from its size
    // delta alone.
    Span(handleRect, direction, share, share);
}

void Slider::SetValueWithoutNotify(float wanted) {
    wanted = std::clamp(wanted, std::min(minValue, maxValue), std::max(minValue, maxValue));
    if (wholeNumbers) wanted = std::round(wanted);
    if (std::exchange(value, wanted) != wanted) ShowValue();
}

void Slider::SetValue(float wanted) {
    float before = value;
    SetValueWithoutNotify(wanted);
    if (value != before) onValueChanged(value);
}

void Slider::Follow(const PointerEventData& data) {
    const RectTransform* part = handleRect ? handleRect : fillRect;
    const RectTransform* way = part ? part->Parent() : nullptr;
    auto share = way ? ShareAt(*way, direction, data, grip) : std::nullopt;
    if (share) SetValue(std::lerp(minValue, maxValue, *share));
}

void Slider::OnInitializePotentialDrag(PointerEventData& data) { data.useDragThreshold = false; }

void Slider::OnPointerDown(PointerEventData& data) {
    Selectable::OnPointerDown(data);
    if (!data.IsMain() || !IsInteractable()) return;
    auto held = GripOn(handleRect, data);
    grip = held.value_or(Vector2(0));
    // A press beside the handle moves the value there at once; one on it changes nothing until the
    // drag.
    if (!held) Follow(data);
}

void Slider::OnDrag(PointerEventData& data) {
    if (data.IsMain() && IsInteractable()) Follow(data);
}

void Slider::OnMove(MoveDirection way) {
    bool isAcross = way == MoveDirection::Left || way == MoveDirection::Right;
    // Keys across the slider's way lead to its neighbours, as all four do while it isn't
    // interactable.
    if (isAcross == IsVertical(direction) || !IsInteractable()) return Selectable::OnMove(way);
    bool isUp = way == MoveDirection::Right || way == MoveDirection::Up;
    float step = wholeNumbers ? 1 : (maxValue - minValue) / 10;
    // On a reversed slider right and up lower the value, so that the handle still goes where the
    // key points.
    SetValue(isUp == IsReversed(direction) ? value - step : value + step);
}

// -- scrollbar ----------------------------------------------------------------------------

void Scrollbar::OnEnable() {
    Selectable::OnEnable();
    ShowValue();
}

void Scrollbar::ShowValue() {
    // The handle has only 1 - size to travel, so it stays inside its parent: size 0.2 and value
    // 0.5 give 0.4 to 0.6.
    float from = value * (1 - size);
    Span(handleRect, direction, from, from + size);
}

void Scrollbar::SetValueWithoutNotify(float wanted) {
    wanted = std::clamp(wanted, 0.0f, 1.0f);
    if (std::exchange(value, wanted) != wanted) ShowValue();
}

void Scrollbar::SetValue(float wanted) {
    float before = value;
    SetValueWithoutNotify(wanted);
    if (value != before) onValueChanged(value);
}

void Scrollbar::SetSize(float wanted) {
    wanted = std::clamp(wanted, 0.0f, 1.0f);
    if (std::exchange(size, wanted) != wanted) ShowValue();
}

void Scrollbar::Follow(const PointerEventData& data) {
    const RectTransform* way = handleRect ? handleRect->Parent() : nullptr;
    auto share = way && size < 1 ? ShareAt(*way, direction, data, grip) : std::nullopt;
    // ShowValue solved for the value, with the share as the handle's middle: size 0.2 and share
    // 0.3 give 0.2 / 0.8 = 0.25. The test for size < 1 keeps the divisor above 0, and SetValue
    // clamps what lies nearer to an end than half the handle.
    if (share) SetValue((*share - size / 2) / (1 - size));
}

void Scrollbar::OnInitializePotentialDrag(PointerEventData& data) { data.useDragThreshold = false; }

void Scrollbar::OnPointerDown(PointerEventData& data) {
    Selectable::OnPointerDown(data);
    if (!data.IsMain() || !IsInteractable()) return;
    auto held = GripOn(handleRect, data);
    grip = held.value_or(Vector2(0));
    if (!held) Follow(data);
}

void Scrollbar::OnDrag(PointerEventData& data) {
    if (data.IsMain() && IsInteractable()) Follow(data);
}

}  // namespace keepfront
