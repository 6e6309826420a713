#pragma once

#include "game/board/pointer/ClickableCollider.h"

#include <array>

namespace keepfront {

// Finds what lies under the pointer, and tells it of hovers, presses and clicks. A click is a press and a
// release over the same object; with a finger, a short tap.
class MouseCollisionManager : public Component {
public:
    ClickableCollider* CurrentHover() const { return currentHover; }

protected:
    void OnUpdate() override;

private:
    static constexpr float tapTimeThreshold = 0.2f;  // seconds

    Ref<ClickableCollider> currentHover;
    std::array<Ref<ClickableCollider>, 2> buttonsPressed;  // on what: 0 left, 1 right
    Ref<ClickableCollider> clicked;                        // hears of it in the next frame
    float touchTime = 0;
    Vector2 pressPlace{};
    bool isDrag = false;

    void NoticeDrag();
    void HandleMouse(ClickableCollider* pointed);
    void Press(int button, ClickableCollider* pointed);
    void Release(int button, ClickableCollider* pointed);
    void HandleTouch(ClickableCollider* pointed);
    void MoveHover(ClickableCollider* to);
    static Routine NextFrameDown(Ref<ClickableCollider> pressed);
};

}  // namespace keepfront
