#include "engine/input/Input.h"
#include "engine/ui/Handlers.h"
#include "engine/ui/Selectable.h"
#include "ui/toolkit/controls/KeyReach.h"
#include "ui/toolkit/controls/SelectableFeedback.h"

namespace keepfront {

// On the canvas: Return presses the control that the lamp shines on, unless the arrow keys have chosen one.
class ReturnKey final : public UiBehaviour {
protected:
    void OnUpdate() override {
        bool isPressed = Input::Pressed(Key::Return) || Input::Pressed(Key::KeypadEnter);
        if (isPressed && !wasOneChosen) PressNextStep();
    }
    // Whoever was chosen when the key went down has heard it, and may be gone by now.
    void OnLateUpdate() override { wasOneChosen = EventSystem::Selected(); }

private:
    bool wasOneChosen = false;

    void PressNextStep() const {
        for (const SelectableFeedback* one : GetObject().GetAllInChildren<SelectableFeedback>(false)) {
            const auto* control = one->Get<Selectable>();
            if (!control || !one->IsNextStep() || !KeyReach::Has(*control)) continue;
            return Execute<ISubmitHandler>(&one->GetObject(), [](auto& handler) { handler.OnSubmit(); });
        }
    }
};
COMPONENT(ReturnKey)

}  // namespace keepfront
