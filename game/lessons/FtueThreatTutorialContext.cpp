/*
 * Leads the player to open the threat report and press an indicator in it, and only then lets the
 * wave be sent. HandleFtueEvent records the press in isThreatTapped, which both tutorial routines
 * poll. Building and the send key stay locked until the report has been dealt with.
 */
#include "game/lessons/FtueThreatTutorialContext.h"

#include "game/Services.h"
#include "game/flow/Views.h"
#include "game/flow/run/RunDisplay.h"
#include "ui/parts/cards/CharacterUI.h"
#include "ui/toolkit/lessons/PointOfInterestService.h"

namespace keepfront {

static constexpr const char *WaveIndicatorPoint = "Ftue_WaveIndicator",
                            *CloseReportPoint = "Ftue_ThreatReport_Close";

static bool IsReportOpen() { return Views::IsOpen(ViewId::ThreatReportView); }

Routine FtueThreatTutorialContext::ExecuteCode() {
    Report("FTUE_Wave03_Start");
    FtueManager::SetHQCenterOnFtue(false);
    FtueManager::CurrencyVisualState(false, false);
    Apply("FtueForceThreat");
    Apply("FtueReinforcementForWave3");
    // Must be done before GetReady, which waits for the wave to begin, since the send key is
    // blocked until this returns.
    co_await ThreatReportTutorial();
    Revert("FtueForceThreat");
    co_await GetReady();
    co_await TakeACrate();
}

void FtueThreatTutorialContext::FtueStop() {
    Report("FTUE_Wave03_End");
    BaseFtueContext::FtueStop();
}

void FtueThreatTutorialContext::HandleFtueEvent(FtueEvent event, const std::vector<Boxed>& data) {
    if (event == FtueEvent::OnThreatTapped) {
        isThreatTapped = true;
        if (IsReportOpen()) CloseBubble();  // who reads already needs no word about it
    }
    BaseFtueContext::HandleFtueEvent(event, data);
}

Routine FtueThreatTutorialContext::ThreatReportTutorial() {
    Apply("FtueBlockAllBuilding");
    ShowHand(false);
    Block(WaveIndicatorPoint);
    Block(SendWavePoint);
    while (!Views::IsOpen(ViewId::SendWaveView)) co_await FrameEnd{};
    co_await RunDisplay::Instance().waitForEndOfWarningMessage();
    Report("FTUE_Wave03_Step01_ThreatReport");
    co_await Seconds(0.2f);

    // A report that closes without a press leaves the flag false, so the player is led to the
    // indicator again.
    while (!isThreatTapped) {
        Allow(WaveIndicatorPoint);
        PointAt(WaveIndicatorPoint);
        if (!IsReportOpen()) co_await ShowBubble("FtueWave4ThreatOpenBubble");
        while (!IsReportOpen()) co_await FrameEnd{};
        CloseBubble();
        StopPointing();
        Block(WaveIndicatorPoint);
        co_await ReadTheReport();
    }
    Revert("FtueBlockAllBuilding");
    // The last round of the loop left both of these blocked, and the player needs the close key to
    // get past the next wait.
    Allow(WaveIndicatorPoint);
    Allow(CloseReportPoint);
    PointAt(CloseReportPoint);
    while (IsReportOpen()) co_await FrameEnd{};
    StopPointing();
    ShowHand(true);
    Allow(SendWavePoint);
}

// Until the player has pressed one of those that the arrows show.
Routine FtueThreatTutorialContext::ReadTheReport() {
    Block(CloseReportPoint);
    co_await RealSeconds(0.5f);
    isThreatTapped = false;  // the report has shown one by itself
    co_await ShowBubble("FtueWave4ThreatIntroBubble");
    Report("FTUE_Wave03_Step02_ThreatDialogue01");
    // A press during the first bubble makes the second needless; the step after it is reported all
    // the same.
    if (!isThreatTapped) co_await ShowBubble("FtueWave4ThreatIntroBubble2");
    Report("FTUE_Wave03_Step03_ThreatDialogue02");
    for (PointOfInterest* one :
         Services::PointOfInterestService().GetPointsOfInterestByID("Ftue_ThreatIndicator")) {
        // Points without a CharacterUI are passed over. If F01, F07 and F09 are listed, the last
        // two get an arrow.
        const auto* foe = one->Get<CharacterUI>();
        if (foe && (foe->CharacterId() == "F07" || foe->CharacterId() == "F09")) one->ActivateArrow();
    }
    while (!isThreatTapped && IsReportOpen()) co_await FrameEnd{};
    StopPointing();
    CloseBubble();
    // The wait also ends when the report closes, and that is not a selection.
    if (isThreatTapped) Report("FTUE_Wave03_Step04_ThreatSelection");
}

}  // namespace keepfront
