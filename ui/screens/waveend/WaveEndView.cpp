/*
 * Leads the player from the won wave to his reward in three states: the celebration, the recap and
 * the reinforcements. The state changes in ChangeState alone, which switches the parts of the
 * screen and starts what belongs to the new state. OnTitleAnimationEnded leads on from the first
 * state, OnContinueToReinforcement from the second. Initialize works on the view data, so that has
 * to be set before. The dimmed HUD and the listeners on the currencies last until TransitionOut
 * takes them back.
 */
#include "ui/screens/waveend/WaveEndView.h"

#include "framework/messaging/MessageRelay.h"
#include "game/Services.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/settings/RunData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/WaveScoreService.h"
#include "game/rules/CurrenciesService.h"
#include "presentation/sound/MusicPlayer.h"
#include "ui/parts/tooltips/TooltipView.h"
#include "ui/toolkit/GameViewEvent.h"
#include "ui/toolkit/controls/KeyReach.h"

namespace keepfront {

COMPONENT(WaveEndView)

static void DimHud(bool isDimmed) { Signal<GameplayMobileEvent::ReduceHudOpacity>::Send(isDimmed); }

void WaveEndView::Initialize(ViewActionComplete onInitializationComplete) {
    MessageRelay::Dispatch(GameViewEvent::HideSpecialViews);
    BoardPeek::ClosePanels();
    DimHud(true);
    // The presenter has to exist before the reinforcement part, which is given a reference to it
    // in the next line.
    presenter = std::make_unique<WaveEndPresenter>(data.OnCardSelected);
    reinforcement->Initialize(*presenter);
    waveRecapUI->InitializeWaveRecap(data.WaveEndSummaryData);
    ShowHeader();
    peek->onPeek.Add(this, [](bool isPeeking) {
        DimHud(!isPeeking);
        Signal<GameplayMobileEvent::FreezeCameraControls>::Send(!isPeeking);
    });
    // Preparing the recap leaves its numbers switched on, and this first state hides them again,
    // so it has to come after.
    ChangeState(WaveEndState::Start);
    BasicView::Initialize(std::move(onInitializationComplete));
}

void WaveEndView::ShowHeader() {
    int32_t round = Services::GameRoundService().roundIndex;
    waveTimelineUIController->InitializeWaveMarks(round,
                                                  Services::GameRoundService().RunData().regularWaveCount);
    hqLifeBar->Initialize();
    heroUI->Initialize();
    for (const Ref<WaveEndCurrencyBar>& bar : resourcesBars) {
        bar->Initialize();
        // What was bought last may still be on its way, and later the player sees his reward come in.
        Currency& currency = Services::CurrenciesService().GetCurrency(bar->currencyType);
        // The bar is the key under which TransitionOut removes this listener, so both places must
        // go over the same bars.
        currency.OnUpdate.Add(bar.Get(), [&currency, bar](CurrencySpace) { bar->SetCurrency(currency); });
    }
    if (!FtueManager::IsActive()) return;
    // Lessons need at least three bars here. The third stays hidden in all of their rounds, the
    // second in rounds 1 to 3.
    resourcesBars[2]->GetObject().SetActive(false);  // lessons tell of one currency after the other
    resourcesBars[1]->GetObject().SetActive(round < 1 || round > 3);
}

void WaveEndView::TransitionIn() {
    BasicView::TransitionIn();
    if (MusicPlayer* music = MusicPlayer::Instance()) music->DampenMusicVolume();
}

void WaveEndView::SetViewCanvasGroup(bool isInteractable, bool isBlockingRaycasts) {
    viewCanvasGroup->SetInteractable(isInteractable);
    viewCanvasGroup->SetBlocksRaycasts(isBlockingRaycasts);
}

// -- one thing after the other ------------------------------------------------------------------

void WaveEndView::ChangeState(WaveEndState state) {
    // Only the reinforcement state runs a routine here; stopping it first keeps an old one from
    // acting on the new state.
    currentStateRoutine.Stop();
    currentState = state;
    bool isStart = state == WaveEndState::Start, isRecap = state == WaveEndState::WaveRecap,
         isReinforcement = state == WaveEndState::Reinforcement;
    tapToRushContainer->SetActive(isStart);
    header->SetActive(!isStart);
    continueButton->SetActive(isRecap);
    reinforcement->GetObject().SetActive(isReinforcement);
    peekUI->SetActive(isReinforcement);
    settingsObject->SetActive(isReinforcement && !FtueManager::IsActive());
    // The text has to be set before Celebrate, which measures it. After wave 7 it names 7, and 8
    // once the reinforcements come.
    waveEndTitleUI->waveExterminatedTMP->SetKey(isReinforcement ? "UI.WaveIncoming" : "UI.WaveExterminated",
                                                {std::to_string(data.WaveId + (isReinforcement ? 1 : 0))});
    if (!isRecap) waveRecapUI->HideWaveRecap();
    if (isStart) Celebrate();
    if (isRecap) ShowWaveRecap();
    if (isReinforcement) currentStateRoutine = Start(ShowReinforcement());
}

// In the middle of the screen, and twice as large as it stays.
void WaveEndView::Celebrate() {
    Transform& banner = waveEndTitleUI->victoryRect->GetTransform();
    float width = waveEndTitleUI->waveExterminatedTMP->PreferredSize().x;  // it hangs on its right edge
    // At twice the size the words reach two widths to the left of that edge: 300 wide, they cover
    // 600, and a shift of 300 centres them.
    banner.SetPosition(GetTransform().Position() + Vector3(width, 0, 0));
    banner.SetLocalScale(Vector3(2));
    constexpr float Scratch = 0.1f;  // of the headquarters
    const BuildingEntity* hq = Services::GameRoundService().hq;
    // The confetti flies if there is no headquarters to ask, or if it lost at most a tenth of its
    // health: of 500 points, 40 lost still count as proud, 60 do not.
    waveEndTitleUI->PlayIntro(!hq || Services::WaveScoreService().HQDamage() <= Scratch * hq->MaxHp());
}

void WaveEndView::OnTapToRushPressed() {
    // The flag carries the hurry over to the glide after the intro, which the title's own speed
    // does not reach.
    isSpeedUpNeeded = true;
    waveEndTitleUI->SetAnimatorSpeed(titleSpeedUp);
}

// Lessons may leave it out.
static bool IsRecapShown() {
    return !FtueManager::IsActive() ||
           GlobalSettingsData::Instance().generalSettings.allowWaveEndSummaryOnFTUE;
}

void WaveEndView::OnTitleAnimationEnded() {
    // By default 0.4 seconds, or about 0.13 after a tap.
    float seconds = titleToInitializedPositionTime / (isSpeedUpNeeded ? titleSpeedUp : 1);
    RectTransform& banner = *waveEndTitleUI->victoryRect;
    waveEndTitleUI->DimLight();
    // The banner glides from where it stands now to the zero of its anchor while it shrinks to its
    // plain size. The next state waits for the end of both, and by then the view may be gone,
    // hence the tested reference.
    Tween::Sequence()
        .Append(Tween::Value(&banner, 0, 1, seconds,
                             [&banner, from = banner.AnchoredPosition()](float share) {
                                 banner.SetAnchoredPosition(from * (1 - share));
                             }))
        .Join(Tween::Scale(banner.GetTransform(), Vector3(1), seconds))
        .InRealTime()
        .OnComplete([self = Ref(this)] {
            if (self)
                self->ChangeState(IsRecapShown() ? WaveEndState::WaveRecap : WaveEndState::Reinforcement);
        })
        .Play();
}

void WaveEndView::ShowWaveRecap() {
    waveTimelineUIController->SetCurrentWaveMark(MarkState::SELECT);
    waveRecapUI->ShowWaveRecap();
    // A mark completes its running change before it begins another and blends from what it showed
    // last, so this call follows the one above instead of fighting it.
    waveTimelineUIController->SetCurrentWaveMark(MarkState::COMPLETE);
    waveRecapUI->TriggerTotalScoreAnimation();
    presenter->ShowRecap();
}

Routine WaveEndView::ShowReinforcement() {
    constexpr float BeforeTheCrates = 0.25f;
    const GameRoundService& round = Services::GameRoundService();
    waveEndTitleUI->SetStateToIncoming();
    waveTimelineUIController->UpdateWaveCountText(round.roundIndex + 1, round.RunData().regularWaveCount);
    waveTimelineUIController->SetCurrentWaveMark(MarkState::NEXT);
    // As long as the mark of the won wave takes to sink back, so that the next one rises only
    // after it.
    co_await RealSeconds(BeforeTheCrates);
    waveTimelineUIController->SetNextWaveMarkState(MarkState::SELECT);
    reinforcement->Show();
    if (auto& tell = data.WaveEndSummaryData.OnWaveEndConfirmed) tell();
    // With no cards there is nothing for the player to choose, so the pick is reported from here.
    if (presenter->Kit().Cards.empty()) presenter->OnCardPick(0);
}

// The key of the pause stands here itself, since the round has ended.
bool WaveEndView::Back() {
    // The first of these that has something to close takes the key and the rest are not asked; the
    // pause gets its turn only when none of them did.
    if (peek->Back() || waveRecapUI->Back() || TooltipView::HidePressed()) return true;
    auto* pause = settingsObject->Get<StyledButton>();
    bool isPausing = KeyReach::Has(*pause);
    if (isPausing) pause->OnSubmit();
    return isPausing;
}

// -- the reward is taken ------------------------------------------------------------------------

void WaveEndView::OnRewardTaken() {
    peekUI->SetActive(false);
    settingsObject->SetActive(false);
}

// The game goes on under what is left of the screen.
void WaveEndView::TransitionOut(ViewActionComplete onOutComplete) {
    // Reinforcements that are still in their short wait must not appear on a view that is leaving.
    currentStateRoutine.Stop();
    SetViewCanvasGroup(false, false);
    for (const Ref<WaveEndCurrencyBar>& bar : resourcesBars)
        Services::CurrenciesService().GetCurrency(bar->currencyType).OnUpdate.RemoveAll(bar.Get());
    if (MusicPlayer* music = MusicPlayer::Instance()) music->RestoreMusicVolume();
    DimHud(false);
    Start(Leave(std::move(onOutComplete)));
}

// The fade is started but not awaited, so the wait after the unpacking covers its whole length
// even if the unpacking ends at once. The callback is handed on last, so the caller hears of the
// end only after all of this.
Routine WaveEndView::Leave(ViewActionComplete onOutComplete) {
    co_await reinforcement->bundleContainer->Opened();
    peek->FadeTo(0);
    co_await reinforcement->bundleContainer->Unpack();
    co_await RealSeconds(peek->fadeDuration);
    BasicView::TransitionOut(std::move(onOutComplete));
}

}  // namespace keepfront
