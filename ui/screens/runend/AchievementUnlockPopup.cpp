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

// At the end of a run it stands at the right, where no title reaches.
void AchievementUnlockPopup::OnUpdate() {
    bool isRunOver = ViewManager::Instance().IsViewActive(ViewId::GameOverView);
    Vector2 place(isRunOver ? 1 : 0.5f, 1);
    RectTransform& rect = GetRectTransform();
    if (rect.AnchorMin() == place) return;
    rect.SetAnchors(place, place);
    rect.SetPivot(place);
    rect.SetAnchoredPosition({isRunOver ? -85 : 0, rect.AnchoredPosition().y});
    rect.SetSizeDelta({isRunOver ? 890 : 1200, rect.SizeDelta().y});
}

}  // namespace keepfront
