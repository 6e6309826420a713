/*
 * A main click and a submit both end in onClick, if the button is working and interactable.
 */
#include "engine/ui/Controls.h"

namespace keepfront {

COMPONENT(Button)

void Button::OnPointerClick(PointerEventData& data) {
    if (data.IsMain()) Press();
}

void Button::OnSubmit() { Press(); }

void Button::Press() {
    if (IsWorking() && IsInteractable()) onClick();
}

}  // namespace keepfront
