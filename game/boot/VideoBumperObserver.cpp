/*
 * Runs the intro film and its sound. OnStart subscribes to the film's end and starts the sound,
 * while OnUpdate watches for a key or the mouse. Both the natural end and a skip lead to
 * OnVideoEnd, which stops the sound and lets Bootstrap go on.
 */
#include "engine/animation/Timeline.h"
#include "engine/input/Input.h"
#include "framework/audio/AudioManager.h"
#include "game/boot/Bootstrap.h"

namespace keepfront {

// Plays the film before the game, until it ends or the player has seen enough.
class VideoBumperObserver : public Component {
public:
    Ref<Timeline> videoPlayer;
    FIELDS(videoPlayer)

protected:
    void OnStart() override {
        videoPlayer->onEnd.Add(this, [this] { OnVideoEnd(); });
        PlaySound(AudioID::IntroVideoSound);
    }

    void OnUpdate() override {
        // After a skip this component may still be updated, and input in later frames must not end
        // the film again.
        if (isVideoSkipping) return;
        if (Input::Pressed(Key::Escape) || Input::Pressed(Key::Return) || Input::Pressed(Key::KeypadEnter) ||
            Input::Pressed(Key::Space))
            SkipTheVideo();
        if (Input::ButtonHeld("Mouse ScrollWheel") || Input::MousePressed(0)) SkipTheVideo();
    }

private:
    bool isVideoSkipping = false;

    void SkipTheVideo() {
        isVideoSkipping = true;
        videoPlayer->Stop();
        OnVideoEnd();
    }

    void OnVideoEnd() {
        StopSound(AudioID::IntroVideoSound);
        Bootstrap::Instance()->VideoBumperCompleted();
    }
};
COMPONENT(VideoBumperObserver)

}  // namespace keepfront
