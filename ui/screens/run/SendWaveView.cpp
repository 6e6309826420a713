#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "framework/audio/AudioManager.h"
#include "framework/messaging/MessageRelay.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/flow/run/RoundPhases.h"
#include "ui/toolkit/controls/KeyReach.h"
#include "ui/toolkit/controls/StyledControls.h"
#include "ui/toolkit/views/BasicView.h"

namespace keepfront {

// The button that ends the preparation. Space presses it, too, as long as it can be pressed.
class SendWaveView : public BasicView, public IViewDataReceiver<SendWaveViewData>, public IMessageObserver {
public:
    Ref<StyledButton> button;
    FIELDS_OF(BasicView, button)

    void SetViewData(const ViewData<SendWaveViewData>& viewData) override { data = viewData; }

    void HandleMessage(const Message& message, const std::vector<Boxed>& arguments) override {
        auto event = message.As<GameplayMobileEvent>();
        if (!event) return;
        switch (*event) {
            case GameplayMobileEvent::CancelBuildingPlacement:
                return Show(true);
            case GameplayMobileEvent::StartBuildingPlacement:
                return Show(false);
            case GameplayMobileEvent::OnInteractingWithUpgrades:
            case GameplayMobileEvent::OnInteractingWithThreatReport:
                return Show(arguments.empty() || !arguments[0].Get<bool>());
            default:
                return;
        }
    }

protected:
    void OnWake() override {
        MessageRelay::Register<GameplayMobileEvent>(this);
        button->onClick.Add(this, [this] {
            if (secondsSeen > DoubleClick) OnButtonPressed();
        });
    }
    void OnDestroy() override { MessageRelay::UnregisterFromAll(this); }

    void OnUpdate() override {
        secondsSeen = button->IsWorking() ? secondsSeen + Time::RealDelta() : 0;
        if (Input::Pressed(Key::Space) && KeyReach::Has(*button)) OnButtonPressed();
    }

private:
    // It comes where the key was that places a tower, and isn't meant by the second half of a double click.
    static constexpr float DoubleClick = 0.3f;

    SendWaveViewData data;
    float secondsSeen = 0;

    void Show(bool isSeen) { button->GetObject().SetActive(isSeen); }

    void OnButtonPressed() {
        MessageRelay::Dispatch(GameplayMobileEvent::CancelBuildingPlacement);
        PlaySound(AudioID::WaveStartSirenSound1);
        if (data.OnSendWave) data.OnSendWave();
    }
};
COMPONENT(SendWaveView)

}  // namespace keepfront
