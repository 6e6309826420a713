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

    // Whatever covers the lower edge hides it, until all of that is gone. A card that is dropped where
    // nothing can stand goes back by itself, but the player still goes to the key that would put it back,
    // which lay here: so this one rests, until he takes a card again. A tap that has built it ends with the
    // same messages.
    void HandleMessage(const Message& message, const std::vector<Boxed>& arguments) override {
        using enum GameplayMobileEvent;
        if (message == OnBuildingPlacementCameraLock) droppedIn = Time::Frame();
        if (message == CancelBuildingPlacement && droppedIn == Time::Frame())
            button->restsUntil = Time::RealNow() + button->patience;
        if (message == StartBuildingPlacement || message == OnBuildingPlacementCompleted)
            button->restsUntil = 0;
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
        ShowRest();
    }
    void OnDestroy() override { MessageRelay::UnregisterFromAll(this); }

    void OnUpdate() override {
        ShowRest();
        if (Input::Pressed(Key::Space) && EventSystem::IsNextStep(button->GetObject())) OnButtonPressed();
    }

private:
    SendWaveViewData data;
    bool isPlacing = false, isPanelOpen = false, isReportOpen = false;
    int64_t droppedIn = -1;  // the frame

    void Refresh() { button->GetObject().SetActive(!isPlacing && !isPanelOpen && !isReportOpen); }

    // It comes where the keys were that turn land, and that put a tower back: see its patience.
    void ShowRest() { button->Get<PlateFeedback>()->SetResting(!EventSystem::IsReady(button->GetObject())); }

    void OnButtonPressed() {
        MessageRelay::Dispatch(GameplayMobileEvent::CancelBuildingPlacement);
        PlaySound(AudioID::WaveStartSirenSound1);
        if (data.OnSendWave) data.OnSendWave();
    }
};
COMPONENT(SendWaveView)

}  // namespace keepfront
