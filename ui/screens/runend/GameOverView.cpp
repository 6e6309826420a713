/*
 * Shows how a run ended: the outcome, its waves, the hero, the resources and the ways onward, all
 * read from data that must be there before Initialize. Initialize fills every part at once, but
 * blocks the pointer and keeps the keys invisible; the coroutine DisplayUnlocks then brings the
 * news of unlocks, lifts the blocker and fades the keys in. Continue, retry, return and quit all
 * go through CloseWindow, which reports the choice to the callback in data and removes the view.
 */
#include "ui/screens/runend/GameOverView.h"

#include "engine/core/Colors.h"
#include "framework/audio/AudioManager.h"
#include "framework/util/FormatNumber.h"
#include "game/Services.h"
#include "game/board/pointer/MouseCursorManager.h"
#include "game/data/player/FactionData.h"
#include "game/data/player/HeroData.h"
#include "game/data/settings/RunData.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/Views.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "presentation/sound/MusicPlayer.h"
#include "ui/hud/threat/ThreatReportUI.h"
#include "ui/parts/kit/Lifebar.h"
#include "ui/toolkit/ContentPictures.h"
#include "ui/toolkit/effects/HueSaturationBrightnessAsUV2.h"
#include "ui/toolkit/views/ViewManager.h"

#include <algorithm>
#include <cmath>

namespace keepfront {

COMPONENT(GameOverView)

static std::string Whole(float value) {
    // Rounded down, so the player isn't shown more than he has: 12.9 is passed on as 12.
    return FormatNumber::FormatIntByK(static_cast<int32_t>(std::floor(value)), 100000);
}

static std::string Production(float value) { return "[+" + Whole(value) + "]"; }

void GameOverView::Initialize(ViewActionComplete onInitializationComplete) {
    raycastBlocker->SetActive(true);
    // The keys are only transparent, not gone, so the blocker above has to keep presses off them
    // until DisplayUnlocks lifts it.
    keys->SetAlpha(0);
    MouseCursorManager::Instance()->SetCursor(CursorType::Arrow, true);
    ShowOutcome();
    ShowHero();
    ShowResources();
    ShowButtons();
    if (MusicPlayer* music = MusicPlayer::Instance()) music->StopGameplayMusic();
    Start(DisplayUnlocks());
    FtueManager::DispatchFtueEvent(FtueEvent::OnGameOverViewDisplayed,
                                   Signal<FtueEvent::OnGameOverViewDisplayed>::Pack(data));
    BasicView::Initialize(std::move(onInitializationComplete));
}

// Whoever falls in the endless waves has won before. How many of them he held off stands beside it.
void GameOverView::ShowOutcome() {
    const GameRoundService& round = Services::GameRoundService();
    // A dead headquarters means that one more wave was begun and lost: a RoundIndex of 23 then
    // gives wave 24, while a won run stays at its RoundIndex.
    int32_t wave = data.RoundIndex + (round.IsHQDead() ? 1 : 0), regular = data.RunData->regularWaveCount;
    std::string title = Texts::Find(round.isEndlessMode ? "UI.Endless"
                                    : data.Win          ? "UI.GameOver_Win_Title"
                                                        : "UI.GameOver_Lose_Title");
    // Counts from RoundIndex and not from wave, so the lost one is left out: with 20 regular waves
    // and a RoundIndex of 23 the title ends in +3.
    if (round.isEndlessMode) title += fmt::format(" +{}", data.RoundIndex - regular);
    titleLabel->SetText(title);
    bool isVictory = data.Win || round.isEndlessMode;
    victoryHeader->SetActive(isVictory);
    if (!isVictory) {
        auto* tone = still->Add<HueSaturationBrightnessAsUV2>();
        tone->SetSaturation(-0.8f);
        tone->SetBrightness(-0.3f);
    }
    // Goes by data.Win alone, unlike the header: an endless run with Win unset has the header of a
    // victory and the subtitle of a defeat.
    const char* subtitle = data.Win ? "UI.GameOver_Win_Subtitle" : "UI.GameOver_Lose_Subtitle";
    subtitleLabel->SetKey(subtitle, {std::to_string(wave)});
    ShowWaves(wave);
}

void GameOverView::ShowWaves(int32_t wave) {
    waveTimelineUIController->InitializeWaveMarks(wave, data.RunData->regularWaveCount);
    waveRecapUI->InitializeWaveRecap({.WaveId = wave,
                                      .Doctrines = data.Doctrines,
                                      .Buildings = data.Buildings,
                                      .Breakthroughs = data.Breakthroughs});
    if (data.Win) {
        waveRecapUI->TriggerTotalScoreAnimation();  // a lost wave isn't added
    } else {
        // Has to follow InitializeWaveMarks, which sets up the marks that this one changes.
        waveTimelineUIController->SetCurrentWaveMark(MarkState::FAIL);
    }
}

void GameOverView::ShowHero() {
    const HeroData& hero = HeroData::ResourceLoad(data.HeroType);
    const FactionData& faction = *FactionData::ResourceLoad(data.FactionType);
    heroPortrait->SetSprite(ContentPictures::FaceOf(hero));
    // The names are put together from the faction's palette: a palette "red" asks for
    // "red-portrait" and "red-faction". A name that isn't known gives a default colour instead of
    // an error.
    auto shade = [&](const char* what) { return NamedColor(faction.palette + what).value_or(Color()); };
    portraitGround->SetFaceColors(shade("-portrait"), shade("-faction"));
    heroLabel->SetKey(hero.heroNameLocString.key);
    factionIcon->SetSprite(ContentPictures::Of(faction));
    factionLabel->SetKey(faction.factionNameLocString.key);
    hqIcon->SetSprite(ContentPictures::Of(*faction.hqType));
    difficultyContainer->SetActive(data.FactionType != "FtueFaction");
    difficultyLabel->SetKey(data.RunData->titleLocString.key);
    // The stored value starts at 0, so the lowest difficulty still gets one stroke.
    int32_t level = data.RunData->difficultyValue + 1;
    difficultyStrokes->SetCount(level, level);
}

void GameOverView::ShowResources() {
    const ResourceData& resources = data.ResourceData;
    supplyLabel->SetText(Whole(resources.supply));
    supplyProductionLabel->SetText(Production(resources.supplyProduction));
    reconnaissanceLabel->SetText(Whole(resources.reconnaissance));
    reconnaissanceProductionLabel->SetText(Production(resources.reconnaissanceProduction));
    techLabel->SetText(Whole(resources.tech));

    const HQData& hq = data.HQData;
    hqHealthLabel->SetText(Lifebar::Text(hq.hp, hq.maxHp));
    // 150 of 600 gives 0.25. Health below zero counts as 0 and health above the maximum as 1, and
    // the test of maxHp keeps out a division by zero.
    float health = hq.maxHp > 0 ? std::clamp(hq.hp / hq.maxHp, 0.0f, 1.0f) : 0;
    // The gauge is filled by moving its right anchor, so it keeps its share of the parent's width
    // at any size.
    hqGauge->SetAnchorMax({health, 1});
    hqGauge->GetObject().SetActive(health > 0);
    // The look belongs to the plate on the direct parent, so the gauge can't be moved elsewhere in
    // the hierarchy without changing this line.
    hqGauge->GetTransform().Parent()->object.Get<Plate>()->SetLook(health > 0 ? "groove" : "spent");
}

// One of them is always the next step.
void GameOverView::ShowButtons() {
    bool canGoOn = data.Win && !Services::GameRoundService().isEndlessMode;
    bool isUnlocked = Services::UnlockablesService().IsEndlessModeUnlocked();
    continueButton->GetObject().SetActive(canGoOn);
    continueButton->SetInteractable(isUnlocked);
    continueButton->Get<PlateFeedback>()->SetNext(isUnlocked);
    // After a win this is the next step, unless the run can go on into unlocked endless waves;
    // then the continue key is. After a loss this key isn't marked.
    returnButton->SetNext(data.Win && !(canGoOn && isUnlocked));
    if (canGoOn && !isUnlocked) {
        // A locked continue key is still shown, but can't be pressed. So it goes behind its
        // siblings and trades sizes with the return key, which gets the larger plate.
        continueButton->GetTransform().SetAsLastSibling();
        RectTransform &closed = *continueButton->Get<RectTransform>(),
                      &next = *returnButton->Get<RectTransform>();
        Vector2 large = closed.SizeDelta();
        closed.SetSizeDelta(next.SizeDelta());
        next.SetSizeDelta(large);
    }
    // Runs later, when the tooltip is asked for, so it takes a copy of isUnlocked and not a
    // reference to a local that is gone by then.
    endlessTooltip->getTooltipData = [isUnlocked] {
        return TooltipData{.description =
                               Texts::Find(isUnlocked ? "UI.EndlessUnlocked" : "UI.EndlessLocked")};
    };
    retryButton->GetObject().SetActive(!data.Win);
    threatReportButton->GetObject().SetActive(Views::IsDrawn(ViewId::ThreatReportView));
}

Routine GameOverView::DisplayUnlocks() {
    // Gives the outcome some time alone on the screen, a second more after a win.
    co_await Seconds(data.Win ? 3.5f : 2.5f);
    while (data.Win && FtueManager::IsActive()) co_await NextFrame{};  // the last lesson takes over
    // The question below whether the popup is open relies on this call having opened it already.
    Services::UnlockablesService().DisplayUnlockedFeatures(true);
    raycastBlocker->SetActive(false);
    // Without news the keys fade in from 0 within 0.3 seconds. After the popup they start at 0.3
    // and take 3 seconds, and their patience of 3 lasts until the fade is complete.
    float from = 0, seconds = 0.3f;
    auto setPatience = [this](float patience) {
        for (auto* key : keys->GetObject().GetAllInChildren<Selectable>(true)) key->patience = patience;
    };
    // Whoever presses on through the news hasn't seen the keys yet: they come slowly, and wait as long.
    if (Views::IsOpen(ViewId::FeatureUnlockPopupView)) {
        from = 0.3f, seconds = 3;
        setPatience(seconds);
        while (Views::IsOpen(ViewId::FeatureUnlockPopupView)) co_await NextFrame{};
    }
    // In real time, so that a slowed or halted game doesn't hold up the keys.
    Tween::Value(this, from, 1, seconds, [this](float alpha) { keys->SetAlpha(alpha); })
        .InRealTime()
        .OnComplete([=] { setPatience(0); })
        .Play();
}

void GameOverView::OpenThreatReport() { ThreatReportUI::OpenThreatReport(); }

void GameOverView::OnContinueButtonPress() {
    CloseWindow(WindowCloseType::Continue);
    // Initialize has stopped this music. It starts again after CloseWindow, which first silences
    // the sounds of the run's end.
    MusicPlayer::Instance()->StartGameplayMusic();
    ViewManager::Instance().AddView(ViewId::PersistentGameHUDView);
}

// The new run brings its own music.
void GameOverView::OnRetryButtonPress() { CloseWindow(WindowCloseType::Retry); }

void GameOverView::OnReturnToMainButtonPress() {
    // Only this way out tells the lessons; continuing, retrying and quitting send them nothing.
    FtueManager::DispatchFtueEvent(FtueEvent::OnGameOverViewClosed);
    CloseWindow(WindowCloseType::Return);
    MusicPlayer::Instance()->StartMenuMusic();
}

void GameOverView::OnQuitButtonPress() { CloseWindow(WindowCloseType::Quit); }

// Stops both sounds without asking which one was playing; while either sounds, the achievement
// popup holds back. The callback, which may be empty, hears the choice before the view is removed.
void GameOverView::CloseWindow(WindowCloseType closeType) {
    for (AudioID sound : {AudioID::UI_Victory, AudioID::UI_Defeat}) StopSound(sound);
    if (data.OnGameOverViewClose) data.OnGameOverViewClose({closeType});
    ViewManager::Instance().RemoveView(ViewID());
    TransitionOutComplete();
}

}  // namespace keepfront
