#pragma once

#include "engine/animation/Tween.h"
#include "engine/ui/Canvas.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

// The eye key of a screen that covers the board. As long as it is on, the screen lifts its veil and steps
// aside, and the player can look round and touch the board.
class BoardPeek : public UiBehaviour {
public:
    Ref<StyledToggle> peekToggle;
    Ref<CanvasGroup> veil, content;
    float fadeDuration = 0.25f;
    bool answersSpace = true;
    Event<bool> onPeek;
    FIELDS(peekToggle, veil, content, fadeDuration, answersSpace, onPeek)

    static void ClosePanels();  // that lie over the board, and would lie over the screen
    void FadeTo(float weight);  // the veil and the screen on it
    bool Back();                // to the screen, if it had stepped aside

protected:
    void OnWake() override;
    void OnUpdate() override;

private:
    TweenHandle fading;

    void Peek(bool isPeeking);
};

}  // namespace keepfront
