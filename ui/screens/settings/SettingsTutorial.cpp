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
        ViewManager& views = ViewManager::Instance();
        if (auto* title = views.GetView<TitleScreenView>(ViewId::TitleView)) {
            AnalyticsMessages::Send(AnalyticsEventType::Gameplay, AnalyticsEventNames::FTUE_REPLAY);
            title->OpenFTUE();
        }
        if (auto* settings = views.GetView<BasicWindow>(ViewId::SettingsView))
            settings->CloseWindow(BasicWindowCloseType::Close);
    }

private:
    void OnWake() override {
        tutorialButtonContainer->SetActive(ViewManager::Instance().IsViewActive(ViewId::TitleView));
    }
};
COMPONENT(SettingsTutorial)

}  // namespace keepfront
