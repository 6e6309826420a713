#include "engine/core/PlayersTime.h"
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
        sincePress += PlayersDelta();
        if (!Input::Pressed(Key::Return) && !Input::Pressed(Key::KeypadEnter)) return;
        Selectable* next = wasOneChosen ? nullptr : FindNextStep();
        bool isStray = sincePress < Quick && next != pressed;
        if (isStray) return;
        sincePress = 0;
        pressed = next;
        if (next) Execute<ISubmitHandler>(&next->GetObject(), [](auto& handler) { handler.OnSubmit(); });
    }
    // Whoever was chosen when the key went down has heard it, and may be gone by now.
    void OnLateUpdate() override { wasOneChosen = EventSystem::Selected(); }

private:
    // What the lamp has turned to in between isn't meant by the second half of a double press.
    static constexpr float Quick = 0.3f;

    bool wasOneChosen = false;
    float sincePress = Quick;
    Ref<Selectable> pressed;

    Selectable* FindNextStep() const {
        for (const SelectableFeedback* one : GetObject().GetAllInChildren<SelectableFeedback>(false)) {
            auto* control = one->Get<Selectable>();
            if (control && one->IsNextStep() && KeyReach::Has(*control)) return control;
        }
        return nullptr;
    }
};
COMPONENT(ReturnKey)

}  // namespace keepfront
