/*
 * Offers to replay the tutorial from the settings. On waking it shows its button only if the title
 * view is active; a press reports the replay and hands over to the title, which starts it.
 */
#include "framework/messaging/MessageRelay.h"
#include "game/data/signals/AnalyticsEventType.h"
#include "ui/screens/title/TitleScreenView.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

// The way back to the first lessons, from the title only.
class SettingsTutorial : public UiBehaviour {
public:
    Ref<SceneObject> tutorialButtonContainer;
    FIELDS(tutorialButtonContainer)
    ACTIONS(OnTutorialPressed)

    void OnTutorialPressed() {
        auto* title = ViewManager::Instance().GetView<TitleScreenView>(ViewId::TitleView);
        // Without a title view nothing is reported and nothing starts.
        if (!title) return;
        AnalyticsMessages::Send(AnalyticsEventType::Gameplay, AnalyticsEventNames::FTUE_REPLAY);
        title->OpenFTUE();
    }

private:
    void OnWake() override {
        tutorialButtonContainer->SetActive(ViewManager::Instance().IsViewActive(ViewId::TitleView));
    }
};
COMPONENT(SettingsTutorial)

}  // namespace keepfront
