#pragma once

#include "engine/core/Enum.h"
#include "engine/scene/SceneObject.h"
#include "ui/toolkit/controls/IStyledSelectable.h"

namespace keepfront {

ENUM(StyledSelectableState, Normal, Highlighted, Pressed, Selected, Disabled, IsOn)

// One value for each state.
template <class T>
struct PerState {
    T normal, highlighted, pressed, selected, disabled, isOn;
    FIELDS(normal, highlighted, pressed, selected, disabled, isOn)

    const T& operator[](StyledSelectableState state) const {
        const T* all[] = {&normal, &highlighted, &pressed, &selected, &disabled, &isOn};
        return *all[static_cast<int>(state)];
    }
};

// Shows the state of the control on the same object. A control may have several of them.
class SelectableFeedback : public Component {
public:
    // A state that is not shown gives way to the next one that applies.
    bool onHighlighted = true, onPress = true, onSelected = true, onDisabled = true, onIsOn = true;
    float fadeDuration = 0.1f;
    FIELDS(onHighlighted, onPress, onSelected, onDisabled, onIsOn, fadeDuration)

    // Those that work, in the order in which they have come.
    static const std::vector<SelectableFeedback*>& All();

    StyledSelectableState SelectableState() const;
    // Whether it shows its control as what comes next: Return presses that one.
    virtual bool IsNextStep() const { return false; }

protected:
    void OnEnable() override;
    void OnDisable() override;

    virtual void OnStateTransition(StyledSelectableState /*newState*/) {}
    virtual void ResetState() {}  // at once, as if nothing were going on

    // Tells `show` how far it is, from 0 to 1. Another fade takes its place. On real time.
    void Fade(std::function<void(float)> show);

private:
    IStyledSelectable* control = nullptr;
    StyledSelectableState currentState = StyledSelectableState::Normal;
    RoutineHandle fading;

    Routine Fading(std::function<void(float)> show);
};

}  // namespace keepfront
