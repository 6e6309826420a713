/*
 * Moves a content rectangle inside a view by drag, wheel, scrollbars or code, and lets it glide or
 * spring back afterwards. Each way to move is worked out per axis (0 horizontal, 1 vertical) from
 * the content's lower end, its length and the view's, and ends as a change of the content's
 * anchored position. Input acts at once; the late update then measures the speed of a drag, glides
 * when none is under way, and tells bars and listeners last. The geometry reads the content
 * unchecked, so callers test it first.
 */
#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "engine/ui/RectTransform.h"

namespace keepfront {

COMPONENT(ScrollRect)

void ScrollRect::OnEnable() {
    for (Scrollbar* bar : {horizontalScrollbar.Get(), verticalScrollbar.Get()}) {
        if (!bar) continue;
        int axis = bar == verticalScrollbar;
        bar->onValueChanged.Add(
            this, [this, axis, bar](float value) { ScrollTo(axis, Directed(bar->direction, value)); });
    }
}

void ScrollRect::OnDisable() {
    isDragging = isNewDrag = false;
    velocity = {};
    for (Scrollbar* bar : {horizontalScrollbar.Get(), verticalScrollbar.Get()}) {
        if (bar) bar->onValueChanged.RemoveAll(this);
    }
}

const RectTransform& ScrollRect::View() const { return viewport ? *viewport : GetRectTransform(); }

// The content's lower end and length in the view, which begins at 0. What is shorter than the view counts as
// long as it, so that it rests where its pivot says.
ScrollRect::Stretch ScrollRect::Content(int axis) const {
    const RectTransform& view = View();
    float room = view.Size()[axis], length = content->Size()[axis];
    // A local position is measured from the parent's pivot, so this holds only where the view is
    // the content's parent. With a view of 100, content of 300 and both pivots 0.5, position 0
    // gives 0 - 150 + 50 = -100: 100 is hidden at each end.
    float from = content->GetTransform().LocalPosition()[axis] - content->Pivot()[axis] * length +
                 view.Pivot()[axis] * room;
    float missing = std::max(room - length, 0.0f);
    return {from - missing * content->Pivot()[axis], length + missing, room};
}

// How far the content must go to cover the view, were it shifted so far.
float ScrollRect::WayBack(int axis, float shift) const {
    auto [from, length, room] = Content(axis);
    from += shift;
    // Content gives no length below the room, so at most one end can leave a gap. With room 100
    // and length 300, 20 gives -20, while -230 ends at 70 and gives 30.
    if (from > 0) return -from;
    return from + length < room ? room - from - length : 0;
}

Vector2 ScrollRect::NormalizedPosition() const {
    Vector2 position(0);
    for (int axis = 0; content && axis < 2; axis++) {
        auto [from, length, room] = Content(axis);
        // Length 300, room 100 and a lower end at -50 give 50 / 200 = 0.25. Content that isn't
        // longer than the view leaves nothing to divide by and counts as 0.
        position[axis] = length > room ? std::clamp(-from / (length - room), 0.0f, 1.0f) : 0;
    }
    return position;
}

void ScrollRect::ScrollTo(int axis, float value) {
    if (!content) return;
    auto [from, length, room] = Content(axis);
    Vector2 shift(0);
    shift[axis] = -value * (length - room) - from;
    velocity[axis] = 0;
    Shift(shift);
}

void ScrollRect::SetNormalizedPosition(const Vector2& value) {
    ScrollTo(0, value.x);
    ScrollTo(1, value.y);
}

void ScrollRect::Reveal(const RectTransform& element) {
    if (!content || !element.GetTransform().IsChildOf(content->GetTransform())) return;
    const RectTransform& view = View();
    Bounds place = RectTransformUtility::CalculateRelativeBounds(view.GetTransform(), element);
    Rect room = view.GetRect();
    Vector2 low(room.x, room.y), high = low + view.Size(), way(0);
    for (int axis = 0; axis < 2; axis++) {
        if (!Scrolls(axis)) continue;
        if (place.Min()[axis] < low[axis]) way[axis] = low[axis] - place.Min()[axis];
        // An element that sticks out at both ends meets both tests; this one wins, so its upper or
        // right end is shown.
        if (place.Max()[axis] > high[axis]) way[axis] = high[axis] - place.Max()[axis];
    }
    velocity = {};
    Shift(way);
}

void ScrollRect::Shift(const Vector2& way) {
    if (way != Vector2(0)) content->SetAnchoredPosition(content->AnchoredPosition() + way);
}

// -- by hand -------------------------------------------------------------------------

std::optional<Vector2> ScrollRect::PointIn(const Vector2& screen) const {
    const Canvas* canvas = View().GetCanvas();
    return RectTransformUtility::ScreenPointToLocalPoint(View(), screen,
                                                         canvas ? canvas->GetCamera() : nullptr);
}

void ScrollRect::OnInitializePotentialDrag(PointerEventData& data) {
    if (data.IsMain()) velocity = {};
}

void ScrollRect::OnBeginDrag(PointerEventData& data) {
    // Taken from where the press was, so that the first OnDrag also makes up the way gone before
    // the drag began.
    auto point = content && data.IsMain() ? PointIn(data.pressPosition) : std::nullopt;
    if (!point) return;
    isDragging = isNewDrag = true;
    startPoint = *point;
    startPosition = content->AnchoredPosition();
}

void ScrollRect::OnDrag(PointerEventData& data) {
    auto point = isDragging && content ? PointIn(data.position) : std::nullopt;
    if (!point) return;
    Vector2 way = startPosition + *point - startPoint - content->AnchoredPosition();
    for (int axis = 0; axis < 2; axis++) {
        if (!Scrolls(axis)) {
            way[axis] = 0;
            continue;
        }
        // The way back is 0 between the ends. With room 100, a pull 100 too far leaves 1 - 1 /
        // 1.55, about 0.35 of the room, so the content stands some 35 beyond its end. The least
        // room of 1 keeps an empty view from dividing by zero.
        float back = WayBack(axis, way[axis]), room = std::max(View().Size()[axis], 1.0f);
        way[axis] += back;
        // Beyond its end the content follows ever more slowly.
        if (elastic) way[axis] -= std::copysign((1 - 1 / (std::abs(back) * 0.55f / room + 1)) * room, back);
    }
    Shift(way);
}

void ScrollRect::OnEndDrag(PointerEventData&) { isDragging = false; }

void ScrollRect::OnScroll(PointerEventData& data) {
    if (!content) return;
    int axis = vertical ? 1 : 0;
    if (!Scrolls(axis)) return;
    Vector2 way(0);
    way[axis] = data.scrollDelta.y * scrollSensitivity * (vertical ? -1.0f : 1.0f);
    way[axis] += WayBack(axis, way[axis]);
    velocity = {};
    Shift(way);
}

// -- each frame ---------------------------------------------------------------------------

void ScrollRect::Glide(int axis, float seconds) {
    constexpr float Spring = 0.1f, Slowness = 0.135f, Rest = 1;
    float back = WayBack(axis, 0);
    Vector2 way(0);
    if (back == 0 && velocity[axis] == 0) return;
    if (back != 0 && elastic) {
        way[axis] = SmoothDamp(0, back, velocity[axis], Spring, seconds);
    } else if (back != 0) {
        way[axis] = back;
        velocity[axis] = 0;
    } else {
        // Slowness is the share of speed left after one second, however long the frames are: 1000
        // falls to 135.
        velocity[axis] = inertia ? velocity[axis] * std::pow(Slowness, seconds) : 0;
        way[axis] = velocity[axis] * seconds;
        if (!elastic) way[axis] += WayBack(axis, way[axis]);
    }
    if (std::abs(velocity[axis]) < Rest) {
        velocity[axis] = 0;
        // The last bit of less than one unit is taken in one step, so that the spring comes to an
        // end.
        if (std::abs(back) < Rest) way[axis] = back;
    }
    Shift(way);
}

void ScrollRect::OnLateUpdate() {
    if (!content) return;
    const float seconds = Time::RealDelta(), sincePicture = Time::PictureDelta();
    // isNewDrag is used up only once picture time has passed, so a drag that began and ended
    // between two such updates still passes on its speed.
    if (sincePicture > 0 && (std::exchange(isNewDrag, false) || isDragging) && inertia) {
        constexpr float Memory = 10;
        Vector2 now = (content->AnchoredPosition() - lastPosition) / sincePicture;
        // After 0.02 seconds the new speed weighs 0.2; from 0.1 seconds on it replaces the old
        // one.
        velocity = glm::mix(velocity, now, std::min(sincePicture * Memory, 1.0f));
    }
    for (int axis = 0; axis < 2 && !isDragging && seconds > 0; axis++) {
        if (Scrolls(axis)) Glide(axis, seconds);
    }
    Seen now{content->AnchoredPosition(), content->Size(), View().Size()};
    if (sincePicture > 0) lastPosition = now.position;
    if (now == seen) return;
    seen = now;
    Vector2 position = NormalizedPosition();
    for (int axis = 0; axis < 2; axis++) {
        Scrollbar* bar = axis ? verticalScrollbar : horizontalScrollbar;
        if (!bar) continue;
        auto [from, length, room] = Content(axis);
        bar->GetObject().SetActive(length > room + 1);  // with something to scroll
        bar->SetSize(length > 0 ? room / length : 1);
        // If it notified, the bar would call ScrollTo, which stops the glide and, as the position
        // is clamped, pulls an elastic overshoot back at once.
        bar->SetValueWithoutNotify(Directed(bar->direction, position[axis]));
    }
    onValueChanged(position);
}

}  // namespace keepfront
