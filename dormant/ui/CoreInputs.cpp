/*
 * Reads touches and mouse buttons in each update and tells both through the same four events.
 * Touches go first, then the mouse, unless it would only repeat them. What a mouse button did is
 * worked out from its state and its last known position, while a touch brings its own phase and
 * delta.
 */
#include "dormant/ui/CoreInputs.h"

#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"

namespace keepfront {

COMPONENT(CoreInputs)

void CoreInputs::OnUpdate() {
    TellTouches();
    // Where touches also simulate a mouse, a finger would otherwise be told twice.
    if (!Input::SimulatesMouse() || Input::Touches().empty()) TellMouse();
}

void CoreInputs::TellTouches() {
    int index = 0;
    for (const Touch& touch : Input::Touches()) {
        // Id counts the touches of this frame, so it can change when an earlier finger lifts; the
        // test for the UI needs the lasting fingerId.
        InputData data{touch.position, touch.delta,         index++,
                       touch.radius,   touch.altitudeAngle, EventSystem::IsPointerOverUi(touch.fingerId)};
        switch (touch.phase) {
            case TouchPhase::Began:
                begin(data);
                break;
            case TouchPhase::Moved:
                moved(data);
                break;
            case TouchPhase::Stationary:
                pause(data);
                break;
            default:
                end(data);
        }
    }
}

void CoreInputs::TellMouse() {
    for (int button = 0; button < 3; button++) {
        bool isDown = Input::MousePressed(button), isUp = Input::MouseReleased(button);
        if (!isDown && !isUp && !Input::MouseHeld(button)) continue;
        Vector2 position = Input::MousePosition();
        InputData data{.screenPosition = position, .Id = button};
        data.isOverUI = !EventSystem::RaycastAll(position).empty();
        // A press keeps a delta of zero, so the way from the last release isn't told as a drag.
        if (!isDown && last[button]) data.deltaPosition = position - *last[button];
        last[button] = position;
        if (isDown) {
            begin(data);
        } else if (Input::MouseHeld(button)) {
            data.deltaPosition == Vector2(0) ? pause(data) : moved(data);
        } else {
            end(data);
        }
    }
}

}  // namespace keepfront
