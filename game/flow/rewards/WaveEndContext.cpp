/*
 * Shows the summary of a wave with its reward cards, and has RewardPresenter give what is on the
 * card taken. Input is frozen while the view is open; the wait ends with a card or with the loss
 * of the HQ, and both close the view and lift the freeze.
 */
#include "game/flow/rewards/WaveEndContext.h"

#include "game/Services.h"
#include "game/board/pointer/MouseCursorManager.h"
#include "game/data/signals/CameraControl.h"
#include "game/entities/EntityManager.h"
#include "game/flow/Breakthroughs.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/Views.h"
#include "game/rewards/BundleDataRoot.h"
#include "game/rewards/RewardPresenter.h"
#include "game/rewards/SkillService.h"

namespace keepfront {

Routine WaveEndContext::ExecuteCode() {
    const GameRoundService& round = Services::GameRoundService();
    CameraControl::Instance().onRequestInputFreeze(true);

    // Gathered before the view opens and then moved into its data, so summary must not be used
    // after that.
    WaveEndSummaryViewData summary{
        .WaveId = round.roundIndex,
        .Doctrines = Services::SkillService().OwnedDoctrines(),
        .Buildings = BuildingFigures::OfAll(),
        .Breakthroughs = Breakthroughs::OfWave(),
        .OnWaveEndConfirmed = [] { FtueManager::DispatchFtueEvent(FtueEvent::OnReinforcementShownTask); }};
    Views::Open(ViewId::WaveEndView,
                WaveEndViewData{
                    .WaveId = round.roundIndex,
                    .WaveEndSummaryData = std::move(summary),
                    .OnCardSelected = IfStillHere([this](const BundleCard& card) { OnCardGiven(card); })});
    MouseCursorManager::Instance()->SetCursor(CursorType::Arrow, true);
    while (!selectedCard && !round.IsHQDead()) co_await NextFrame{};

    Views::Close(ViewId::WaveEndView);
    CameraControl::Instance().onRequestInputFreeze(false);
    co_await FrameEnd{};
    // Empty when the HQ fell before a choice. A card that was taken is still given.
    if (!selectedCard) co_return;
    int32_t copies = ReinforcementData::Instance().NbBlueprintRewardPerItemPerItem();
    co_await RewardPresenter::ShowBlueprintAndDoctrineReward(*selectedCard, copies);
    co_await FrameEnd{};
}

void WaveEndContext::OnCardGiven(const BundleCard& card) {
    selectedCard = card;
    // Sent at once, while the view is still open; ExecuteCode closes it when it next wakes.
    FtueManager::DispatchFtueEvent(FtueEvent::OnReinforcementConfirmed);
}

}  // namespace keepfront
