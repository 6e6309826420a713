/*
 * Turns the flags that a control keeps about itself into one state and tells subclasses when that
 * state changes. While enabled, a feedback stands in a shared list and listens to its control's
 * OnStateUpdate. Subclasses answer in OnStateTransition and can run one fade at a time.
 */
#include "ui/toolkit/controls/SelectableFeedback.h"

#include "engine/core/ProcessState.h"
#include "engine/core/Time.h"
#include "engine/ui/Controls.h"

namespace keepfront {

COMPONENT(SelectableFeedback)

static ProcessState<std::vector<SelectableFeedback*>> all;
const std::vector<SelectableFeedback*>& SelectableFeedback::All() { return *all; }

StyledSelectableState SelectableFeedback::SelectableState() const {
    using enum StyledSelectableState;
    if (!control) return Normal;
    auto* toggle = dynamic_cast<Toggle*>(control);
    bool isPressed =
        (control->IsPointerInside && control->IsPointerDown) || (control->IsSelected && control->IsSubmitted);
    // The first match wins: a toggle that is on and held down gives IsOn, or Pressed if onIsOn is
    // off.
    if (onDisabled && control->IsDisabled) return Disabled;
    if (onIsOn && toggle && toggle->IsOn()) return IsOn;
    if (onPress && isPressed) return Pressed;
    if (onHighlighted && control->IsPointerInside) return Highlighted;
    if (onSelected && control->IsSelected) return Selected;
    return Normal;
}

void SelectableFeedback::OnEnable() {
    all->push_back(this);
    if (!control) control = Get<IStyledSelectable>();
    ResetState();
    if (control) {
        control->OnStateUpdate.Add(this, [this] {
            StyledSelectableState state = SelectableState();
            if (std::exchange(currentState, state) != state) OnStateTransition(state);
        });
    }
    currentState = SelectableState();
    // Told without comparing, so that a subclass shows the right state from the start, even if
    // that is Normal.
    OnStateTransition(currentState);
}

void SelectableFeedback::OnDisable() {
    std::erase(*all, this);
    fading.Stop();
    if (control) control->OnStateUpdate.RemoveAll(this);
}

void SelectableFeedback::Fade(std::function<void(float)> show) {
    fading.Stop();
    fading = Start(Fading(std::move(show)));
}

Routine SelectableFeedback::Fading(std::function<void(float)> show) {
    // With a fadeDuration of 0.1 and frames of 0.04 s it shows 0, 0.4, 0.8 and then 1. A duration
    // of 0 goes straight to 1 and never divides.
    for (float time = 0; time < fadeDuration; time += Time::RealDelta()) {
        show(time / fadeDuration);
        co_await FrameEnd();
    }
    show(1);
}

}  // namespace keepfront
