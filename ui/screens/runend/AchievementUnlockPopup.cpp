#include "ui/screens/runend/AchievementUnlockPopup.h"

#include "framework/audio/AudioManager.h"

namespace keepfront {

COMPONENT(AchievementUnlockPopup)

void AchievementUnlockPopup::Initialize(ViewActionComplete onInitializationComplete) {
    PlaySound(AudioID::UI_FeatureUnlock);
    BasicWindow::Initialize(std::move(onInitializationComplete));
}

}  // namespace keepfront
