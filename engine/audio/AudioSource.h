#pragma once

#include "engine/audio/AudioMixer.h"
#include "engine/scene/SceneObject.h"

namespace keepfront {

// Plays a clip from where its object stands.
class AudioSource final : public Component {
public:
    Ref<AudioClip> clip;
    AudioGroup group = AudioGroup::GameSounds;
    float volume = 1, pitch = 1;
    bool isInWorld = false;  // farther away it is softer and duller, and comes from its side
    bool loop = false, playOnAwake = false;
    FIELDS(clip, group, volume, pitch, isInWorld, loop, playOnAwake)

    void Play(float delay = 0);
    void Stop();
    void Pause(bool paused);
    void SetVolume(float volume);

    bool IsPlaying() const;  // also while it waits or is paused
    float Position() const;  // seconds

protected:
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override { Stop(); }

private:
    AudioMixer::Voice voice = 0;
    bool isWanted = false;
};

// Where the player listens: at the point that the main camera looks at.
class AudioListener final : public Component {
public:
    Ref<SceneObject> focus;
    FIELDS(focus)

    // In tiles, and from -1 on the left to 1.
    struct Place {
        float distance = 0, side = 0;
    };
    static Place PlaceOf(const Vector3& position);

protected:
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace keepfront
