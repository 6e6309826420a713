#include "game/lessons/FtueWrapUpContext.h"

#include "game/flow/Views.h"

namespace keepfront {

void FtueWrapUpContext::HandleFtueEvent(FtueEvent event, const std::vector<Boxed>& data) {
    if (event == FtueEvent::OnGameOverViewDisplayed)
        gameOver = Signal<FtueEvent::OnGameOverViewDisplayed>::Read(data);
}

// The run's end waits for an answer from the screen that was closed here.
Routine FtueWrapUpContext::ExecuteCode() {
    Report("FTUE_Victory_Start");
    while (!gameOver) co_await FrameEnd{};
    Views::Close(ViewId::GameOverView);
    CenterCamera(Vector3(0), true);  // the lamp
    co_await ShowBubble("FtueWave5Closure");
    Report("FTUE_Victory_Step01_VictoryScreenDialogue");
    Report("FTUE_Victory_Step02_VictoryScreenQuit");
    Report("FTUE_Victory_End");
    gameOver->OnGameOverViewClose({WindowCloseType::Return});
}

}  // namespace keepfront
