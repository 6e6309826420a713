#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "framework/audio/AudioManager.h"
#include "game/boot/Bootstrap.h"

namespace keepfront {

// The film before the game. It ends by its time, or when the player has seen enough.
class VideoBumperObserver : public Component {
public:
    float duration = 0;  // seconds
    FIELDS(duration)

protected:
    void OnStart() override {
        PlaySound(AudioID::IntroVideoSound);
        Start(Play());
    }

    void OnUpdate() override {
        if (isVideoSkipping) return;
        if (Input::Pressed(Key::Escape) || Input::Pressed(Key::Return) || Input::Pressed(Key::KeypadEnter) ||
            Input::Pressed(Key::Space))
            SkipTheVideo();
        if (Input::ButtonHeld("Mouse ScrollWheel") || Input::MousePressed(0)) SkipTheVideo();
    }

private:
    bool isVideoSkipping = false;

    Routine Play() {
        co_await RealSeconds(duration);
        OnVideoEnd();
    }

    void SkipTheVideo() {
        isVideoSkipping = true;
        StopRoutines();
        OnVideoEnd();
    }

    void OnVideoEnd() {
        StopSound(AudioID::IntroVideoSound);
        Bootstrap::Instance()->VideoBumperCompleted();
    }
};
COMPONENT(VideoBumperObserver)

}  // namespace keepfront
