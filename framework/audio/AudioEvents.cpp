/*
 * Gives each kind of sound its own way to play on top of AudioEventBase. The kinds with sources
 * first restore them, then call BeginPlay and PlayTargetSource, and from then on OnUpdate watches
 * for the end of the current source. AudioSequence moves on to its next source there, while the
 * others loop or finish. AudioSnapshotEvent has no source and finishes within Play.
 */
#include "framework/audio/AudioEvents.h"

#include "engine/core/Random.h"

namespace keepfront {

COMPONENT(AudioEvent)
COMPONENT(AudioRandom)
COMPONENT(AudioSequence)
COMPONENT(AudioSnapshotEvent)

static void ForceNoLoop(AudioSource* source) {
    // Looping is the event's work, in LoopOrFinish: a source that loops by itself would not stop,
    // and HasSourceEnded waits for just that.
    if (source) source->loop = source->playOnAwake = false;
}

// -- one source ---------------------------------------------------------------------------

void AudioEvent::Play() {
    targetSource = audioSource;
    if (audioSource) Restore(*audioSource, original);
    BeginPlay();
    PlayTargetSource();
}

void AudioEvent::ForceNoLoopAndPlayOnAwake() { ForceNoLoop(audioSource); }

void AudioEvent::OnUpdate() {
    if (HasSourceEnded()) LoopOrFinish();
}

// -- one of several ---------------------------------------------------------------------------

void AudioRandom::Play() {
    // Runs parallel to container; resizing keeps the originals recorded by earlier plays.
    originals.resize(container.size());
    for (size_t i = 0; i < container.size(); i++) {
        if (container[i].audioSource) Restore(*container[i].audioSource, originals[i]);
    }
    BeginPlay();
    // Pick still needs the previous targetSource to avoid a repeat, so nothing may reset it before
    // this. A loop comes through Play as well and draws anew each round.
    targetSource = Pick();
    PlayTargetSource();
}

// Without any weight the last one answers: an event that plays nothing would never end.
AudioSource* AudioRandom::Pick() const {
    const auto weightOf = [&](const AudioRandomWeight& one) {
        // A single source is exempt, or a factor of 1 would leave it no weight at all.
        const bool isRepeat = container.size() > 1 && one.audioSource == targetSource;
        const float keep = isRepeat ? 1 - std::clamp(avoidRepeatFactor, 0.0f, 1.0f) : 1;
        return static_cast<float>(one.weight) * keep;
    };
    float sum = 0;
    for (const AudioRandomWeight& one : container) sum += weightOf(one);
    const float drawn = AudioMixer::Chance().Range(0.0f, sum);
    AudioSource* last = nullptr;
    float passed = 0;
    for (const AudioRandomWeight& one : container) {
        const float weight = weightOf(one);
        passed += weight;
        // Weights 1 and 3 with factor 0.5, the second played last: they count as 1 and 1.5, the
        // sum is 2.5, and a draw of 1.2 passes the first and takes the second. The strict
        // comparison keeps entries of weight 0 from being drawn.
        if (drawn < passed) return one.audioSource;
        if (weight > 0) last = one.audioSource;
    }
    // Reached when the draw equals the sum, or when no weight is positive. In the second case this
    // is null, and ContinueTargetSource logs an error and finishes the event.
    return last;
}

void AudioRandom::ForceNoLoopAndPlayOnAwake() {
    for (const AudioRandomWeight& one : container) ForceNoLoop(one.audioSource);
}

void AudioRandom::OnUpdate() {
    if (HasSourceEnded()) LoopOrFinish();
}

// -- one after another ----------------------------------------------------------------------------

void AudioSequence::Play() {
    originals.resize(sequence.size());
    for (size_t i = 0; i < sequence.size(); i++) {
        if (sequence[i]) Restore(*sequence[i], originals[i]);
    }
    currentSource = 0;
    targetSource = sequence.empty() ? nullptr : sequence.front();
    BeginPlay();
    PlayTargetSource();
}

void AudioSequence::ForceNoLoopAndPlayOnAwake() {
    for (AudioSource* one : sequence) ForceNoLoop(one);
}

void AudioSequence::OnUpdate() {
    if (!HasSourceEnded()) return;
    // A stopped sequence must not go on to its next source. Adding 1 on the left, instead of
    // subtracting it from the size, keeps an empty sequence from wrapping round.
    if (stopped || currentSource + 1 >= sequence.size()) return LoopOrFinish();
    targetSource = sequence[++currentSource];
    // Skips BeginPlay: for the watchers it is still the same event, and the delay drawn at its
    // start applies again.
    ContinueTargetSource();
}

bool AudioSequence::ShouldInitiateFadeout(const AudioSource& source) const {
    // Only the last source fades out at its end; those before it lead straight into the next.
    return currentSource + 1 == sequence.size() && AudioEventBase::ShouldInitiateFadeout(source);
}

// -- the mixer -----------------------------------------------------------------------------------------

void AudioSnapshotEvent::Play() {
    if (snapshot) snapshot->TransitionTo(transitionTime);
    FinishEvent();
}

}  // namespace keepfront
