/*
 * Ties two sources of news to the windows that show them, once the component starts. Unlocked
 * features open their popup straight from the service's event. An achievement is shown by a
 * routine that lasts as long as its popup.
 */
#include "game/Services.h"
#include "game/flow/Views.h"
#include "game/meta/SettingsDataService.h"
#include "game/meta/achievements/AchievementManager.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "ui/screens/runend/AchievementUnlockPopup.h"

namespace keepfront {

// Opens the windows that tell the player what he has earned.
class News : public Component {
protected:
    void OnStart() override {
        Services::UnlockablesService().OnDisplayFeatures.Add(this, [](auto& features) {
            Views::Open(ViewId::FeatureUnlockPopupView, FeatureUnlockViewDataIn{features});
        });
        AchievementManager::Instance()->showPopup = ShowAchievement;
    }

private:
    static Routine ShowAchievement(Achievement& achievement) {
        bool isWanted = Services::SettingsDataService().SettingsSaveData().ShowWaveEndAchievement;
        if (!isWanted || !Views::IsDrawn(ViewId::AchievementUnlockPopup)) co_return;
        ViewManager& views = ViewManager::Instance();
        // The popup gets a pointer, not a copy, so the achievement has to live until the wait
        // below is over.
        views.AddView(ViewId::AchievementUnlockPopup, AchievementViewData{&achievement});
        while (views.IsViewActive(ViewId::AchievementUnlockPopup)) co_await NextFrame{};
    }
};
COMPONENT(News)

}  // namespace keepfront
