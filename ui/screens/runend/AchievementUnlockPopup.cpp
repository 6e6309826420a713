#include "ui/screens/runend/AchievementUnlockPopup.h"

#include "framework/audio/AudioManager.h"
#include "ui/toolkit/cards/ContentPictures.h"

namespace keepfront {

COMPONENT(AchievementUnlockPopup)

void AchievementUnlockPopup::SetViewData(const ViewData<AchievementViewData>& viewData) {
    const AchievementData& achievement = viewData.TypedData.Achievement->Data();
    nameLabel->SetKey(achievement.nameLocId.key);
    descriptionLabel->SetKey(achievement.descriptionLocId.key);
    for (Picture* picture : {icon.Get(), icon_heroPortrait.Get()})
        picture->SetSprite(ContentPictures::Of(achievement));
    icon->GetTransform().Parent()->object.SetActive(!achievement.IsOfHeroes());
    icon_heroPortrait->GetTransform().Parent()->object.SetActive(achievement.IsOfHeroes());
}

void AchievementUnlockPopup::Initialize(ViewActionComplete onInitializationComplete) {
    PlaySound(AudioID::UI_FeatureUnlock);
    BasicWindow::Initialize(std::move(onInitializationComplete));
}

}  // namespace keepfront
