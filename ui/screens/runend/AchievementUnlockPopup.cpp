#include "ui/screens/runend/AchievementUnlockPopup.h"

#include "engine/ui/RectTransform.h"
#include "framework/audio/AudioManager.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(AchievementUnlockPopup)

void AchievementUnlockPopup::Initialize(ViewActionComplete onInitializationComplete) {
    PlaySound(AudioID::UI_FeatureUnlock);
    BasicWindow::Initialize(std::move(onInitializationComplete));
    Start(CloseWhenRead());
}

Routine AchievementUnlockPopup::CloseWhenRead() {
    co_await RealSeconds(8);
    CloseView();
}

// At the end of a run it stands at the right, beside the title.
void AchievementUnlockPopup::OnUpdate() {
    constexpr Vector2 Right(0.967f, 1), Middle(0.5f, 1);
    bool isRunOver = ViewManager::Instance().IsViewActive(ViewId::GameOverView);
    Vector2 place = isRunOver ? Right : Middle;
    RectTransform& rect = GetRectTransform();
    if (rect.AnchorMin() == place) return;
    rect.SetAnchors(place, place);
    rect.SetPivot({isRunOver, 1});
}

}  // namespace keepfront
