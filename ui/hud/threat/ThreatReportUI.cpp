/*
 * Writes the current wave on a button and decides, whenever the threats are evaluated, which
 * banner and marker appear. The message leads to OnThreatLevelEvaluated, from there to
 * DisplayNewThreats, and the end of the banner switches on the marker. One flag for each threat
 * level keeps a warning from being given twice; RunDisplay has the flags cleared, and the next
 * evaluation fills them anew. RunDisplay is also given the means to pause, stop and await the
 * banners.
 */
#include "ui/hud/threat/ThreatReportUI.h"

#include "game/Services.h"
#include "game/data/settings/RunData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/FtueManager.h"
#include "game/flow/RunParts.h"
#include "game/flow/ThreatLevel.h"
#include "game/flow/run/RunDisplay.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(ThreatReportUI)

static Routine WaitForEndOf(Ref<ThreatReportMessageUI> message) {
    while (message && message->IsVisible()) co_await FrameEnd{};
}

void ThreatReportUI::OnWake() {
    RunDisplay& run = RunDisplay::Instance();
    run.onRoundSet.Add(this, [this] { SetRoundManually(); });
    run.restartThreatLevelWarnings.Add(this, [this] { threatLevelWarningEmitted.clear(); });
    run.stopAnimations.Add(this, [this] { StopUIAnimations(); });
    for (Ref<ThreatReportMessageUI> message : {warningMessage, incomingMessage}) {
        // The reference is captured by value, since the loop variable is gone when the handler
        // runs.
        run.pauseAnimations.Add(message, [message] { message->PauseAnimation(); });
        run.continueAnimations.Add(message, [message] { message->ContinueAnimation(); });
    }
    // Each wait gets a reference of its own and lasts until the banner is no longer visible; if
    // none is showing it ends at once.
    run.waitForEndOfWarningMessage = [message = warningMessage] { return WaitForEndOf(message); };
    run.waitForEndOfIncomingMessage = [message = incomingMessage] { return WaitForEndOf(message); };
    button->onClick.Add(this, OpenThreatReport);
}

void ThreatReportUI::OnEnable() {
    MessageRelay::Register<GameplayEvent>(this);
    StopUIAnimations();
}

void ThreatReportUI::OnDisable() { MessageRelay::Unregister<GameplayEvent>(this); }

// Nothing of them is left for the next run.
void ThreatReportUI::StopUIAnimations() {
    // Banners go before markers: stopping a visible banner runs its callback, which switches a
    // marker on, and the second loop then clears that too.
    for (ThreatReportMessageUI* message : {warningMessage.Get(), incomingMessage.Get()})
        message->StopAnimation();
    for (ThreatReportMarker* marker : {warningMarker.Get(), incomingMarker.Get()}) marker->Disable();
}

void ThreatReportUI::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == GameplayEvent::OnThreatLevelEvaluated) OnThreatLevelEvaluated();
}

// Endless waves aren't counted down to anything.
void ThreatReportUI::SetRoundManually() {
    // The index starts at 0, so index 4 of 20 waves reads 5, with a smaller /20 after it.
    std::string wave = std::to_string(Round().roundIndex + 1);
    if (!Round().isEndlessMode)
        wave += fmt::format("<size=75%>/{}</size>", Round().RunData().regularWaveCount);
    buttonLabel->SetText(wave);
}

void ThreatReportUI::OnThreatLevelEvaluated() {
    SetRoundManually();
    const int32_t round = Round().roundIndex + 1, lastWave = Round().RunData().regularWaveCount;
    const bool isEndless = Round().isEndlessMode;
    const auto& levels = Services::EnemySwarmService().ThreatLevels();
    // Announced in an earlier round, and still to come.
    const bool isAwaited = !isEndless && std::ranges::any_of(levels, [&](const auto& level) {
        // With 20 waves, a warning in round 6 and arrival in 8, the threat is awaited in rounds 7
        // and 8, but not in 6, when its banner is due. One that arrives in wave 20 counts only if
        // it is the final wave, and only before that round.
        const int32_t warning = level->WarningRoundIndex(), arrival = level->data.Availability();
        const bool isLast = arrival == lastWave && level->data.IsFinalWave() && round < lastWave;
        return warning > 1 && warning < round && round <= arrival && (arrival < lastWave || isLast);
    });
    // Empty flags mean the first evaluation since they were cleared, so a run taken up midway gets
    // its marker back without a banner. This must stand before the loop that fills them.
    if (isAwaited && threatLevelWarningEmitted.empty()) warningMarker->SetActive(true);
    // Nobody is warned in the first round, and whoever comes back to a run has been warned before.
    for (size_t i = threatLevelWarningEmitted.size(); i < levels.size(); i++)
        threatLevelWarningEmitted.push_back(levels[i]->WarningRoundIndex() < std::max(round, 2));
    // The flags are filled by now. In round 1 a warning round of 1 is marked as given and one of 2
    // is not; when a run is taken up in round 7, a warning of 6 is marked and one of 7 still
    // comes.
    if (round == 1) return;
    for (size_t i = 0; i < levels.size(); i++) {
        const ThreatLevel& level = *levels[i];
        const int32_t arrival = level.data.Availability();
        const bool isFinal = level.data.IsFinalWave();
        // The index equals the previous round, so this is the round after the arrival: foes of
        // round 8 lose their markers in round 9, unless another threat is awaited.
        if (arrival == Round().roundIndex) {
            if (!isAwaited) HideMarkers();
        } else if (arrival == round && isFinal) {
            // Only the final wave has a banner on arrival; other threats have theirs at the
            // warning.
            DisplayNewThreats(level, false);
        } else if (arrival > round && round >= level.WarningRoundIndex() && !threatLevelWarningEmitted[i] &&
                   (isEndless || arrival < lastWave || (arrival == lastWave && isFinal))) {
            // Marked before anything is sent, so that a listener leading back here finds the
            // warning given.
            threatLevelWarningEmitted[i] = true;
            DisplayNewThreats(level, true);
            // Sent in endless runs as well, where DisplayNewThreats returns without a banner.
            MessageRelay::Dispatch(GameplayEvent::OnThreatLevelRevealed);
        }
    }
}

void ThreatReportUI::DisplayNewThreats(const ThreatLevel& level, bool isWarning) {
    if (Round().isEndlessMode) return;
    // The marker waits for the banner to end, and also comes when the banner is cut short, for
    // instance by a second threat in the same round.
    if (isWarning) return warningMessage->Show(level, [this] { warningMarker->SetActive(true); });
    incomingMessage->Show(level, [this] {
        warningMarker->SetActive(false);
        incomingMarker->SetActive(true);
    });
}

void ThreatReportUI::HideMarkers() {
    warningMarker->Hide();
    incomingMarker->Hide();
}

void ThreatReportUI::OpenThreatReport() {
    ViewManager& views = ViewManager::Instance();
    // The same press opens and closes, and each way reports a different event to the tutorial.
    if (views.IsViewActive(ViewId::ThreatReportView)) {
        views.RemoveView(ViewId::ThreatReportView);
        FtueManager::DispatchFtueEvent(FtueEvent::OnThreatReportViewClosed);
    } else {
        views.AddView(ViewId::ThreatReportView);
        FtueManager::DispatchFtueEvent(FtueEvent::OnWaveIndicatorTapped);
    }
}

}  // namespace keepfront
