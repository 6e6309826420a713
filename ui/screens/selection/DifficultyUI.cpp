#include "ui/screens/selection/DifficultyUI.h"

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

void DifficultyUI::OnPointerClick(PointerEventData&) {
    MessageRelay::Dispatch(GameViewEvent::CancelTooltip);
    if (isLocked || !onlyDisplayWhenLocked) unlockedTooltipUI->Show();
}

void DifficultyUI::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == GameViewEvent::CancelTooltip) unlockedTooltipUI->Hide();
}

}  // namespace keepfront
