/*
 * Decides when to ask for a rating and keeps the answers in the save component. A finished run
 * sets or clears the pending flag, which RunningGame can query; a matching victory message clears
 * it and opens the view. Initialize has to run first, since the accessors use saveComponent
 * without a test.
 */
#include "device/rating/RateThisAppService.h"

#include "device/rating/RateThisAppSaveComponent.h"
#include "framework/save/SaveSystem.h"
#include "game/Services.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/data/signals/RunReports.h"
#include "game/data/signals/RunningGame.h"
#include "game/flow/Views.h"
#include "game/meta/unlockables/UnlockablesService.h"

namespace keepfront {

Routine RateThisAppService::Initialize(const Dependencies& dependencies) {
    // The first dependency must be a RateAppHandler: at() throws on an empty list, and the cast
    // gives null for another type.
    handler = std::dynamic_pointer_cast<RateAppHandler>(dependencies.at(0));
    handler->owner = this;
    saveComponent = SaveSystem::GetComponent<RateThisAppSaveComponent>();
    MessageRelay::Register<GameplayUnlockEvent>(this);
    // A lost run also clears a request left over from an earlier win.
    runs = RunReports::Instance().onRunLeft.Add([this](bool isWon) { SetPopupIsPending(isWon); });
    RunningGame::Get().isRatingPending = [this] { return PopupIsPending(); };
    return {};
}

void RateThisAppService::Dispose() {
    MessageRelay::Unregister<GameplayUnlockEvent>(this);
    RunReports::Instance().onRunLeft.Remove(runs);
}

void RateThisAppService::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    if (message != GameplayUnlockEvent::OnExpeditionWin ||
        !GameplayUnlockMessages::Read<GameplayUnlockCondition::VictoryCount>(data))
        return;
    // Even counts go on: 2 and 4 open the view, 3 doesn't.
    if (Services::UnlockablesService().VictoryCount() % 2 != 0) return;
    SetPopupIsPending(false);
    Views::Open(ViewId::RateThisAppView);
}

bool RateThisAppService::HasRatedApp() const { return saveComponent->SaveData().hasRatedApp; }
void RateThisAppService::SetHasRatedApp(bool value) {
    saveComponent->SaveData().hasRatedApp = value;
    saveComponent->SetDirty();
}

bool RateThisAppService::PopupIsPending() const { return saveComponent->SaveData().popupIsPending; }
void RateThisAppService::SetPopupIsPending(bool value) { saveComponent->SaveData().popupIsPending = value; }

int32_t RateThisAppService::PopupShownTimes() const { return saveComponent->SaveData().popupShownTimes; }
int32_t RateThisAppService::PopupShown() {
    SetPopupIsPending(false);
    // Returns the count with this time included: 0 stored gives 1.
    return ++saveComponent->SaveData().popupShownTimes;
}

}  // namespace keepfront
