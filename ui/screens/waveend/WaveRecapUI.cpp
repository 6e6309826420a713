/*
 * Shows the numbers of a wave and, one section at a time, the lists behind them.
 * InitializeWaveRecap fills in the texts from the statistics and the score service; after that,
 * showing, hiding and opening a section switch between two canvases, of which at most one is
 * active. The total stands at the score before this wave until TriggerTotalScoreAnimation counts
 * it up.
 */
#include "ui/screens/waveend/WaveRecapUI.h"

#include "engine/core/Colors.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "framework/audio/AudioManager.h"
#include "game/Services.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/WaveScoreService.h"
#include "game/meta/ProgressDataService.h"
#include "ui/toolkit/Formatted.h"

namespace keepfront {

COMPONENT(WaveRecapUI)

void WaveRecapUI::InitializeWaveRecap(const WaveEndSummaryViewData& data) {
    // The statistics count while they make their cards, so the totals below can be read only after
    // this.
    statistics->Initialize(data);
    ShowScore();
    doctrinesTotalText->SetText(std::to_string(statistics->doctrinesOwned));
    buildingsTotalText->SetText(std::to_string(statistics->buildingsOwned));
    neutralsTotalText->SetText(std::to_string(statistics->NeutralsOwned()));
    breakthroughsTotalText->SetText(std::to_string(statistics->foesArrived));
    // A section without entries cannot be opened; only the button of the buildings is left as it
    // is.
    doctrinesButton->SetInteractable(statistics->doctrinesOwned > 0);
    neutralsButton->SetInteractable(statistics->NeutralsOwned() > 0);
    breakthroughsButton->SetInteractable(statistics->foesArrived > 0);
    float odds = Services::ProgressDataService().ProgressSaveData().CurrentNeutralOdds;
    // Rounded to a whole number and not scaled: 12.6 reads as 13.
    discoveryLabel->SetKey("UI.DiscoveryOdds", {fmt::format("{:.0f}", odds)});
    activeNeutralLabel->SetKey("UI.FoundActive", {std::to_string(statistics->activeNeutralOwned)});
    inactiveNeutralLabel->SetKey("UI.FoundInactive", {std::to_string(statistics->inactiveNeutralOwned)});
    CloseDetails();
}

void WaveRecapUI::ShowScore() {
    WaveScoreService& score = Services::WaveScoreService();
    // The calculation is requested before any of the score's fields is read, so this line has to
    // stay first.
    score.RequestScoreCalculation();
    waveScoreTooltip->SetData({.FoesEliminatedPoints = score.FoesKilledScore,
                               .DamageDonePoints = score.TotalDamageDone,
                               .HQResiliencePoints = score.HQDamageReceivedValue,
                               .CurrentWave = WaveScoreService::Wave(),
                               .WaveFactorValue = score.WaveFactorValue,
                               .WaveScore = score.CurrentWaveScore});
    totalScoreText->SetText(FormattedNumber(score.PreviousTotalScore()));
    // With the headquarters dead the score is muted and gets no plus. Otherwise a negative one
    // takes the colour of a loss, and one of zero or more gets the plus.
    const bool isAdded = !Services::GameRoundService().IsHQDead(), isLoss = score.CurrentWaveScore < 0;
    currentWaveScoreText->SetText((isAdded && !isLoss ? "+" : "") + FormattedNumber(score.CurrentWaveScore));
    currentWaveScoreText->SetColor(*NamedColor(!isAdded ? "mute" : isLoss ? "loss" : "bone"));
}

void WaveRecapUI::ShowWaveRecap() {
    waveRecapCanvas->SetActive(true);
    waveRecapDetailsCanvas->SetActive(false);
}

void WaveRecapUI::HideWaveRecap() {
    DeselectAllToggles();
    waveRecapCanvas->SetActive(false);
    waveRecapDetailsCanvas->SetActive(false);
}

void WaveRecapUI::TriggerTotalScoreAnimation() { Start(CountUp()); }

Routine WaveRecapUI::CountUp() {
    constexpr float Length = 1.5f;
    const WaveScoreService& score = Services::WaveScoreService();
    float from = score.PreviousTotalScore(), gained = score.CurrentWaveScore;
    PlaySound(AudioID::UIPointsWin);
    for (float timer = 0; timer < Length; timer += Time::Delta()) {
        // From 1000 with 300 gained, half of the time shows 1150.
        totalScoreText->SetText(FormattedNumber(from + gained * timer / Length));
        co_await FrameEnd{};
    }
    // The last frame of the loop falls short of the full length, so the exact sum is set here.
    totalScoreText->SetText(FormattedNumber(from + gained));
}

// -- the lists behind the numbers --------------------------------------------------------------

void WaveRecapUI::ShowLists(DetailSection section) {
    // None matches none of these lines, which closes all four lists.
    doctrinesCanvas->SetActive(section == DetailSection::Doctrines);
    buildingsCanvas->SetActive(section == DetailSection::Buildings);
    neutralsCanvas->SetActive(section == DetailSection::Neutrals);
    breakthroughsCanvas->SetActive(section == DetailSection::Breakthroughs);
}

// Takes the number of a DetailSection, 0 to 4. Section 3 finds its title at place 3 but its info
// at place 2, since the infos have no entry for None; at() throws if a place is missing.
void WaveRecapUI::ShowSection(int32_t value) {
    auto section = static_cast<DetailSection>(value);
    ShowLists(section);
    // None closes the lists but leaves the two canvases as they are; CloseDetails brings the
    // numbers back itself.
    if (section == DetailSection::None) return;
    waveRecapCanvas->SetActive(false);
    waveRecapDetailsCanvas->SetActive(true);
    constexpr std::array Titles{"", "UI.Doctrines", "UI.Buildings", "UI.Found", "UI.GotThrough"};
    detailsTitleLabel->SetKey(Titles.at(value));
    detailsInfoLabel->SetKey(infos.at(value - 1).key);
    discoveryLabel->GetObject().SetActive(section == DetailSection::Neutrals);
}

void WaveRecapUI::CloseDetails() {
    DeselectAllToggles();
    ShowLists(DetailSection::None);
    ShowWaveRecap();
}

bool WaveRecapUI::Back() {
    // Asked before the closing, which switches this canvas off.
    bool isListOpen = waveRecapDetailsCanvas->IsActive();
    if (isListOpen) CloseDetails();
    return isListOpen;
}

// A mouse takes it along; a finger has only been lifted. As the recap closes, it may have gone before.
void WaveRecapUI::LeaveTooltip() {
    if (waveScoreTooltip && Input::Touches().empty()) waveScoreTooltip->Hide();
}

void WaveRecapUI::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == GameViewEvent::CancelTooltip) waveScoreTooltip->Hide();
}

}  // namespace keepfront
