/*
 * Gives each frame first to the save system, then to the registered callbacks, and last turns
 * presses and touches into messages.
 */
#include "game/flow/UpdateHandler.h"

#include "engine/core/ProcessState.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/save/SaveSystem.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/signals/RunningGame.h"
#include "ui/toolkit/GameViewEvent.h"

namespace keepfront {

COMPONENT(UpdateHandler)

static ProcessState<Ref<UpdateHandler>> instance;
UpdateHandler* UpdateHandler::Instance() { return *instance; }

void UpdateHandler::OnWake() {
    World::Survive(GetObject());
    *instance = this;
}

void UpdateHandler::OnUpdate() {
    SaveSystem::Update();
    OnEachFrame();
    // A frame of 0.02 seconds gives 50.
    frameRate = 1.0 / Time::Delta();
    if (Input::MousePressed(0) || Input::MousePressed(1)) TellOfPress();
    // Only the first finger counts, and only in the frame in which it comes down.
    if (!Input::Touches().empty() && Input::Touches()[0].phase == TouchPhase::Began) TellOfPress();
}

void UpdateHandler::TellOfPress() const {
    // Tooltips are cancelled wherever the press lands; the second message is kept for presses
    // outside the UI.
    if (EnableTooltipCanceling) MessageRelay::Dispatch(GameViewEvent::CancelTooltip);
    if (!RunningGame::Get().isPointerOverUI())
        MessageRelay::Dispatch(GameplayMobileEvent::InteractedWithSomething);
}

}  // namespace keepfront
