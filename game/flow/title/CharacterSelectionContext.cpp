/*
 * Opens the selection window and waits until its answer says whether the player goes back or on to
 * a run.
 */
#include "game/flow/title/CharacterSelectionContext.h"

#include "game/flow/Views.h"
#include "game/flow/run/RunDisplay.h"
#include "ui/toolkit/views/BasicWindow.h"

namespace keepfront {

Routine CharacterSelectionContext::ExecuteCode() {
    isCustomizeOver = false;
    Views::Open(ViewId::CharacterSelectionView,
                BasicWindowDataIn{IfStillHere([this](const BasicWindowDataOut& answer) {
                    backToTitleScreen = answer.CloseType == BasicWindowCloseType::No;
                    isCustomizeOver = true;
                })});
    while (!isCustomizeOver) co_await NextFrame{};
    // On the way to a run this context ends when the curtain has fallen; going back needs none.
    if (!backToTitleScreen) co_await RunDisplay::Instance().showLoadingView();
}

}  // namespace keepfront
