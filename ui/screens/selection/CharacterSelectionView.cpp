/*
 * Runs the window in which the next run is put together. Initialize sets up the factions and then
 * the difficulties; from there on toggles, buttons, touches and Back drive it. A difficulty is
 * written to the global settings as soon as it is chosen, while a random hero is drawn only when
 * the run starts. There are two pages, and whether expertGO is active tells which one is open:
 * ShowNavigation sets the buttons for each, and LeaveChallenges clears the second on the way out.
 */
#include "ui/screens/selection/CharacterSelectionView.h"

#include "engine/animation/Tween.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "framework/messaging/MessageRelay.h"
#include "game/Services.h"
#include "game/data/player/HeroData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/CameraControl.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/UpdateHandler.h"
#include "game/meta/ProgressDataService.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "game/rewards/SkillService.h"
#include "ui/screens/selection/FactionPanelUI.h"
#include "ui/toolkit/GameViewEvent.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(CharacterSelectionView)

void CharacterSelectionView::Initialize(ViewActionComplete onInitializationComplete) {
    BasicWindow::Initialize(std::move(onInitializationComplete));
    SetUpFactions();
    SetUpDifficulties();
}

void CharacterSelectionView::OnEnable() {
    CameraControl::Instance().onReturn.Add(this, [this] {
        // An open dialog takes the press before this window does.
        BaseView* question = ViewManager::Instance().TopDialog();
        question ? question->Back() : Back();
    });
    // The handler is shared beyond this window, so OnDisable has to set this back.
    UpdateHandler::Instance()->EnableTooltipCanceling = false;
}

void CharacterSelectionView::OnDisable() {
    // OnEnable adds its callback each time, and that callback holds this; without the removal they
    // would pile up.
    CameraControl::Instance().onReturn.RemoveAll(this);
    // At the end of the program it has gone before.
    if (UpdateHandler* handler = UpdateHandler::Instance()) handler->EnableTooltipCanceling = true;
}

// -- factions and heroes ----------------------------------------------------------------

// Each panel makes its first hero the current one: the first faction comes last. A folded panel wouldn't hear
// of it.
void CharacterSelectionView::SetUpFactions() {
    // The test comes before the decrement, so three panels give 2, 1, 0 and an empty list gives
    // nothing, though size_t can't go below zero.
    for (size_t i = factionPanelUIs.size(); i-- > 0;)
        factionPanelUIs[i]->Initialize(static_cast<int32_t>(i), *heroToggleGroup, [](int32_t) {});
    for (size_t i = 0; i < factionPanelUIs.size(); i++) {
        // Only now, with all heroes set, are the panels other than the first folded. That fits
        // selectedFactionType, which starts at 0. The toggles are read by the same index, so there
        // must be one for each panel.
        factionPanelUIs[i]->SetVisualState(i == 0);
        factionToggle[i]->onValueChanged.Add(this, [this, i](bool isOn) {
            if (isOn) OnFactionChanged(static_cast<int32_t>(i));
        });
    }
    randomHeroToggle->SetGroup(heroToggleGroup);
}

void CharacterSelectionView::OnFactionChanged(int32_t factionIndex) {
    if (factionIndex == selectedFactionType) return;
    // Has to come before the new index is stored, as the old one tells which panel to close.
    factionPanelUIs[static_cast<size_t>(selectedFactionType)]->SetActive(false);
    selectedFactionType = factionIndex;
    FactionPanelUI& panel = *factionPanelUIs[static_cast<size_t>(factionIndex)];
    panel.SetActive(true);
    panel.SetToFactionAbilities();
}

void CharacterSelectionView::OnClickRandomHeroToggle(bool isOn) {
    if (!isOn) return;
    // Chance counts as a choice of hero, so the run may start.
    UpdateStartButton(true);
    HideTooltips();
}

// Drawn apart from the run's own chances.
void CharacterSelectionView::PickRandomHero() {
    std::vector<const HeroData*> heroes;
    for (const auto& hero : GlobalSettingsData::Instance().heroesSettings.heroesOrder) {
        if (Services::UnlockablesService().IsHeroUnlocked(hero->name)) heroes.push_back(&*hero);
    }
    // With no hero unlocked the current one stays.
    if (heroes.empty()) return;
    int32_t last = static_cast<int32_t>(heroes.size()) - 1;
    // With four heroes last is 3 and Range gets 0 and 4, which relies on Range leaving out its
    // upper bound.
    Services::GameRoundService().SetCurrentHeroType(
        *heroes[static_cast<size_t>(Random::Cosmetic().Range(0, last + 1))]);
}

void CharacterSelectionView::UpdateStartButton(bool enable) {
    if (closeButton) closeButton->SetInteractable(true);
    startButton->SetInteractable(enable);
    nextButton->SetInteractable(enable);
}

// -- difficulties -------------------------------------------------------------------------

// The hardest one that is open is chosen.
void CharacterSelectionView::SetUpDifficulties() {
    for (const RunData* run : GlobalSettingsData::Instance().runDatas) {
        int32_t value = run->difficultyValue;
        // Matched by value, not by place in the list. A run without a toggle of its own is passed
        // over.
        auto found =
            std::ranges::find(difficultyUIs, value, [](const auto& one) { return one->DifficultyLevel(); });
        if (found == difficultyUIs.end()) continue;
        DifficultyUI& difficulty = **found;
        StyledToggle& toggle = *difficulty.StyledToggle();
        toggle.onValueChanged.Add(this, [this, value](bool isOn) {
            if (isOn && value != currentDifficulty) SetDifficulty(value);
        });
        bool isAvailable = Services::UnlockablesService().MaxDifficultyUnlocked() >= value;
        // at() throws when it has no entry, so startingPaths needs a picture for each path type
        // that a run uses.
        difficulty.Initialize(!isAvailable, *run, run->zonePathType,
                              startingPaths.at(static_cast<size_t>(run->zonePathType)));
        toggle.SetInteractable(isAvailable);
        // Each open run replaces the one before, so the last in the list wins and the list has to
        // rise in difficulty. With values 0 to 5 and 3 as the highest unlocked, 0, 1, 2 and 3 are
        // set in turn and 3 stays.
        if (isAvailable && value <= MAX_DIFFICULTY) {
            toggle.SetIsOn(true);
            // Called directly as well, so that the settings are written even if the toggle was on
            // already and reports no change.
            SetDifficulty(value);
        }
    }
    expertGO->SetActive(false);
    footerGO->SetActive(true);
    // Here the place in the list counts, not the value: there must be at least six entries, with
    // the expert difficulty at index 5.
    bool isExpert = difficultyUIs.at(MAX_DIFFICULTY)->StyledToggle()->IsOn();
    ShowNavigation(false, true, isExpert, !isExpert);
}

void CharacterSelectionView::SetDifficulty(int32_t index) {
    GlobalSettingsData& settings = GlobalSettingsData::Instance();
    auto run = std::ranges::find(settings.runDatas, index, &RunData::difficultyValue);
    // A value that no run has changes nothing, not even currentDifficulty.
    if (run == settings.runDatas.end()) return;
    settings.SetRunData(*run);
    // The settings count difficulties from 1, so index 5 is stored as 6.
    settings.SetRunDifficulty(index + 1);
    currentDifficulty = index;
}

// -- pages ----------------------------------------------------------------------------------

static void ShowGroup(CanvasGroup& group, bool isSeen) {
    // Presses are switched at once while the alpha takes a tenth of a second, so a button that
    // fades out can't be pressed any more.
    group.SetBlocksRaycasts(isSeen);
    group.SetIgnoreParentGroups(false);
    Tween::Value(&group, group.Alpha(), isSeen, 0.1f, [&group](float alpha) { group.SetAlpha(alpha); })
        .InRealTime()
        .Play();
}

void CharacterSelectionView::ShowNavigation(bool previous, bool back, bool next, bool start) {
    ShowGroup(*previousButton, previous);
    ShowGroup(*backButton, back);
    ShowGroup(*nextButton, next);
    ShowGroup(*startButton, start);
}

void CharacterSelectionView::OnClickExpertMode(bool isOn) {
    LeaveChallenges();
    ShowNavigation(false, true, isOn, !isOn);
}

// Whoever has fought in the saved run is asked before the new one takes its place.
void CharacterSelectionView::OnClickStartButton() {
    const ProgressSaveData& saved = Services::ProgressDataService().ProgressSaveData();
    // Without a hero, or still in round 0, the saved run has nothing to lose and nobody is asked.
    if (saved.HeroType.empty() || saved.RoundIndex == 0) return StartRun();
    Open(ViewId::ReplaceRunView, [this](auto& answer) {
        if (answer.CloseType == BasicWindowCloseType::Yes) StartRun();
    });
}

void CharacterSelectionView::StartRun() {
    // The draw must come before the window finishes, so that the hero is set by then. A toggle
    // that is on but hidden doesn't count.
    if (randomHeroToggle->IsOn() && randomHeroToggle->GetObject().IsActive()) PickRandomHero();
    TransitionOutComplete();
}

void CharacterSelectionView::OnClickNextButton() {
    MessageRelay::Dispatch(GameViewEvent::CancelTooltip);
    footerGO->SetActive(false);
    // Done at each visit, since LeaveChallenges clears the menu.
    expertModeView->Initialize();
    footerGO->SetActive(true);
    expertGO->SetActive(true);
    ShowNavigation(true, false, false, true);
}

void CharacterSelectionView::OnClickPreviousButton() {
    LeaveChallenges();
    ShowNavigation(false, true, true, false);
}

// They are for no other run than one of their difficulty, which begins on their page.
void CharacterSelectionView::LeaveChallenges() {
    // Lets callers such as OnClickExpertMode call this without knowing which page is open.
    if (!expertGO->IsActive()) return;
    expertGO->SetActive(false);
    expertModeView->Clear();
    Services::SkillService().ExpertScore = 0;
}

// What explains the page goes first, then the page.
bool CharacterSelectionView::Back() {
    if (expertGO->IsActive()) {
        expertModeView->tooltipUI->rootGO->IsActive() ? HideTooltips() : OnClickPreviousButton();
    } else if (factionTooltipsShown) {
        HideFactionTooltips();
    } else {
        CloseWindow(BasicWindowCloseType::No);
    }
    // True in each case: the press is used up here, whichever step it undid.
    return true;
}

// -- explanations ---------------------------------------------------------------------------

// A double click leaves them open.
void CharacterSelectionView::OnClickTooltips() {
    constexpr double DoubleClick = 0.5;
    if (expertGO->IsActive()) return expertModeView->tooltipUI->button->onClick();
    HideTooltips();
    // A click at 10.0 s opens the tooltips. The press of a second click at 10.3 s closes them, but
    // 0.3 is below 0.5, so they are shown again and stay. At 12.0 s the press closes them as well,
    // hasPressClosed is set, and the click ends here.
    if (Time::RealNow() - explainedAt >= DoubleClick) {
        if (HideFactionTooltips() || hasPressClosed) return;
        explainedAt = Time::RealNow();
    }
    Start(ShowFactionTooltips());
}

void CharacterSelectionView::HideTooltips() { MessageRelay::Dispatch(GameViewEvent::CancelTooltip); }

Routine CharacterSelectionView::ShowFactionTooltips() {
    for (CanvasGroup* tooltip : factionTooltips) {
        // Made clear before they are switched on, or they would flash up at full strength.
        tooltip->SetAlpha(0);
        tooltip->GetObject().SetActive(true);
    }
    co_await NextFrame();  // the press that asked for them is over
    // Set only after the wait; until then HideFactionTooltips finds nothing to close, so the
    // opening press can't undo itself.
    factionTooltipsShown = true;
    for (CanvasGroup* tooltip : factionTooltips) {
        // One after the other: at 5 per second each takes about 0.2 s before the next begins. The
        // cap at 1 ends the loop exactly.
        while (tooltip->Alpha() < 1) {
            tooltip->SetAlpha(std::min(1.0f, tooltip->Alpha() + 5 * Time::RealDelta()));
            co_await NextFrame();
        }
    }
}

bool CharacterSelectionView::HideFactionTooltips() {
    // Reads the flag and clears it in one step. The result tells the caller whether this very call
    // closed them.
    if (!std::exchange(factionTooltipsShown, false)) return false;
    for (CanvasGroup* tooltip : factionTooltips) tooltip->GetObject().SetActive(false);
    return true;
}

// A finger that sweeps over the factions chooses the next one, unless it has pressed one.
void CharacterSelectionView::OnUpdate() {
    std::span<const Touch> touches = Input::Touches();
    bool isPressed = Input::MousePressed(0) || (!touches.empty() && touches[0].phase == TouchPhase::Began);
    // While the button is held the answer from its press is kept for OnClickTooltips. Otherwise it
    // falls back to false, and nothing is closed without a press.
    if (isPressed || !Input::MouseHeld(0)) hasPressClosed = isPressed && HideFactionTooltips();
    if (touches.empty() || expertGO->IsActive()) return;
    if (touches[0].phase == TouchPhase::Began) {
        startTouchPosition = touches[0].position;
        startFaction = selectedFactionType;
    }
    // If the faction has changed since the finger came down, its press has chosen one already, and
    // a sweep would move on a second time.
    if (touches[0].phase != TouchPhase::Ended || selectedFactionType != startFaction) return;
    float way = touches[0].position.x - startTouchPosition.x;
    // 60 pixels to the left give -60 and choose the next faction, to the right the previous one.
    // Exactly 50 is not enough.
    if (std::abs(way) > swipeThreshold) SelectNextFaction(way > 0 ? -1 : 1);
}

void CharacterSelectionView::SelectNextFaction(int32_t offset) {
    std::vector<StyledToggle*> open;
    for (StyledToggle* one : factionToggle) {
        if (!one->IsDisabled) open.push_back(one);
    }
    auto now = std::ranges::find_if(open, [](StyledToggle* one) { return one->IsOn(); });
    // Also ends the method when the list is empty, so count is never zero in the division below.
    if (now == open.end()) return;
    int32_t count = static_cast<int32_t>(open.size());
    // Adding count keeps the sum from going negative, where % would give a negative index: with
    // three open, from 0 by -1 gives 2, and from 2 by 1 gives 0.
    int32_t next = (static_cast<int32_t>(now - open.begin()) + offset + count) % count;
    // The change is heard by the listener from SetUpFactions, which swaps the panels.
    open[static_cast<size_t>(next)]->SetIsOn(true);
}

}  // namespace keepfront
