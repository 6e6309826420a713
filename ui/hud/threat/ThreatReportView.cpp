/*
 * Runs the threat report as a view: it fills the list and the win condition at the start,
 * refreshes the list as rounds are evaluated or end, and closes when something else needs the
 * place. Enabling registers it for messages and signals that the report is in use; disabling
 * undoes both. CloseView, behind the button and Back, also tells the tutorial, while messages
 * close the view without that event.
 */
#include "ui/hud/threat/ThreatReportView.h"

#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/data/settings/RunData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GameRoundService.h"
#include "ui/toolkit/GameViewEvent.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(ThreatReportView)

void ThreatReportView::OnWake() {
    closeButton->onClick.Add(this, [this] { CloseView(); });
}

// What else lies over the board goes first: only then does the report listen to the same words.
void ThreatReportView::OnEnable() {
    BasicView::OnEnable();
    MessageRelay::Dispatch(GameViewEvent::HideSpecialViews);
    if (auto* board = ZoneManager::Instance()) board->onCloseBuildingView();
    MessageRelay::Register<GameplayMobileEvent>(this);
    MessageRelay::Register<GameplayEvent>(this);
    MessageRelay::Register<GameViewEvent>(this);
    // Listeners get true here and false in OnDisable, so the two must stay paired.
    Signal<GameplayMobileEvent::OnInteractingWithThreatReport>::Send(true);
}

void ThreatReportView::OnDisable() {
    // The view stops listening first, so its own signal below doesn't come back to it.
    MessageRelay::UnregisterFromAll(this);
    Signal<GameplayMobileEvent::OnInteractingWithThreatReport>::Send(false);
    BasicView::OnDisable();
}

void ThreatReportView::Initialize(ViewActionComplete onInitializationComplete) {
    const GameRoundService& run = Services::GameRoundService();
    threatLevels->Initialize(run.roundIndex);
    // Both texts are given the number of regular waves, whichever is chosen.
    winConditionText->SetKey(run.isEndlessMode ? endlessCondition.key : winCondition.key,
                             {std::to_string(run.RunData().regularWaveCount)});
    BasicView::Initialize(std::move(onInitializationComplete));
    ViewManager& views = ViewManager::Instance();
    if (views.IsViewActive(ViewId::ExpertModeView)) views.RemoveView(ViewId::ExpertModeView);
}

void ThreatReportView::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    if (message == GameplayEvent::OnThreatLevelEvaluated || message == GameplayEvent::RoundEnd)
        return threatLevels->UpdateUI(Services::GameRoundService().roundIndex);
    // Another run has other foes, and a building's panel stands in the same place.
    const bool isOver = message == GameViewEvent::HideSpecialViews || message == GameplayEvent::OnRetry ||
                        (message == GameplayMobileEvent::OnInteractingWithUpgrades &&
                         Signal<GameplayMobileEvent::OnInteractingWithUpgrades>::Read(data));
    // A blocked view stays open through all of these. The signal's value is read only after the
    // message has matched, as other messages carry other data.
    if (isOver && !isBlocked) Close();
}

// Returns whether the view was closed, so a caller learns that nothing happened while it is
// blocked.
bool ThreatReportView::Back() {
    bool isFree = closeButton->IsInteractable();
    if (isFree) CloseView();
    return isFree;
}

void ThreatReportView::CloseView() {
    FtueManager::DispatchFtueEvent(FtueEvent::OnThreatReportViewClosed);
    Close();
}

// Both are needed: the button's state stops presses and Back, the flag stops closing by message.
void ThreatReportView::SetBlocked(bool value) {
    isBlocked = value;
    closeButton->SetInteractable(!value);
}

}  // namespace keepfront
