/*
 * Carries one sound through a play, from start to end. A subclass chooses targetSource, and
 * BeginPlay and PlayTargetSource reset the flags, draw the delay and start the source. In each
 * frame the subclass asks HasSourceEnded and, after its last source, calls LoopOrFinish. Both a
 * natural end and Stop lead to FinishEvent, which tells the callbacks that the instance is free.
 * Sources must go through Restore before a play, since the random volume and pitch are written
 * onto the source itself.
 */
#include "framework/audio/AudioEventBase.h"

#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"

namespace keepfront {

static ProcessState<AudioEventBase::Watchers> watchers;
AudioEventBase::Watchers& AudioEventBase::Watch() { return *watchers; }

static const std::string& ClipName(const AudioSource* source) {
    static const std::string missing = "Missing clip!";
    return source && source->clip ? source->clip->name : missing;
}

void AudioEventBase::Restore(AudioSource& source, std::optional<Original>& original) {
    // The first call records the values, later ones write them back. With volume 0.8 and
    // randomVolume 0.1 each play draws from 0.7 to 0.9; without the reset the next draw would
    // start from the last result and drift.
    if (!original) original = Original{source.volume, source.pitch};
    source.volume = original->volume;
    source.pitch = original->pitch;
}

void AudioEventBase::GenerateRandomDelayTime() {
    randomTime = randomStart ? AudioMixer::Chance().Range(randomStartLow, randomStartHigh) : 0;
}

void AudioEventBase::BeginPlay() {
    // Instances are used again, so the flags of the previous play must go first.
    stopped = fadeOutStarted = isPaused = false;
    GenerateRandomDelayTime();
    Watch().OnEventPlayed(id, nextIsLoop);
}

void AudioEventBase::PlayTargetSource() {
    ContinueTargetSource();
    // Without a clip ContinueTargetSource has finished the event, hence the test of isPlaying. A
    // loop fades in only on its first round.
    if (isPlaying && FadeIn() && !nextIsLoop) fades.push_back(Start(ExecuteFadeIn()));
}

void AudioEventBase::ContinueTargetSource() {
    if (!targetSource || !targetSource->clip) {
        Log::Error("Could not play AudioID {} because it has no clip!", id);
        isPlaying = false;
        return FinishEvent();
    }
    Random& random = AudioMixer::Chance();
    AudioSource& source = *targetSource;
    source.volume = random.Range(source.volume - randomVolume, source.volume + randomVolume);
    source.pitch = random.Range(source.pitch - randomPitch, source.pitch + randomPitch);
    source.Play(randomTime);
    isPlaying = true;
    Watch().OnClipPlayed(source.clip->name, randomTime);
}

// -- fades ------------------------------------------------------------------------------

Routine AudioEventBase::ExecuteFadeIn() {
    AudioSource& source = *targetSource;
    // Taken after the random variation, so the fade ends at the volume drawn for this play.
    const float volume = source.volume;
    source.SetVolume(0);
    if (randomTime > 0) co_await Seconds(randomTime);
    for (float time = 0; time <= fadeInTime; time += Time::Delta()) {
        // With fadeInTime 0 the loop still runs once, at time 0; this avoids 0 / 0 and gives full
        // volume.
        const float part = fadeInTime > 0 ? time / fadeInTime : 1;
        // Quadratic: halfway through, part is 0.5 and the volume a quarter of its goal.
        source.SetVolume(volume * std::min(part * part, 1.0f));
        co_await NextFrame();
    }
    source.SetVolume(volume);
}

Routine AudioEventBase::ExecuteFadeOut(Ref<AudioSource> source, float seconds, bool finishOnFadeOut) {
    const float volume = source->volume;
    for (float time = 0; time <= seconds; time += Time::Delta()) {
        const float part = time / seconds;
        source->SetVolume(volume * (1 - std::min(part * part, 1.0f)));
        co_await NextFrame();
    }
    // Stop(0) ends the event and, through FinishEvent, stops this very fade, so nothing may follow
    // it. Otherwise the source runs on in silence until HasSourceEnded sees its end.
    if (finishOnFadeOut) {
        Stop(0);
    } else {
        source->SetVolume(0);
    }
}

void AudioEventBase::StopFades() {
    for (const RoutineHandle& fade : std::exchange(fades, {})) fade.Stop();
}

bool AudioEventBase::ShouldInitiateFadeout(const AudioSource& source) const {
    if (stopped || !fadeOut || fadeOutStarted || looping) return false;
    // A clip of 10 seconds with fadeOutTime 2 begins to fade at second 8.
    return source.Position() >= source.clip->Length() - fadeOutTime;
}

// -- the end --------------------------------------------------------------------------------

void AudioEventBase::Stop(float fadeOutTime) {
    // A stop with a fade comes through here twice, now and when the fade is over; the watchers
    // hear of it once.
    if (!std::exchange(stopped, true)) Watch().OnEventStopped(id);
    if (fadeOutTime > 0 && targetSource) {
        fadeOutStarted = true;
        fades.push_back(Start(ExecuteFadeOut(targetSource, fadeOutTime, true)));
    } else {
        StopTargetSource();
        FinishEvent();
    }
}

void AudioEventBase::StopTargetSource() {
    if (targetSource) targetSource->Stop();
    Watch().OnClipStopped(ClipName(targetSource));
}

// Whoever is told may play this very instance again: nothing may follow the calls.
void AudioEventBase::FinishEvent() {
    StopFades();
    isPlaying = false;
    GetObject().SetActive(false);
    // Taken out before the calls, so that callbacks set by a new play from within them are not
    // wiped. The manager's goes first: it makes the instance available again before the second is
    // told.
    const Callback first = std::exchange(OnEventFinished, nullptr),
                   second = std::exchange(onEndCallback, nullptr);
    if (first) first(*this);
    if (second) second(*this);
}

void AudioEventBase::Pause(bool pause) {
    isPaused = pause;
    if (targetSource) targetSource->Pause(pause);
}

bool AudioEventBase::HasSourceEnded() {
    // A paused source must not be taken for one that has ended.
    if (!isPlaying || isPaused || !targetSource) return false;
    if (ShouldInitiateFadeout(*targetSource)) {
        fadeOutStarted = true;
        fades.push_back(Start(ExecuteFadeOut(targetSource, fadeOutTime, false)));
    }
    return !targetSource->IsPlaying();
}

void AudioEventBase::LoopOrFinish() {
    if (!looping || stopped) return FinishEvent();
    // A fade left over from the last round would go on changing the volume of the new one.
    StopFades();
    RestartLoop();
}

void AudioEventBase::RestartLoop() {
    nextIsLoop = true;
    Play();
    nextIsLoop = false;
}

}  // namespace keepfront
