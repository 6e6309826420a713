/*
 * Opens the window that asks about the saved run and waits, frame by frame, for its answer. The
 * close callback sets the flag that ends the wait, and the one that ContinueGame reports.
 */
#include "dormant/ui/LoadGameContext.h"

#include "game/Services.h"
#include "game/flow/Views.h"
#include "game/meta/ProgressDataService.h"
#include "ui/toolkit/views/BasicWindow.h"

namespace keepfront {

Routine LoadGameContext::ExecuteCode() {
    Views::Open(ViewId::ContinueSavedGameView,
                BasicWindowDataIn{
                    IfStillHere([this](const BasicWindowDataOut& answer) { OnContinueViewClose(answer); })});
    while (!isLoadingOver) co_await NextFrame{};
}

void LoadGameContext::OnContinueViewClose(const BasicWindowDataOut& answer) {
    if (answer.CloseType == BasicWindowCloseType::Yes) {
        Services::ProgressDataService().ProgressSaveData().DifficultyLevel = 1;
        willContinueGame = true;
    }
    // Set for every answer, or anything but Yes would leave ExecuteCode waiting.
    isLoadingOver = true;
}

}  // namespace keepfront
