#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/core/Event.h"
#include "framework/audio/AudioID.h"

namespace keepfront {

// A sound as designers describe it: its sources, and how they are played. The AudioManager keeps several
// instances of each; one is active while it plays, and reports its end.
class AudioEventBase : public Component {
public:
    using Callback = std::function<void(AudioEventBase&)>;

    std::string id;       // also the name of its object
    std::string context;  // that lists it
    int32_t baseInstanceCount = 1;
    MultiSoundBehaviourType multiSoundBehaviourType = MultiSoundBehaviourType::CancelPrevious;
    bool fadeIn = false, fadeOut = false, randomStart = false;
    float fadeInTime = 1, fadeOutTime = 1;          // seconds
    float randomStartLow = 1, randomStartHigh = 1;  // seconds before it starts
    float randomVolume = 0, randomPitch = 0;        // to both sides
    bool looping = false;
    FIELDS(id, context, baseInstanceCount, multiSoundBehaviourType, fadeIn, fadeOut, randomStart, fadeInTime,
           fadeOutTime, randomStartLow, randomStartHigh, randomVolume, randomPitch, looping)

    // What goes on with all sounds, for those who watch.
    struct Watchers {
        Event<const std::string&, bool> OnEventPlayed;  // the event, and whether it plays on in a loop
        Event<const std::string&> OnEventStopped;
        Event<const std::string&, float> OnClipPlayed;  // the clip, and the seconds until it starts
        Event<const std::string&> OnClipStopped;
    };
    static Watchers& Watch();

    virtual void Play() = 0;
    virtual void Stop(float fadeOutTime);
    virtual void ForceNoLoopAndPlayOnAwake() = 0;
    virtual void Pause(bool pause);
    virtual void FinishEvent();

    bool FadeIn() const { return fadeIn && !FadeInBlocked; }
    bool IsPlaying() const { return isPlaying; }
    AudioSource* TargetSource() const { return targetSource; }
    void ForceLooping(bool value) { looping = value; }

    // Told once, the manager first; both are forgotten before they are called.
    Callback OnEventFinished, onEndCallback;
    bool FadeInBlocked = false;

protected:
    // What a source was like when the event first played it. Each play begins from there.
    struct Original {
        float volume = 1, pitch = 1;
    };
    static void Restore(AudioSource& source, std::optional<Original>& original);

    bool isPaused = false, isPlaying = false, fadeOutStarted = false, stopped = false;
    bool nextIsLoop = false;  // while a loop starts again
    float randomTime = 0;     // seconds until the source starts
    Ref<AudioSource> targetSource;

    virtual void StopTargetSource();
    virtual bool ShouldInitiateFadeout(const AudioSource& source) const;

    void GenerateRandomDelayTime();
    void BeginPlay();         // the first steps of every play
    void PlayTargetSource();  // and fades it in where that is due
    void ContinueTargetSource();
    void StopFades();

    // The step of a frame: true when the source has come to its end.
    bool HasSourceEnded();
    // After the last source: starts anew in a loop, or finishes.
    void LoopOrFinish();
    virtual void RestartLoop();

private:
    std::vector<RoutineHandle> fades;

    Routine ExecuteFadeIn();
    Routine ExecuteFadeOut(Ref<AudioSource> source, float seconds, bool finishOnFadeOut);
};

}  // namespace keepfront
