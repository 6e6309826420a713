/*
 * Shows the cards of a pack and has RewardPresenter give what is on the one taken. It asks for an
 * input freeze, waits until the WaveEndView is closed and nothing holds the game, and then waits
 * for selectedCard or the loss of the HQ. Both ways lead through the same closing steps, so the
 * freeze is lifted in either case.
 */
#include "game/flow/rewards/SpecialRewardContext.h"

#include "game/Services.h"
#include "game/data/signals/CameraControl.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/Views.h"
#include "game/rewards/RewardPresenter.h"

namespace keepfront {

Routine SpecialRewardContext::ExecuteCode() {
    const GameRoundService& round = Services::GameRoundService();
    CameraControl::Instance().onRequestInputFreeze(true);
    co_await FrameEnd{};
    while (Views::IsOpen(ViewId::WaveEndView) || Services::GamePlayContextService().IsHeld())
        co_await FrameEnd{};

    Views::Open(ViewId::SpecialRewardView,
                SpecialRewardViewData{
                    .RewardData = TypedDataIn->RewardData,
                    .WaveId = round.roundIndex,
                    .OnCardSelected = IfStillHere([this](const BundleCard& card) { OnCardGiven(card); })});
    while (!selectedCard && !round.IsHQDead()) co_await NextFrame{};

    co_await Seconds(0.25f);
    Views::Close(ViewId::SpecialRewardView);
    CameraControl::Instance().onRequestInputFreeze(false);
    // Asked again, since the HQ may have fallen in the quarter of a second after the choice.
    if (selectedCard && !round.IsHQDead())
        co_await RewardPresenter::ShowBlueprintAndDoctrineReward(*selectedCard, 1);
}

}  // namespace keepfront
