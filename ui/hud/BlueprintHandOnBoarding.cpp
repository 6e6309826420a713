#include "engine/scene/World.h"
#include "engine/ui/EventSystem.h"
#include "game/Services.h"
#include "game/flow/Views.h"
#include "game/flow/run/RoundPhases.h"
#include "game/meta/ProgressDataService.h"

namespace keepfront {

// Tells once what cards are, when the player first comes to his hand and has read what comes before.
class BlueprintHandOnBoarding : public UiBehaviour, public IPointerEnterHandler {
public:
    void OnPointerEnter(PointerEventData&) override {
        ProgressDataService& saves = Services::ProgressDataService();
        if (saves.ProgressSaveData().OnBoardingProgress != HintStep) return;
        Views::Open(ViewId::OnBoardingView, OnBoardingViewData{.type = OnBoardingMessagetype::Blueprint});
        saves.ProgressSaveData().OnBoardingProgress++;
        saves.Save();
        Destroy(this);
    }

protected:
    void OnStart() override {
        if (Services::ProgressDataService().ProgressSaveData().OnBoardingProgress > HintStep) Destroy(this);
    }

private:
    static constexpr int32_t HintStep = 3;
};
COMPONENT(BlueprintHandOnBoarding)

}  // namespace keepfront
