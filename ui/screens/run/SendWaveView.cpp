#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "framework/audio/AudioManager.h"
#include "framework/messaging/MessageRelay.h"
#include "game/Services.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/run/RoundPhases.h"
#include "ui/parts/kit/PlateFeedback.h"
#include "ui/toolkit/controls/StyledControls.h"
#include "ui/toolkit/views/BasicView.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

// The button that ends the preparation. Of all keys only Space presses it, which places nothing: so he who
// believes that he still has something in hand sends no wave.
class SendWaveView : public BasicView, public IViewDataReceiver<SendWaveViewData>, public IMessageObserver {
public:
    Ref<StyledButton> button;
    FIELDS_OF(BasicView, button)

    void SetViewData(const ViewData<SendWaveViewData>& viewData) override { data = viewData; }

    // Whatever covers the lower edge hides it, until all of that is gone. It comes to where land and towers
    // are turned and put back. Who has pressed a key beside these may mean one of them with his next tap. And
    // a card that is dropped where nothing can stand goes back by itself, but he still goes to the cross: so
    // this key rests. A tap that has built it ends with the same messages.
    void HandleMessage(const Message& message, const std::vector<Boxed>& arguments) override {
        using enum GameplayMobileEvent;
        if (message == OnBuildingPlacementCameraLock) droppedIn = Time::Frame();
        if (message == CancelBuildingPlacement || message == OnBuildingPlacementCompleted) {
            const bool isInVain = message == CancelBuildingPlacement && droppedIn == Time::Frame(),
                       isByKey = Input::MouseReleased(0) && EventSystem::IsPointerOverUi();
            Rest(isInVain ? 1 : isByKey ? Slip : 0);
        }
        if (message == StartBuildingPlacement) isPlacing = true;
        if (message == CancelBuildingPlacement) isPlacing = false;
        if (message == OnInteractingWithUpgrades)
            isPanelOpen = Signal<OnInteractingWithUpgrades>::Read(arguments);
        if (message == OnInteractingWithThreatReport)
            isReportOpen = Signal<OnInteractingWithThreatReport>::Read(arguments);
        Refresh();
    }

protected:
    void OnWake() override {
        MessageRelay::Register<GameplayMobileEvent>(this);
        isPlacing = Services::GamePlayContextService().IsPlaceBuildingActive();
        isPanelOpen = ViewManager::Instance().IsViewActive(ViewId::BuildingView);
        isReportOpen = ViewManager::Instance().IsViewActive(ViewId::ThreatReportView);
        Refresh();
        button->onClick.Add(this, [this] { OnButtonPressed(); });
        Rest(Slip / 2);  // it comes a little after the press that has laid the land
    }
    void OnDestroy() override { MessageRelay::UnregisterFromAll(this); }

    void OnUpdate() override {
        button->Get<PlateFeedback>()->ShowRest();
        if (Input::Pressed(Key::Space) && EventSystem::IsNextStep(button->GetObject())) OnButtonPressed();
    }

private:
    static constexpr double Slip = 0.5;  // from one quick tap to the next

    SendWaveViewData data;
    bool isPlacing = false, isPanelOpen = false, isReportOpen = false;
    int64_t droppedIn = -1;  // the frame

    void Refresh() { button->GetObject().SetActive(!isPlacing && !isPanelOpen && !isReportOpen); }

    void Rest(double seconds) {
        button->restsUntil = Time::RealNow() + seconds;
        button->Get<PlateFeedback>()->ShowRest();
    }

    void OnButtonPressed() {
        MessageRelay::Dispatch(GameplayMobileEvent::CancelBuildingPlacement);
        PlaySound(AudioID::WaveStartSirenSound1);
        if (data.OnSendWave) data.OnSendWave();
    }
};
COMPONENT(SendWaveView)

}  // namespace keepfront
