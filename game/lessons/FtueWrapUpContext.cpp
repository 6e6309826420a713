#include "game/lessons/FtueWrapUpContext.h"

#include "game/Services.h"
#include "game/flow/Views.h"
#include "game/meta/ProgressDataService.h"

namespace keepfront {

void FtueWrapUpContext::HandleFtueEvent(FtueEvent event, const std::vector<Boxed>& data) {
    if (event == FtueEvent::OnGameOverViewDisplayed) gameOver = data.at(0).Get<GameOverViewDataIn>();
}

// The run's end waits for an answer from the screen that was closed here.
Routine FtueWrapUpContext::ExecuteCode() {
    Report("FTUE_Victory_Start");
    while (!gameOver) co_await FrameEnd{};
    Views::Close(ViewId::GameOverView);
    CenterCamera(Vector3(0), true);  // the lamp
    co_await ShowBubble("FtueWave5Closure");
    Report("FTUE_Victory_Step01_VictoryScreenDialogue");
    Report("FTUE_Victory_End");
    ProgressDataService& saves = Services::ProgressDataService();
    saves.ProgressSaveData().FTUEProgress = FtueProgressType::Completed;
    saves.Save();
    gameOver->OnGameOverViewClose({WindowCloseType::Return});
}

}  // namespace keepfront
