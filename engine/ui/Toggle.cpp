/*
 * Keeps the state of a toggle, its mark and its group in step. Presses and the public setters go
 * through Set, which refuses to switch off a toggle that its group needs. The group itself calls
 * Change, which knows no such refusal. A toggle belongs to the group's list only while it is
 * enabled.
 */
#include "engine/ui/Controls.h"

namespace keepfront {

COMPONENT(Toggle)
COMPONENT(ToggleGroup)

void Toggle::OnEnable() {
    Selectable::OnEnable();
    if (group) group->Register(*this);
    ShowMark();
}

void Toggle::OnDisable() {
    if (group) group->Unregister(*this);
    Selectable::OnDisable();
}

void Toggle::SetGroup(ToggleGroup* value) {
    if (group) group->Unregister(*this);
    group = value;
    // A toggle that isn't working yet is registered by OnEnable instead.
    if (group && IsWorking()) group->Register(*this);
}

void Toggle::ShowMark() {
    if (graphic) graphic->GetObject().SetActive(isOn);
}

void Toggle::SetIsOn(bool value) { Set(value, true); }
void Toggle::SetIsOnWithoutNotify(bool value) { Set(value, false); }

void Toggle::Set(bool value, bool notify) {
    if (isOn == value) return;
    if (!value && IsBound() && !group->allowSwitchOff) return;  // one of them stays on
    Change(value, notify);
}

void Toggle::Change(bool value, bool notify) {
    if (isOn == value) return;
    isOn = value;
    ShowMark();
    // isOn is already set here, so the group sees the new state. The others change to false, which
    // never comes back to the group, and their listeners hear of it before this toggle's own.
    if (value && IsBound()) group->NotifyToggleOn(*this, notify);
    if (notify) onValueChanged(isOn);
}

bool Toggle::IsBound() const { return group && group->IsWorking() && IsWorking(); }

void Toggle::Press() {
    if (IsWorking() && IsInteractable()) SetIsOn(!isOn);
}

void Toggle::OnPointerClick(PointerEventData& data) {
    if (data.IsMain()) Press();
}

void Toggle::OnSubmit() { Press(); }

// -- groups ----------------------------------------------------------------------

void ToggleGroup::Register(Toggle& toggle) {
    // Keeps each toggle in the list once, and clears out references that have become empty.
    Unregister(toggle);
    toggles.emplace_back(&toggle);
    // Whoever joins while on switches the others off, without callbacks.
    if (toggle.IsOn()) NotifyToggleOn(toggle, false);
}

void ToggleGroup::Unregister(Toggle& toggle) {
    std::erase_if(toggles, [&](const Ref<Toggle>& one) { return !one || one == &toggle; });
}

Toggle* ToggleGroup::ActiveToggle() const {
    auto on = std::ranges::find_if(toggles, [](const Ref<Toggle>& one) { return one && one->IsOn(); });
    return on == toggles.end() ? nullptr : on->Get();
}

bool ToggleGroup::AnyTogglesOn() const { return ActiveToggle(); }

void ToggleGroup::NotifyToggleOn(Toggle& toggle, bool sendCallback) {
    // Walks over a copy, since a listener may enable or disable toggles and so change the list.
    for (const Ref<Toggle>& one : std::vector(toggles)) {
        if (one && one != &toggle) one->Change(false, sendCallback);
    }
}

// Goes through Change, so all go off even where allowSwitchOff is false.
void ToggleGroup::SetAllTogglesOff(bool sendCallback) {
    for (const Ref<Toggle>& one : std::vector(toggles)) {
        if (one) one->Change(false, sendCallback);
    }
}

}  // namespace keepfront
