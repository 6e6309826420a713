#pragma once

#include "framework/audio/AudioContextResources.h"
#include "framework/audio/AudioEventBase.h"
#include "framework/audio/AudioID.h"
#include "framework/util/MonoSingleton.h"

#include <map>

namespace keepfront {

class Template;

// The one way to play, stop and pause sounds, and to set volumes. Every sound is an event, called by its id.
// To play one and forget it, from anywhere, use PlaySound below.
class AudioManager final : public MonoSingleton<AudioManager> {
public:
    using Callback = AudioEventBase::Callback;

    // To be awaited. Without instances the first play of each sound makes its own.
    Routine LoadContext(AudioContextID contextID, bool noInstance = false);
    void UnloadContext(AudioContextID contextID);  // nobody is told that its sounds end
    bool IsContextLoaded(AudioContextID id) const;

    // At a place in the world, if one is given: the sound stays there. Nothing comes back when nothing plays.
    AudioEventBase* Play(AudioID id, Transform* parent3D = nullptr, Callback onEndCallback = {});
    AudioEventBase* Play(std::string_view id, Transform* parent3D = nullptr, Callback onEndCallback = {});

    bool IsPlaying(AudioID id) const;

    // With no time to fade, a sound takes its own if it has one.
    void Stop(std::string_view id, float fadeOutTime = 0);
    void Stop(AudioID id, float fadeOutTime = 0);
    void Stop(AudioEventBase* event, float fadeOutTime = 0);
    void StopAllSounds(AudioContextID contextID, float fadeOutTime);
    void StopAllSounds(float fadeOutTime);

    void Pause(AudioID id);
    void Unpause(AudioID id);
    void PauseAll();
    void UnpauseAll();

    // From 0 to 1, for one of the mixer's exposed parameters.
    void SetVolume(float value, std::string_view mixerGroupName, int32_t mixer = 0);

    // Reads a sound's template anew, for those who work on it.
    Routine RefreshInstanceWithPrefab(std::string audioID, const AudioContextKeyValue& context);

protected:
    void OnInitialize() override {}

private:
    struct LoadedAudio {
        Ref<AudioEventBase> prototype;
        AssetHandle handle;  // of a packaged one
        std::vector<Ref<AudioEventBase>> ready, playing;
    };
    using Loaded = std::map<std::string, LoadedAudio, std::less<>>;

    std::optional<AudioContextResources> contextData;
    std::vector<const AudioContextKeyValue*> loadedContexts;
    Loaded loadedAudio;

    void Register(const AudioContextKeyValue& context, const AudioPathKeyValue& path, const Template* from,
                  bool noInstance, AssetHandle handle = {});
    AudioEventBase* MakePrototype(const std::string& id, const std::string& context, const Template& from);
    AudioEventBase* InstantiateEvent(LoadedAudio& audio);
    void OnAudioSourceFinished(AudioEventBase& audioEvent);

    template <class Visit>
    void VisitPlaying(LoadedAudio& audio, Visit visit);  // from the last: they may leave
    template <class Visit>
    void VisitAllPlaying(Visit visit);
};

// Plays a sound where the program has any: rules and tests need not ask.
//
//     PlaySound(AudioID::UI_Click1);
//     PlaySound(data.deathSoundId, &GetTransform());
void PlaySound(AudioID id, Transform* at = nullptr);
void PlaySound(std::string_view id, Transform* at = nullptr);
bool IsSounding(AudioID id);
void StopSound(AudioID id, float fadeOutTime = 0);
void StopSound(std::string_view id, float fadeOutTime = 0);

}  // namespace keepfront
