/*
 * Turns mouse and touch input into calls on the collider under the pointer, found by casting a ray
 * from the main camera. The mouse is read only while no finger touches the screen, and two or more
 * fingers do nothing. Left clicks, and presses by touch, reach the collider one frame later.
 */
#include "game/board/MouseCollisionManager.h"

#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/ComponentType.h"
#include "game/data/RunningGame.h"

namespace keepfront {

COMPONENT(MouseCollisionManager)

static ClickableCollider* FindUnder(Vector2 pointer) {
    const Camera* camera = Camera::Main();
    RayHit hit = camera ? Physics::Cast(camera->ScreenToRay(pointer)) : RayHit();
    return hit ? hit.collider->Get<ClickableCollider>() : nullptr;
}

void MouseCollisionManager::OnUpdate() {
    std::span<const Touch> touches = Input::Touches();
    if (touches.empty()) {
        bool isCovered = RunningGame::Get().isPointerOverUI();
        HandleMouse(isCovered ? nullptr : FindUnder(Input::MousePosition()));
    } else if (touches.size() == 1) {
        HandleTouch(FindUnder(touches[0].position));
    }
}

void MouseCollisionManager::HandleMouse(ClickableCollider* pointed) {
    for (int button : {0, 1}) {
        Ref<ClickableCollider>& pressed = buttonsPressed[button];
        if (Input::MouseReleased(button)) {
            // A click needs press and release on the same collider. Testing pointed first keeps a
            // press and release over nothing from counting, as both would be null.
            bool isClick = pointed && pressed == pointed;
            pressed = nullptr;
            if (isClick && button == 1) pointed->RightClick();
            if (isClick && button == 0) Start(NextFrameLeftClick(pointed));
        } else if (Input::MousePressed(button)) {
            pressed = pointed;
            if (pointed && button == 0) pointed->Down();
        }
    }
    MoveHover(pointed);
}

void MouseCollisionManager::HandleTouch(ClickableCollider* pointed) {
    bool isCovered = RunningGame::Get().isPointerOverUI();
    switch (Input::Touches()[0].phase) {
        case TouchPhase::Began:
            touchStartTime = Time::RealNow();
            if (pointed && !isCovered) Start(NextFrameDown(pointed));
            return MoveHover(nullptr);
        case TouchPhase::Ended: {
            // Real time keeps the threshold the same when the game is slowed or paused. Unlike the
            // mouse, a tap goes to what lies under the finger at its end, wherever it began.
            bool isTap = Time::RealNow() - touchStartTime < tapTimeThreshold && !isCovered;
            MoveHover(isTap ? pointed : nullptr);
            if (isTap && pointed) Start(NextFrameLeftClick(pointed));
            return;
        }
        default:
            MoveHover(pointed);
    }
}

// Leaving is told once, but Hover is called again in each frame that the pointer stays.
void MouseCollisionManager::MoveHover(ClickableCollider* to) {
    if (currentHover && currentHover != to) currentHover->HoverOut();
    currentHover = to;
    if (to) to->Hover();
}

Routine MouseCollisionManager::NextFrameLeftClick(Ref<ClickableCollider> clicked) {
    // The collider may be destroyed during this wait, so it is held by Ref and tested again
    // afterwards.
    co_await NextFrame{};
    if (clicked) clicked->LeftClick();
}

Routine MouseCollisionManager::NextFrameDown(Ref<ClickableCollider> pressed) {
    co_await NextFrame{};
    if (pressed) pressed->Down();
}

}  // namespace keepfront
