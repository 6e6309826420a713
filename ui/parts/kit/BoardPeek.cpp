/*
 * Lets a toggle move a covering screen out of the way and bring it back. The space key, Back and
 * the toggle itself all end in a change of the toggle's value, whose listener runs Peek. Peek then
 * switches the board's input, the tooltips, the two canvas groups and the fade together, so the
 * toggle remains the one place to change the state.
 */
#include "ui/parts/kit/BoardPeek.h"

#include "engine/input/Input.h"
#include "framework/messaging/MessageRelay.h"
#include "game/data/signals/CameraControl.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/flow/Views.h"
#include "ui/parts/tooltips/TooltipView.h"
#include "ui/toolkit/controls/KeyReach.h"
#include "ui/toolkit/effects/BlurScreen.h"

namespace keepfront {

COMPONENT(BoardPeek)

void BoardPeek::OnWake() {
    peekToggle->onValueChanged.Add(this, [this](bool isOn) { Peek(isOn); });
}

void BoardPeek::OnUpdate() {
    // Whoever loses the key gets the screen back.
    if (!peekToggle->GetObject().IsActive()) return peekToggle->SetIsOn(false);
    if (answersSpace && Input::Pressed(Key::Space) && KeyReach::Has(*peekToggle))
        peekToggle->SetIsOn(!peekToggle->IsOn());
}

void BoardPeek::Peek(bool isPeeking) {
    if (!isPeeking) {
        ClosePanels();
        MessageRelay::Dispatch(GameplayMobileEvent::InteractedWithSomething);
    }
    BlurScreen::Trigger(6, 3, false);
    // The board's input is frozen while the screen is back and released during a peek.
    CameraControl::Instance().onRequestInputFreeze(!isPeeking);
    TooltipView::OnHideTooltip()();
    TooltipView::OnHideTooltipSticky()();
    onPeek(isPeeking);
    for (CanvasGroup* cover : {veil.Get(), content.Get()}) {
        // Switched at once, not at the end of the fade, so the fading screen doesn't catch clicks
        // meant for the board.
        cover->SetInteractable(!isPeeking);
        cover->SetBlocksRaycasts(!isPeeking);
    }
    FadeTo(isPeeking ? 0 : 1);
}

void BoardPeek::ClosePanels() {
    for (int32_t view : {ViewId::BuildingView, ViewId::ThreatReportView}) Views::Close(view);
}

bool BoardPeek::Back() {
    // False tells the caller that nothing was taken back here, either because no peek is on or
    // because the toggle is out of reach.
    if (!peekToggle->IsOn() || !KeyReach::Has(*peekToggle)) return false;
    peekToggle->SetIsOn(false);
    return true;
}

void BoardPeek::FadeTo(float weight) {
    // Ends a fade still under way, which would otherwise write the same alphas. The new one starts
    // from the veil's present alpha, so a quick change of mind doesn't make it jump.
    fading.Kill();
    fading = Tween::Value(this, veil->Alpha(), weight, fadeDuration,
                          [this](float alpha) {
                              veil->SetAlpha(alpha);
                              content->SetAlpha(alpha);
                          })
                 .InRealTime()
                 .Play();
}

}  // namespace keepfront
