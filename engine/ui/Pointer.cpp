/*
 * Follows one finger or mouse button and turns its moves, presses and releases into calls to the
 * handlers beneath it. Find asks for the topmost hit, and Enter keeps the chain of entered objects
 * in step with it. Press settles who hears the release, the click and the drag, and End tells them
 * and clears this again. Press uses the position as it stands, so Place or Move has to come first.
 */
#include "engine/ui/Pointer.h"

#include "engine/core/Time.h"
#include "engine/ui/Handlers.h"

namespace keepfront {

void Pointer::Find() {
    EventSystem::Raycast(data.position, hits, 1);
    data.current = hits.empty() ? RaycastHit() : hits.front();
}

// Exits first, then entries, each from the inside outward. What both places share hears nothing.
void Pointer::Enter(SceneObject* target) {
    // The target can be null and equal while objects are still entered. They are owed their exits,
    // so only an empty list ends it here.
    if (data.pointerEnter.Get() == target && (target || entered.empty())) return;
    auto isAbove = [&](const SceneObject* one) {
        return target && target->transform.IsChildOf(one->transform);
    };
    // The chain runs from the inside outward, so what is left behind stands at its front. Going
    // from an icon in one button to another button of the same panel, icon and first button hear
    // an exit, the second button an entry, and the panel nothing.
    size_t left = 0;
    while (left < entered.size() && (!entered[left] || !isAbove(entered[left]))) left++;
    std::vector<Ref<SceneObject>> before(entered.begin(), entered.begin() + left);
    entered.erase(entered.begin(), entered.begin() + left);
    SceneObject* common = entered.empty() ? nullptr : entered.front().Get();
    std::vector<Ref<SceneObject>> now;
    for (Transform* at = target ? &target->transform : nullptr; at && &at->object != common;
         at = at->Parent())
        now.emplace_back(&at->object);
    // The chain is finished before any handler runs, and the loops below use their own copies, so
    // a handler may move the pointer again.
    entered.insert(entered.begin(), now.begin(), now.end());

    for (const auto& one : before)
        Execute<IPointerExitHandler>(one, [&](auto& handler) { handler.OnPointerExit(data); });
    // Exits still see the old target in the event data, entries the new one.
    data.pointerEnter = target;
    for (const auto& one : now)
        Execute<IPointerEnterHandler>(one, [&](auto& handler) { handler.OnPointerEnter(data); });
}

void Pointer::Look() {
    Find();
    if (data.IsMain() && !ignored) {
        Enter(data.current.object);
    } else {
        // Other buttons and ignored fingers only note what they are over, and no handler hears of
        // it.
        data.pointerEnter = data.current.object;
    }
}

void Pointer::Leave() { Enter(nullptr); }

void Pointer::LeaveTo(const Pointer& other) {
    // The innermost object that both are over becomes the target, so only what lies inside it
    // hears an exit.
    auto shared = std::ranges::find_first_of(entered, other.entered);
    Enter(shared == entered.end() ? nullptr : shared->Get());
}

void Pointer::Move(const Vector2& position) {
    data.delta = position - data.position;
    data.position = position;
    Look();
    if (down && !ignored && data.delta != Vector2(0)) Drag();
}

void Pointer::Press() {
    Look();
    // Set even for an ignored press, as End needs it to clear both flags.
    down = true;
    caught = data.current.object;
    if (ignored) return;
    if (data.IsMain() && !EventSystem::Means(data)) {
        // Ignored, so that no handler hears the press or its release; swallowed, so that IsOverUi
        // still claims it.
        ignored = swallowed = true;
        return;
    }
    SceneObject* hit = data.current.object;
    SceneObject* selects = FindHandler<ISelectHandler>(hit);
    // Pressing anything but the selected object, or what lies in it, drops the selection.
    if (selects != EventSystem::Selected()) EventSystem::SetSelected(nullptr);

    data.eligibleForClick = data.useDragThreshold = true;
    data.dragging = data.used = false;
    data.delta = {};
    data.pressPosition = data.position;
    data.pressed = data.current;
    data.rawPointerPress = hit;
    clickTarget = FindHandler<IPointerClickHandler>(hit);
    SceneObject* presses = FindHandler<IPointerDownHandler>(hit);
    // What hears only clicks counts as pressed too, although only "presses" is told of the press.
    data.pointerPress = presses ? presses : clickTarget.Get();
    data.pointerDrag = FindHandler<IDragHandler>(hit);

    constexpr double Quick = 0.3;  // seconds from one click to the next
    // Counts from press to press on the same object: at 0, 0.2 and 0.4 seconds the count is 1, 2
    // and 3, and at 0.8 it is 1 again. The comparison has to come before both values are replaced
    // below.
    bool again =
        data.pointerPress && data.pointerPress == lastClicked && Time::RealNow() - data.clickTime < Quick;
    data.clickCount = again ? data.clickCount + 1 : 1;
    data.clickTime = Time::RealNow();
    lastClicked = data.pointerPress;

    Execute<IPointerDownHandler>(presses, [&](auto& handler) { handler.OnPointerDown(data); });
    Execute<IInitializePotentialDragHandler>(data.pointerDrag,
                                             [&](auto& handler) { handler.OnInitializePotentialDrag(data); });
}

void Pointer::Drag() {
    if (!data.pointerDrag) return;
    if (!data.dragging) {
        float threshold = data.useDragThreshold ? EventSystem::DragThreshold(data.pointerId) : 0;
        // Small shakes of a finger stay a click until the threshold is reached.
        if (glm::distance(data.position, data.pressPosition) < threshold) return;
        data.dragging = true;
        EventSystem::ForgetPress();
        Execute<IBeginDragHandler>(data.pointerDrag, [&](auto& handler) { handler.OnBeginDrag(data); });
    }
    // Who is dragged along isn't pressed any more.
    if (data.pointerPress != data.pointerDrag) {
        data.eligibleForClick = false;
        // Emptied before the call, so that End doesn't send a second release. Where one object is
        // both pressed and dragged, it stays pressed and may still be clicked.
        Ref<SceneObject> pressed = std::exchange(data.pointerPress, nullptr);
        Execute<IPointerUpHandler>(pressed, [&](auto& handler) { handler.OnPointerUp(data); });
    }
    Execute<IDragHandler>(data.pointerDrag, [&](auto& handler) { handler.OnDrag(data); });
}

void Pointer::Release() {
    // Looks up the place anew for the click or drop, without entries or exits.
    Find();
    End(true);
}

void Pointer::Cancel() {
    if (down) End(false);
    Leave();
}

void Pointer::End(bool clicks) {
    // The second flag is only cleared if the pointer was down, so Ignore called before a press
    // lasts until that press ends.
    if (!std::exchange(down, false) || std::exchange(ignored, false)) return;
    Execute<IPointerUpHandler>(data.pointerPress, [&](auto& handler) { handler.OnPointerUp(data); });
    SceneObject* hit = clicks ? data.current.object.Get() : nullptr;
    // A click needs the release to lead to the same click handler as the press, though the object
    // hit may be another one inside it. Otherwise a drag ends in a drop, so one release never does
    // both.
    if (hit && data.eligibleForClick && clickTarget &&
        FindHandler<IPointerClickHandler>(hit) == clickTarget) {
        Execute<IPointerClickHandler>(clickTarget, [&](auto& handler) { handler.OnPointerClick(data); });
    } else if (hit && data.dragging) {
        Execute<IDropHandler>(FindHandler<IDropHandler>(hit), [&](auto& handler) { handler.OnDrop(data); });
    }
    data.eligibleForClick = false;
    data.pointerPress = data.rawPointerPress = clickTarget = nullptr;
    // The drop comes before the end of the drag, and pointerDrag is cleared last because it names
    // the one to tell.
    if (std::exchange(data.dragging, false))
        Execute<IEndDragHandler>(data.pointerDrag, [&](auto& handler) { handler.OnEndDrag(data); });
    data.pointerDrag = nullptr;
}

void Pointer::Scroll(float steps) {
    Find();
    data.scrollDelta = {0, steps};
    Execute<IScrollHandler>(FindHandler<IScrollHandler>(data.current.object),
                            [&](auto& handler) { handler.OnScroll(data); });
    // The event data lives on, and later events mustn't carry this scroll.
    data.scrollDelta = {};
}

}  // namespace keepfront
