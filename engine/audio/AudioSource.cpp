/*
 * Ties a component to a voice of the mixer and works out how far away and on which side a point in
 * the world is heard. A source keeps only the voice's handle, and its place is taken once in Play,
 * so a sound already begun doesn't follow its object. The listener enabled last serves all
 * sources.
 */
#include "engine/audio/AudioSource.h"

#include "engine/core/ProcessState.h"
#include "engine/render/Camera.h"

namespace keepfront {

COMPONENT(AudioSource)
COMPONENT(AudioListener)

void AudioSource::OnEnable() {
    if (playOnAwake) Play();
}

void AudioSource::Play(float delay) {
    if (!clip) return;
    clip->Prepare();
    AudioMixer::Start start{
        .sound = clip->Data(), .group = group, .volume = volume, .pitch = pitch, .delay = delay};
    if (isInWorld) {
        const AudioListener::Place place = AudioListener::PlaceOf(GetTransform().Position());
        start.isInWorld = true, start.distance = place.distance, start.side = place.side;
    }
    voice = AudioMixer::Instance().Play(start, voice);
    // Set even when the mixer gave no voice: a looping source then tries again at its next update.
    isWanted = loop;
}

void AudioSource::OnUpdate() {
    if (isWanted && !IsPlaying()) Play();
}

void AudioSource::Stop() {
    isWanted = false;
    if (voice) AudioMixer::Instance().Stop(std::exchange(voice, 0));
}

void AudioSource::Pause(bool paused) { AudioMixer::Instance().Pause(voice, paused); }

void AudioSource::SetVolume(float value) {
    volume = value;
    AudioMixer::Instance().SetVolume(voice, value);
}

bool AudioSource::IsPlaying() const { return voice && AudioMixer::Instance().IsPlaying(voice); }
float AudioSource::Position() const { return voice ? AudioMixer::Instance().Position(voice) : 0; }

// -- the listener ---------------------------------------------------------------------------

static ProcessState<Ref<AudioListener>> listener;

void AudioListener::OnEnable() { *listener = this; }
void AudioListener::OnDisable() {
    // If another listener has been enabled since, it stays.
    if (*listener == this) *listener = nullptr;
}

AudioListener::Place AudioListener::PlaceOf(const Vector3& position) {
    const AudioListener* here = *listener;
    const Camera* camera = here ? here->Get<Camera>() : nullptr;
    if (!camera || !here->focus) return {};
    const Vector3 focus = here->focus->transform.Position(), eye = here->GetTransform().Position();
    // Half the height of the view at the focus: from 10 tiles away with a field of 60 degrees it
    // is 5.8, so a point 10.4 tiles to the right has side 1. Half of it is added to the distance,
    // which makes even a sound at the focus farther when the camera draws back.
    const float halfHeight = glm::distance(eye, focus) * std::tan(glm::radians(camera->fieldOfView / 2));
    const float side =
        glm::dot(position - focus, here->GetTransform().Right()) / std::max(halfHeight * 1.8f, 1.0f);
    return {glm::distance(position, focus) + halfHeight / 2, side};
}

}  // namespace keepfront
