/*
 * Wraps an engine control so that it keeps flags of its own about pointer, keys and disabling. The
 * input handlers run the base control first and then go through Note, which sets the flag and
 * raises OnStateUpdate; SelectableFeedback reads the flags from there. Disabling goes through
 * DoStateTransition instead, since Note ignores a control that isn't interactable.
 */
#pragma once

#include "engine/core/Time.h"
#include "engine/scene/Template.h"
#include "engine/ui/Selectable.h"
#include "ui/toolkit/controls/IStyledSelectable.h"

namespace keepfront {

// A control that tells what it is going through. A tap doesn't select it: only keys do.
template <class Control>
class Styled : public Control, public IStyledSelectable {
public:
    Event<> onHoverEnter, onHoverExit, onSelect, onDeselect;

    // Who is chosen for a direction comes first; then the nearest one, unless told otherwise.
    Ref<Selectable> upSelectable, downSelectable, leftSelectable, rightSelectable;
    bool autoUp = true, autoDown = true, autoLeft = true, autoRight = true;
    FIELDS_OF(Control, onHoverEnter, onHoverExit, onSelect, onDeselect, upSelectable, downSelectable,
              leftSelectable, rightSelectable, autoUp, autoDown, autoLeft, autoRight)

    void SetNavigation(Selectable* up, Selectable* down, Selectable* right, Selectable* left) override {
        // A null keeps the neighbour that was set before; it doesn't clear it.
        if (up) upSelectable = up;
        if (down) downSelectable = down;
        if (right) rightSelectable = right;
        if (left) leftSelectable = left;
    }

    Selectable* FindSelectableOnUp() override {
        return upSelectable ? upSelectable.Get() : autoUp ? Control::FindSelectableOnUp() : nullptr;
    }
    Selectable* FindSelectableOnDown() override {
        return downSelectable ? downSelectable.Get() : autoDown ? Control::FindSelectableOnDown() : nullptr;
    }
    Selectable* FindSelectableOnLeft() override {
        return leftSelectable ? leftSelectable.Get() : autoLeft ? Control::FindSelectableOnLeft() : nullptr;
    }
    Selectable* FindSelectableOnRight() override {
        return rightSelectable ? rightSelectable.Get()
               : autoRight     ? Control::FindSelectableOnRight()
                               : nullptr;
    }

    void OnPointerEnter(PointerEventData& data) override {
        Control::OnPointerEnter(data);
        // The pointer takes over from the keys: a selection left by them ends as soon as it comes
        // in.
        OnDeselect();
        Note(IsPointerInside, true, &onHoverEnter);
    }
    void OnPointerExit(PointerEventData& data) override {
        Control::OnPointerExit(data);
        OnDeselect();
        Note(IsPointerInside, false, &onHoverExit);
    }
    void OnPointerDown(PointerEventData& data) override {
        // Navigation is off only while the base handles the press, which keeps a tap from
        // selecting. The mode has to come back afterwards, or the keys would find none.
        NavigationMode mode = std::exchange(this->navigation.mode, NavigationMode::None);
        Control::OnPointerDown(data);
        this->navigation.mode = mode;
        Note(IsPointerDown, true);
    }
    void OnPointerUp(PointerEventData& data) override {
        Control::OnPointerUp(data);
        Note(IsPointerDown, false);
    }
    void OnSelect() override {
        Control::OnSelect();
        Note(IsSelected, true, &onSelect);
    }
    void OnDeselect() override {
        Control::OnDeselect();
        Note(IsSelected, false, &onDeselect);
    }

protected:
    // Doesn't compare with the old value: when the pointer enters a control that isn't selected,
    // onDeselect is told all the same. The event goes out before the flag changes and
    // OnStateUpdate after it, so a listener of the event still reads the old flag.
    void Note(bool& flag, bool value, const Event<>* tell = nullptr) {
        if (!this->Interactable()) return;
        if (tell) (*tell)();
        flag = value;
        OnStateUpdate();
    }

    // Keys press for a moment, so that one sees it; also while the game is paused.
    void ShowSubmit() {
        if (!this->IsWorking()) return;
        Note(IsSubmitted, true);
        // A second press within the 0.1 s starts the time anew; otherwise the first routine would
        // end it early.
        submit.Stop();
        submit = this->Start(FinishSubmit());
    }

    void DoStateTransition(SelectionState state, bool instant) override {
        Control::DoStateTransition(state, instant);
        bool isDisabled = state == SelectionState::Disabled;
        // Only the way into and out of Disabled counts here; moves between the other states are
        // left to the handlers above.
        if (!isDisabled && !IsDisabled) return;
        IsDisabled = isDisabled;
        if (isDisabled) {
            IsSubmitted = false;
            submit.Stop();
        } else if (state == SelectionState::Normal || state == SelectionState::Highlighted) {
            // Where the pointer and the keys went in the meantime wasn't noted.
            IsPointerInside = state == SelectionState::Highlighted;
            IsPointerDown = IsSelected = false;
        }
        OnStateUpdate();
    }

    // Whoever comes back finds it at rest.
    void OnDisable() override {
        Control::OnDisable();
        // Goes out even if the pointer was elsewhere, so listeners must bear an exit without an
        // enter. The flags then drop without an OnStateUpdate.
        if (this->Interactable()) onHoverExit();
        IsPointerInside = IsPointerDown = IsSelected = IsSubmitted = false;
    }

private:
    RoutineHandle submit;

    Routine FinishSubmit() {
        co_await RealSeconds(0.1f);
        IsSubmitted = false;
        OnStateUpdate();
    }
};

}  // namespace keepfront
