/*
 * Shows the title with cheats switched off, waits frame by frame for the window's answer, and
 * switches them on again. IsNewGame begins as true and an answer of No clears it, so it is settled
 * once ExecuteCode has ended.
 */
#include "game/flow/title/TitleScreenContext.h"

#include "framework/messaging/MessageRelay.h"
#include "game/data/signals/CheatsMessages.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/data/signals/RunningGame.h"
#include "game/flow/Views.h"
#include "ui/toolkit/views/BasicWindow.h"

namespace keepfront {

static void EnableCheats(bool enable) {
    Signal<CheatsEvent::EnableContext>::Send(
        CheatsMessage::EnableContext{"CurrentGameCheatCategory", enable});
}

Routine TitleScreenContext::ExecuteCode() {
    EnableCheats(false);
    Views::Open(ViewId::TitleView, BasicWindowDataIn{IfStillHere([this](const BasicWindowDataOut& answer) {
                    if (answer.CloseType == BasicWindowCloseType::No) IsNewGame = false;
                    isTitleOver = true;
                })});
    // TypedDataIn can be null and is tested before its CompleteType is read. The rating is raised
    // after a won run.
    if (RunningGame::Get().isRatingPending() && TypedDataIn &&
        TypedDataIn->CompleteType == MainLoopContextCompleteType::Win)
        GameplayUnlockMessages::RatingIsDue();
    while (!isTitleOver) co_await NextFrame{};
    EnableCheats(true);
}

}  // namespace keepfront
