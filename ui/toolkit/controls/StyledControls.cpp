/*
 * Adds what each kind of styled control needs on top. Buttons act on one click or submit per frame
 * and on none while their view is on its way out, toggles pass changes of their value on to the
 * feedback, and dropdowns tell when their list comes and goes.
 */
#include "ui/toolkit/controls/StyledControls.h"

#include "framework/messaging/MessageRelay.h"
#include "ui/toolkit/GameViewEvent.h"
#include "ui/toolkit/views/BaseView.h"

namespace keepfront {

COMPONENT(StyledButton)
COMPONENT(StyledToggle)
COMPONENT(StyledSlider)
COMPONENT(StyledDropdown)
COMPONENT(StyledSelectable)

void StyledButton::OnPointerDown(PointerEventData& data) {
    Styled::OnPointerDown(data);
    MessageRelay::Dispatch(GameViewEvent::InteractedWithAnyButton);
}

bool StyledButton::IsHeard() {
    const auto* view = GetObject().GetInParents<BaseView>();
    // In frame 12 the first call swaps 12 in, finds an older number and passes; a second one finds
    // 12 and fails. A view on its way out fails before the swap.
    return (!view || !view->IsOnItsWayOut()) && std::exchange(pressedIn, Time::Frame()) != Time::Frame();
}

void StyledButton::OnPointerClick(PointerEventData& data) {
    // IsHeard comes last, as asking it uses up the frame.
    if (data.IsMain() && IsHeard()) Styled::OnPointerClick(data);
}

void StyledButton::OnSubmit() {
    if (!IsHeard()) return;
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
    // This way onValueChanged doesn't carry the change, so the feedback is told directly.
    OnStateUpdate();
}

// -- dropdown -------------------------------------------------------------------------

void StyledDropdown::OnSubmit() {
    Styled::OnSubmit();
    ShowSubmit();
}

SceneObject* StyledDropdown::CreateDropdownList(SceneObject& pattern) {
    SceneObject* list = Styled::CreateDropdownList(pattern);
    onShow();
    return list;
}

void StyledDropdown::DestroyDropdownList(SceneObject& list) {
    // Told while the list still exists.
    onHide();
    Styled::DestroyDropdownList(list);
}

}  // namespace keepfront
