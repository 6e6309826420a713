#include "engine/ui/Selectable.h"
#include "ui/toolkit/controls/KeyReach.h"
#include "ui/toolkit/controls/SelectableFeedback.h"

#include <ranges>

namespace keepfront {

// On the canvas: the next step, which Return presses, is the control that the lamp shines on. Where two of
// them meet, one is on its way out.
class ReturnKey final : public UiBehaviour {
protected:
    void OnLateUpdate() override {
        for (const SelectableFeedback* one : std::views::reverse(SelectableFeedback::All())) {
            const auto* control = one->IsNextStep() ? one->Get<Selectable>() : nullptr;
            if (control && KeyReach::Has(*control)) return EventSystem::SetNextStep(&control->GetObject());
        }
        EventSystem::SetNextStep(nullptr);
    }
};
COMPONENT(ReturnKey)

}  // namespace keepfront
