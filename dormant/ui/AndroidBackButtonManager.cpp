/*
 * Turns the held state of the back button into one call for each press.
 */
#include "dormant/ui/AndroidBackButtonManager.h"

#include "engine/input/Input.h"

namespace keepfront {

COMPONENT(AndroidBackButtonManager)

void AndroidBackButtonManager::OnUpdate() {
    if (!behavior) return;
    const bool isHeld = Input::ButtonHeld(BACK_BUTTON_NAME);
    // The exchange returns the old flag, so later held frames don't call again.
    if (isHeld && !std::exchange(isBackButtonPressed, true)) behavior->OnAndroidBackButtonPressed();
    isBackButtonPressed = isHeld;
}

}  // namespace keepfront
