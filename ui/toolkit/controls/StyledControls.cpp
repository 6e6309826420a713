#include "ui/toolkit/controls/StyledControls.h"

#include "framework/messaging/MessageRelay.h"
#include "ui/toolkit/GameViewEvent.h"

namespace keepfront {

COMPONENT(StyledButton)
COMPONENT(StyledToggle)
COMPONENT(StyledSlider)
COMPONENT(StyledSelectable)

void StyledButton::OnPointerDown(PointerEventData& data) {
    Styled::OnPointerDown(data);
    MessageRelay::Dispatch(GameViewEvent::InteractedWithAnyButton);
}

void StyledButton::OnSubmit() {
    Styled::OnSubmit();
    ShowSubmit();
}

void StyledToggle::OnSubmit() {
    Styled::OnSubmit();
    ShowSubmit();
}

void StyledToggle::OnEnable() {
    onValueChanged.Add(this, [this](bool) {
        if (Interactable()) OnStateUpdate();
    });
    Styled::OnEnable();
}

void StyledToggle::OnDisable() {
    Styled::OnDisable();
    onValueChanged.RemoveAll(this);
}

void StyledToggle::SetIsOnWithoutNotify(bool value) {
    Toggle::SetIsOnWithoutNotify(value);
    OnStateUpdate();
}

}  // namespace keepfront
