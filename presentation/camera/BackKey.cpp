/*
 * Hands one key press to the first taker: the top dialog, then the views in a fixed order, then
 * the blueprint in hand, and last the pause menu. PauseWhenPlaying goes straight to that menu.
 */
#include "presentation/camera/BackKey.h"

#include "framework/messaging/MessageRelay.h"
#include "game/Services.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/placing/BlueprintHand.h"
#include "game/flow/run/RunDisplay.h"
#include "ui/toolkit/views/BasicWindow.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

// What was open in the HUD would lie under the menu, or over it.
void BackKey::OpenPauseMenu() {
    // Whether the game can be paused is not asked here: Press and PauseWhenPlaying do so before
    // they call.
    MessageRelay::Dispatch(GameplayMobileEvent::InteractedWithSomething);
    RunDisplay::Instance().pauseAnimations();
    RunDisplay::Instance().updatedTooltips();
    ViewManager::Instance().AddView(ViewId::PauseMenuView, BasicWindowDataIn{});
}

void BackKey::Press() {
    ViewManager& views = ViewManager::Instance();
    // The top dialog uses up the key whatever its Back answers, so nothing beneath reacts to the
    // same press.
    if (BaseView* dialog = views.TopDialog()) return (void)dialog->Back();
    for (int32_t id : {ViewId::FeatureUnlockPopupView, ViewId::PauseMenuView, ViewId::BuildingView,
                       ViewId::ThreatReportView, ViewId::ExpertModeView, ViewId::GameHUD,
                       ViewId::SpecialRewardView, ViewId::WaveEndView, ViewId::GameOverView}) {
        BaseView* view = views.GetView(id);
        // A view whose Back returns false lets the key pass on, so the order of the ids is their
        // precedence.
        if (view && view->Back()) return;
    }
    GamePlayContextService& flow = Services::GamePlayContextService();
    if (flow.IsPlaceBuildingActive() && !flow.IsPlaceBuildingPending()) {
        return BlueprintHand::Instance()->UnselectTheBlueprint();
    }
    if (flow.CanBePaused()) OpenPauseMenu();
}

void BackKey::PauseWhenPlaying() {
    ViewManager& views = ViewManager::Instance();
    for (int32_t id : {ViewId::PauseMenuView, ViewId::TitleView, ViewId::CharacterSelectionView}) {
        // A menu that is still pending counts too, so that a repeated call does not add another.
        if (views.IsViewActive(id) || views.IsViewPending(id)) return;
    }
    if (Services::GamePlayContextService().CanBePaused()) OpenPauseMenu();
}

}  // namespace keepfront
