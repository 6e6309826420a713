/*
 * Shows and hides the explanation of one difficulty. A click shows it at once, a resting mouse
 * after half a second, and both go through Explain.
 */
#include "ui/screens/selection/DifficultyUI.h"

#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "ui/toolkit/GameViewEvent.h"

namespace keepfront {

COMPONENT(DifficultyUI)

void DifficultyUI::Initialize(bool locked, const RunData& run, ZonePathType paths, Sprite* sprite) {
    MessageRelay::Register<GameViewEvent>(this);
    SetData(locked, run, paths);
    SetPathIllustration(sprite);
}

void DifficultyUI::SetData(bool locked, const RunData& run, ZonePathType paths) {
    isLocked = locked;
    if (lock) lock->SetActive(isLocked);
    unlockedTooltipUI->SetData(isLocked, run, paths);
}

void DifficultyUI::Explain() {
    // Goes out before Show, because HandleMessage hides this object's own tooltip on the same
    // message.
    MessageRelay::Dispatch(GameViewEvent::CancelTooltip);
    if (isLocked || !onlyDisplayWhenLocked) unlockedTooltipUI->Show();
}

void DifficultyUI::OnPointerClick(PointerEventData&) {
    resting.Stop();
    Explain();
}

void DifficultyUI::OnPointerEnter(PointerEventData& data) {
    if (data.pointerId >= 0 || !Input::Touches().empty()) return;
    // The object comes in as a parameter, not a capture: captures live in the lambda, which is
    // gone when the routine wakes.
    resting = Start([](DifficultyUI& self) -> Routine {
        co_await RealSeconds(0.5f);
        self.Explain();
    }(*this));
}

void DifficultyUI::OnPointerExit(PointerEventData& data) {
    resting.Stop();
    if (data.pointerId < 0) unlockedTooltipUI->Hide();
}

void DifficultyUI::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == GameViewEvent::CancelTooltip) unlockedTooltipUI->Hide();
}

}  // namespace keepfront
