#include "game/board/pointer/MouseCollisionManager.h"

#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/EventSystem.h"
#include "game/data/signals/RunningGame.h"

namespace keepfront {

COMPONENT(MouseCollisionManager)

static ClickableCollider* FindUnder(Vector2 pointer) {
    const Camera* camera = Camera::Main();
    RayHit hit = camera ? Physics::Cast(camera->ScreenToRay(pointer)) : RayHit();
    auto* met = hit ? hit.collider->Get<ClickableCollider>() : nullptr;
    return met ? &met->Meant(hit.point) : nullptr;
}

// Whoever moves his pointer while he holds it down moves the view, and clicks nothing.
void MouseCollisionManager::NoticeDrag() {
    std::span<const Touch> touches = Input::Touches();
    bool isTouch = !touches.empty();
    Vector2 pointer = isTouch ? touches[0].position : Input::MousePosition();
    if (isTouch ? touches[0].phase == TouchPhase::Began : Input::MousePressed(0)) {
        pressPlace = pointer;
        isDrag = false;
    }
    auto threshold = static_cast<float>(EventSystem::DragThreshold(isTouch ? 0 : -1));
    isDrag = isDrag || glm::distance(pointer, pressPlace) > threshold;
}

// A click is answered before the pointer goes on: only whom it is over hears it.
void MouseCollisionManager::OnUpdate() {
    if (Ref<ClickableCollider> one = std::exchange(clicked, nullptr)) one->LeftClick();
    NoticeDrag();
    std::span<const Touch> touches = Input::Touches();
    if (touches.empty()) {
        bool isCovered = RunningGame::Get().isPointerOverUI();
        HandleMouse(isCovered ? nullptr : FindUnder(Input::MousePosition()));
    } else if (touches.size() == 1) {
        HandleTouch(FindUnder(touches[0].position));
    }
}

// A short click begins and ends within one frame.
void MouseCollisionManager::HandleMouse(ClickableCollider* pointed) {
    for (int button : {0, 1}) {
        if (Input::MousePressed(button)) Press(button, pointed);
        if (Input::MouseReleased(button)) Release(button, pointed);
    }
    // Where a finger has left the board nobody points at whoever comes there with the view.
    MoveHover(pointed == currentHover || EventSystem::HasMouse() ? pointed : nullptr);
}

void MouseCollisionManager::Press(int button, ClickableCollider* pointed) {
    buttonsPressed[button] = pointed;
    if (pointed && button == 0) pointed->Down();
}

void MouseCollisionManager::Release(int button, ClickableCollider* pointed) {
    Ref<ClickableCollider> pressed = std::exchange(buttonsPressed[button], nullptr);
    if (!pointed || pressed != pointed || !Input::MayClick()) return;
    if (button == 1) {
        pointed->RightClick();
    } else if (!isDrag) {
        clicked = pointed;
    }
}

// Between two pictures nobody knows when a finger came or went: it has been there for as long as it surely
// was.
void MouseCollisionManager::HandleTouch(ClickableCollider* pointed) {
    bool isCovered = RunningGame::Get().isPointerOverUI();
    const TouchPhase phase = Input::Touches()[0].phase;
    if (phase == TouchPhase::Began) {
        touchTime = 0;
        if (pointed && !isCovered) Start(NextFrameDown(pointed));
    } else if (phase == TouchPhase::Ended) {
        const bool isTap = Input::MayClick() && touchTime < tapTimeThreshold && !isDrag && !isCovered;
        clicked = pointed = isTap ? pointed : nullptr;
    } else {
        touchTime += Time::PictureDelta();
    }
    MoveHover(pointed);
}

void MouseCollisionManager::MoveHover(ClickableCollider* to) {
    if (currentHover && currentHover != to) currentHover->HoverOut();
    currentHover = to;
    if (to) to->Hover();
}

Routine MouseCollisionManager::NextFrameDown(Ref<ClickableCollider> pressed) {
    co_await NextFrame{};
    if (pressed) pressed->Down();
}

}  // namespace keepfront
