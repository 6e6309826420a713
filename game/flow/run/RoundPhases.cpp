/*
 * Three phases of a run as coroutines. The first two open a view and wait frame by frame on a flag
 * that its callback clears; the third plays the wave.
 */
#include "game/flow/run/RoundPhases.h"

#include "game/flow/FtueManager.h"
#include "game/flow/RunParts.h"
#include "game/flow/Views.h"

namespace keepfront {

Routine OnBoardingPhaseContext::ExecuteCode() {
    Views::Open(ViewId::OnBoardingView,
                OnBoardingViewData{onBoardingMessagetype, IfStillHere([this] { phaseInProgress = false; })});
    while (phaseInProgress) co_await FrameEnd{};
}

Routine PreparationPhaseContext::ExecuteCode() {
    Views::Open(ViewId::SendWaveView, SendWaveViewData{IfStillHere([this] { phaseInProgress = false; })});
    FtueManager::DispatchFtueEvent(FtueEvent::OnSendWaveviewDisplayed);
    while (phaseInProgress && !Round().IsHQDead()) co_await FrameEnd{};
    // Closed here because the wait also ends when the headquarters falls, with no wave sent.
    Views::Close(ViewId::SendWaveView);
}

Routine EntityLoopContext::ExecuteCode() {
    co_await Round().StartNewWave();
    if (Round().IsHQDead()) co_await Seconds(1);  // one sees it fall
}

void EntityLoopContext::Stop() {
    EntityManager::Instance()->StopTheEntityUpdater();
    Round().EndWave();
}

}  // namespace keepfront
