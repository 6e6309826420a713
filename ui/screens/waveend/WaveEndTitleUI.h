#pragma once

#include "engine/animation/Tween.h"
#include "engine/scene/Template.h"
#include "engine/ui/Label.h"
#include "ui/toolkit/effects/Confetti.h"

namespace keepfront {

// The line that tells of a wave: first, large in the middle, of the one that is won; then in its place above,
// of the next one.
class WaveEndTitleUI : public UiBehaviour {
public:
    Ref<RectTransform> victoryRect;
    Ref<Label> waveExterminatedTMP;
    Ref<RectTransform> light;  // under the words, while they celebrate
    Ref<Confetti> confetti;
    float shakeDuration = 4, colorChangeDuration = 2;
    int vibratoValue = 50;
    Color incomingColor{1, 0, 0, 1};  // of its first moment
    Event<> onAnimationFinished;
    FIELDS(victoryRect, waveExterminatedTMP, light, confetti, shakeDuration, colorChangeDuration,
           vibratoValue, incomingColor, onAnimationFinished)

    void PlayIntro(bool isProud) { Start(Intro(isProud)); }  // then confetti flies
    void SetAnimatorSpeed(float value) { speed = value; }
    void DimLight();
    void SetStateToIncoming();

private:
    float speed = 1;

    Routine Intro(bool isProud);
    Routine Flash();
    void ShowIntro(float time);
};

}  // namespace keepfront
