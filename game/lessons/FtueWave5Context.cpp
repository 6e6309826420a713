/*
 * Introduces the fifth wave, lets the player prepare for it and ends when it is over.
 * HandleFtueEventTask shows the opening bubble and sets isIntroduced, which ExecuteCode waits for.
 */
#include "game/lessons/FtueWave5Context.h"

#include "game/Services.h"
#include "game/data/player/SkillData.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/run/RunDisplay.h"

namespace keepfront {

Routine FtueWave5Context::ExecuteCode() {
    Report("FTUE_Wave05_Start");
    FtueManager::CurrencyVisualState(true, false);
    // Goes straight to the round instead of through Apply, so it is not among the skills the
    // lesson keeps track of.
    Services::GameRoundService().AddPublicSkill(SkillData::ResourceLoad("FtueReduceNeutralBuildingsChance"));
    Apply("FtueDebuffEnemies");
    while (!isIntroduced) co_await FrameEnd{};
    co_await GetReady();
    while (Services::GameRoundService().isWaveInProgress) co_await FrameEnd{};
}

void FtueWave5Context::FtueStop() {
    Report("FTUE_Wave05_End");
    BaseFtueContext::FtueStop();
}

void FtueWave5Context::HandleFtueEvent(FtueEvent event, const std::vector<Boxed>& data) {
    BaseFtueContext::HandleFtueEvent(event, data);
    if (event == FtueEvent::OnZonePlace) Report("FTUE_Wave05_Step02_BrytaZoneConfirm");
}

Routine FtueWave5Context::HandleFtueEventTask(FtueEvent event, const std::vector<Boxed>& data) {
    if (event != FtueEvent::RoundBeginTask)
        co_return co_await BaseFtueContext::HandleFtueEventTask(event, data);
    // Lets the announcement of the round finish, so that the bubble doesn't compete with it.
    co_await RunDisplay::Instance().waitForEndOfIncomingMessage();
    co_await ShowBubble("FtueWave5Introduction_NoBryta");
    Report("FTUE_Wave05_Step01_BrytaZoneDialogue");
    isIntroduced = true;
    // Leaves ExecuteCode a frame to notice the flag.
    co_await FrameEnd{};
}

}  // namespace keepfront
