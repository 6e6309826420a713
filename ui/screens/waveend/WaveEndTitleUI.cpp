/*
 * Moves the banner of a wave's end by code. The intro is a routine that poses the words and the
 * light anew from its own clock on each frame, and then tells its listeners that it is over. The
 * change to the incoming wave shakes and flashes the banner instead. The speed is read on each
 * frame, so it can be raised while the intro runs.
 */
#include "ui/screens/waveend/WaveEndTitleUI.h"

#include "engine/core/Time.h"
#include "engine/ui/RectTransform.h"

namespace keepfront {

COMPONENT(WaveEndTitleUI)

// The words fall into their place, and a light runs out from under them.
void WaveEndTitleUI::ShowIntro(float time) {
    auto part = [time](float from, float length) {
        return Eased(Easing::OutCubic, std::clamp((time - from) / length, 0.0f, 1.0f));
    };
    float fallen = part(0, 0.22f);
    waveExterminatedTMP->GetTransform().SetLocalScale(Vector3(1 + 0.7f * (1 - fallen)));
    Color color = waveExterminatedTMP->GetColor();
    color.a = fallen;
    waveExterminatedTMP->SetColor(color);
    light->GetTransform().SetLocalScale({part(0.18f, 0.45f), 1, 1});
}

Routine WaveEndTitleUI::Intro(bool isProud) {
    constexpr float Burst = 0.2f, Length = 1.6f;
    bool hasBurst = !isProud;
    for (float time = 0; time < Length; time += Time::RealDelta() * speed) {
        ShowIntro(time);
        if (time >= Burst && !std::exchange(hasBurst, true)) confetti->Play();
        co_await FrameEnd{};
    }
    // The loop stops short of the full length, so the end pose is set once more before the
    // listeners go on from it.
    ShowIntro(Length);
    onAnimationFinished();
}

void WaveEndTitleUI::SetStateToIncoming() {
    Tween::Value(this, 1, 0, shakeDuration,
                 [this](float left) {
                     // By default fifty swings in four seconds; the factor left shrinks them to
                     // nothing, so the banner ends upright.
                     float turn = std::sin((1 - left) * static_cast<float>(vibratoValue) * 2 * Pi) * left;
                     victoryRect->GetTransform().SetLocalRotation(Euler(0, 0, turn));
                 })
        .Ease(Easing::Linear)
        .InRealTime()
        .Play();
    Start(Flash());
}

void WaveEndTitleUI::DimLight() { Tween::Scale(light->GetTransform(), {0, 1, 1}, 0.3f).InRealTime().Play(); }

Routine WaveEndTitleUI::Flash() {
    constexpr float Sudden = 0.12f;
    waveExterminatedTMP->CrossFadeColor(incomingColor, Sudden);
    co_await RealSeconds(Sudden);
    waveExterminatedTMP->CrossFadeColor({}, colorChangeDuration);
}

}  // namespace keepfront
