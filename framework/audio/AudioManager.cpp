/*
 * Loads contexts of sounds and plays, stops and pauses the events in them. LoadContext registers a
 * prototype for each sound, from which instances are cloned. An instance wanders between two lists
 * of its LoadedAudio: Play moves it from ready to playing, and its OnEventFinished callback brings
 * it back through OnAudioSourceFinished. A sound can be played only once its context has
 * registered it. The free functions at the end do the same work for callers without a manager at
 * hand, and do nothing while there is none.
 */
#include "framework/audio/AudioManager.h"

#include "engine/core/Log.h"
#include "engine/scene/Template.h"
#include "framework/logging/LoggingExtensions.h"

namespace keepfront {

COMPONENT(AudioManager)

// -- contexts ---------------------------------------------------------------------------

Routine AudioManager::LoadContext(AudioContextID contextID, bool noInstance) {
    const std::string name(NameOf(contextID));
    // Read once and then kept: loadedContexts points into it, so replacing it would leave those
    // pointers dangling.
    if (!contextData) contextData = AudioContextResources::Load();
    if (IsContextLoaded(contextID)) {
        LogNormal(*this, "Audio Context [{}] is already loaded.", name);
        co_return;
    }
    const AudioContextKeyValue* context = contextData->Find(name);
    if (!context) {
        Log::Error("Audio Context [{}] was not found.", name);
        co_return;
    }
    if (context->unique) {
        // Goes over a copy, because UnloadContext erases from loadedContexts.
        for (const AudioContextKeyValue* other : std::vector(loadedContexts)) {
            if (other->unique) UnloadContext(*ValueOf<AudioContextID>(other->name));
        }
    }
    loadedContexts.push_back(context);  // at once: a second call while this one waits changes nothing
    if (context->loadingType == AudioLoadingType::Resources) {
        for (const AudioPathKeyValue& one : context->PathList)
            Register(*context, one, Template::Load(one.path), noInstance);
    } else {
        // Shared with the callbacks, so they have somewhere to write even if this routine is gone
        // by then.
        auto handles = std::make_shared<std::vector<std::optional<AssetHandle>>>(context->PathList.size());
        for (size_t i = 0; i < handles->size(); i++) {
            Assets::Open<Template>(context->PathList[i].path,
                                   [handles, i](AssetHandle handle) { (*handles)[i] = handle; });
        }
        // All were opened before the first wait, so the time it takes is that of the slowest, not
        // the sum.
        for (const auto& handle : *handles) {
            while (!handle) co_await NextFrame();
        }
        for (size_t i = 0; i < handles->size(); i++) {
            const AssetHandle& handle = *(*handles)[i];
            // UnloadContext may have run during the wait. Registering now would bring back sounds
            // of a context that no longer counts as loaded.
            if (std::ranges::count(loadedContexts, context)) {
                Register(*context, context->PathList[i], static_cast<Template*>(handle.asset), noInstance,
                         handle);
            } else {
                Assets::Release(handle);  // unloaded in the meantime
            }
        }
    }
    if (context->snapshot.empty()) co_return;
    if (const auto* snapshot = Assets::Load<AudioMixerSnapshot>(context->snapshot))
        snapshot->TransitionTo(context->transitionTime);
}

void AudioManager::Register(const AudioContextKeyValue& context, const AudioPathKeyValue& path,
                            const Template* from, bool noInstance, AssetHandle handle) {
    // Takes over the handle in either case: it is released here on failure, or kept in loadedAudio
    // until UnloadContext. When an id is there already, the first one stays.
    if (!from || loadedAudio.contains(path.assetName)) {
        Log::Error("Audio event [{}] of context [{}] has no template, or is there already.", path.assetName,
                   context.name);
        if (handle.asset) Assets::Release(handle);
        return;
    }
    LoadedAudio& audio = loadedAudio[path.assetName];
    audio.prototype = MakePrototype(path.assetName, context.name, *from);
    audio.handle = handle;
    // An entry without a prototype stays in the map, and Play treats it as not loaded. With
    // noInstance there is only the prototype, and Play clones the first instance when it is
    // needed.
    if (!audio.prototype || noInstance) return;
    for (int32_t i = 0; i < audio.prototype->baseInstanceCount; i++) InstantiateEvent(audio);
}

// Many sounds share a template: each gets its own copy, with its name, and its clip where none is set.
AudioEventBase* AudioManager::MakePrototype(const std::string& id, const std::string& context,
                                            const Template& from) {
    // The prototype hangs under an object of its own that is inactive before the template is
    // instantiated. UnloadContext relies on this parent and destroys the two together.
    SceneObject* waiting = SceneObject::Create(id, &GetTransform());
    waiting->SetActive(false);
    SceneObject* made = from.Instantiate(&waiting->transform);
    AudioEventBase* event = made ? made->Get<AudioEventBase>() : nullptr;
    if (!event) return nullptr;
    // Must equal the key in loadedAudio: OnAudioSourceFinished finds the entry by the event's id,
    // and the clones take it from here.
    made->name = event->id = id;
    event->context = context;
    for (AudioSource* source : made->GetAllInChildren<AudioSource>(true)) {
        // This is how sounds with a common template come to differ: a source without a clip gets
        // the one called like the event.
        if (!source->clip) source->clip = Assets::Load<AudioClip>(id);
        const bool isMusic = source->group == AudioGroup::Music;
        if (source->clip && !isMusic) source->clip->Prepare();  // music only when it is wanted
    }
    return event;
}

AudioEventBase* AudioManager::InstantiateEvent(LoadedAudio& audio) {
    SceneObject& prototype = audio.prototype->GetObject();
    // The clone goes directly under the manager, outside the inactive parent, so the prototype
    // itself must be inactive for its copy to begin that way. Play activates it.
    prototype.SetActive(false);
    SceneObject* made = Clone(prototype, &GetTransform());
    audio.ready.emplace_back(made->Get<AudioEventBase>());
    return audio.ready.back();
}

void AudioManager::UnloadContext(AudioContextID contextID) {
    const std::string_view name = NameOf(contextID);
    if (!IsContextLoaded(contextID)) return;
    for (auto entry = loadedAudio.begin(); entry != loadedAudio.end();) {
        LoadedAudio& audio = entry->second;
        if (!audio.prototype || audio.prototype->context != name) {
            ++entry;
            continue;
        }
        // Instances go first, then the prototype, and the template's handle last, so the asset is
        // not released while copies of it are still there.
        for (auto* list : {&audio.ready, &audio.playing}) {
            for (AudioEventBase* one : *list) {
                if (one) DestroyNow(&one->GetObject());
            }
        }
        DestroyNow(&audio.prototype->GetTransform().Parent()->object);
        if (audio.handle.asset) Assets::Release(audio.handle);
        // Erasing yields the next entry; only entries that are kept advance the iterator
        // themselves.
        entry = loadedAudio.erase(entry);
    }
    std::erase_if(loadedContexts, [&](auto* one) { return one->name == name; });
}

bool AudioManager::IsContextLoaded(AudioContextID id) const {
    return std::ranges::any_of(loadedContexts, [&](auto* one) { return one->name == NameOf(id); });
}

Routine AudioManager::RefreshInstanceWithPrefab(std::string audioID, const AudioContextKeyValue& context) {
    const auto path = std::ranges::find(context.PathList, audioID, &AudioPathKeyValue::assetName);
    // Both checks come before loadedAudio is touched, so a failure leaves the sound as it was.
    if (path == context.PathList.end()) throw std::runtime_error("the context lacks " + audioID);
    const std::unique_ptr<Template> fresh = Template::LoadAsset(path->path);
    if (!fresh) throw std::runtime_error("there is no template " + path->path);
    LoadedAudio& audio = loadedAudio[audioID];
    audio.prototype = MakePrototype(audioID, context.name, *fresh);
    // With no instance ready, the next Play clones the new prototype.
    audio.ready.clear();
    audio.playing.clear();
    co_return;
}

// -- playing ------------------------------------------------------------------------------

static std::string_view IdOf(AudioID id) { return EnumItems<AudioID>()[static_cast<size_t>(id)].name; }
// Both forms mean that no sound is wanted, so Play and Stop return without logging anything.
static bool IsNone(std::string_view id) { return id.empty() || id == "None"; }

AudioEventBase* AudioManager::Play(AudioID id, Transform* parent3D, Callback onEndCallback) {
    return Play(IdOf(id), parent3D, std::move(onEndCallback));
}

AudioEventBase* AudioManager::Play(std::string_view id, Transform* parent3D, Callback onEndCallback) {
    if (IsNone(id)) return nullptr;
    const auto found = loadedAudio.find(id);
    if (found == loadedAudio.end() || !found->second.prototype) {
        Log::Error("Could not play SFX [{}] because the context wasn't loaded.", id);
        return nullptr;
    }
    LoadedAudio& audio = found->second;
    const MultiSoundBehaviourType behaviour = audio.prototype->multiSoundBehaviourType;
    if (!audio.playing.empty() && behaviour == MultiSoundBehaviourType::IgnoreNew) return nullptr;
    // Goes through Stop by id, so a sound with fadeOut still fades over its own time while the new
    // one starts. One without it finishes at once, and its instance is ready again for the lines
    // below.
    if (!audio.playing.empty() && behaviour == MultiSoundBehaviourType::CancelPrevious) Stop(id, 0);

    // The list grows on demand: baseInstanceCount is how many instances there are at first, not a
    // limit.
    if (audio.ready.empty()) InstantiateEvent(audio);
    // Taken from the front, while finished ones join at the back, so the instances take turns.
    const Ref<AudioEventBase> event = audio.ready.front();
    audio.ready.erase(audio.ready.begin());
    // Must come before event->Play(), and so must the callbacks: an AudioSnapshotEvent, or an
    // event without a clip, finishes within that call, and OnAudioSourceFinished then has to find
    // it here.
    audio.playing.push_back(event);
    // The position is copied once; the sound does not follow parent3D afterwards.
    if (parent3D) event->GetTransform().SetPosition(parent3D->Position());
    event->GetObject().SetActive(true);
    event->ForceNoLoopAndPlayOnAwake();
    event->OnEventFinished = [this](AudioEventBase& one) { OnAudioSourceFinished(one); };
    event->onEndCallback = std::move(onEndCallback);
    event->Play();
    // May have finished already, so callers should not take it for granted that it is still
    // playing.
    return event;
}

bool AudioManager::IsPlaying(AudioID id) const {
    const auto found = loadedAudio.find(IdOf(id));
    // Paused events and those fading out count as well, since they leave the list only when they
    // finish.
    return found != loadedAudio.end() && !found->second.playing.empty();
}

void AudioManager::OnAudioSourceFinished(AudioEventBase& audioEvent) {
    const auto found = loadedAudio.find(audioEvent.id);
    // Without an entry there is no list to return the instance to.
    if (found == loadedAudio.end()) return;
    std::erase(found->second.playing, Ref<AudioEventBase>(&audioEvent));
    found->second.ready.emplace_back(&audioEvent);
    // Whoever moved the instance under another object while it played must not keep it: it would
    // go when that object is destroyed.
    if (audioEvent.GetTransform().Parent() != &GetTransform())
        audioEvent.GetTransform().SetParent(&GetTransform());
}

// -- stopping, pausing ------------------------------------------------------------------------

template <class Visit>
void AudioManager::VisitPlaying(LoadedAudio& audio, Visit visit) {
    // Backwards, because a visit may finish the event and so erase it from this list. With three
    // playing, the removal of index 2 leaves 0 and 1 where they were.
    for (size_t i = audio.playing.size(); i-- > 0;) {
        if (i >= audio.playing.size()) continue;  // who was told has stopped others, too
        if (AudioEventBase* one = audio.playing[i]) visit(*one);
    }
}

template <class Visit>
void AudioManager::VisitAllPlaying(Visit visit) {
    // A visit must not unload a context, as that would erase entries from the map being walked.
    for (auto& [id, audio] : loadedAudio) VisitPlaying(audio, visit);
}

void AudioManager::Stop(std::string_view id, float fadeOutTime) {
    if (IsNone(id)) return;
    const auto found = loadedAudio.find(id);
    if (found == loadedAudio.end())
        return LogNormal(*this, "Audio event {} was not stopped because it is not playing", id);
    VisitPlaying(found->second, [&](AudioEventBase& one) {
        // Here 0 means "as the sound prescribes": with fadeOut and a fadeOutTime of 1.5, Stop(id,
        // 0) fades for 1.5 seconds and Stop(id, 3) for 3. StopAllSounds and Stop with an event
        // pass their time on unchanged, so 0 cuts at once there.
        one.Stop(fadeOutTime == 0 && one.fadeOut ? one.fadeOutTime : fadeOutTime);
    });
}

void AudioManager::Stop(AudioID id, float fadeOutTime) { Stop(IdOf(id), fadeOutTime); }
void AudioManager::Stop(AudioEventBase* event, float fadeOutTime) {
    if (event) event->Stop(fadeOutTime);
}

void AudioManager::StopAllSounds(AudioContextID contextID, float fadeOutTime) {
    VisitAllPlaying([&](AudioEventBase& one) {
        if (one.context == NameOf(contextID)) one.Stop(fadeOutTime);
    });
}
void AudioManager::StopAllSounds(float fadeOutTime) {
    VisitAllPlaying([&](AudioEventBase& one) { one.Stop(fadeOutTime); });
}

static auto Pausing(bool pause) {
    return [pause](AudioEventBase& one) { one.Pause(pause); };
}

void AudioManager::Pause(AudioID id) {
    // The instances stay in playing while paused, which is how Unpause finds them again.
    if (const auto found = loadedAudio.find(IdOf(id)); found != loadedAudio.end())
        VisitPlaying(found->second, Pausing(true));
}
void AudioManager::Unpause(AudioID id) {
    if (const auto found = loadedAudio.find(IdOf(id)); found != loadedAudio.end())
        VisitPlaying(found->second, Pausing(false));
}
void AudioManager::PauseAll() { VisitAllPlaying(Pausing(true)); }
void AudioManager::UnpauseAll() { VisitAllPlaying(Pausing(false)); }

// The one mixer is there from the beginning: a volume set early is in force when the first sound plays.
void AudioManager::SetVolume(float value, std::string_view mixerGroupName, int32_t mixer) {
    // 1 gives 0 dB, 0.5 about -12 dB. The floor of 0.01 makes -80 dB the lowest value and keeps
    // the logarithm away from 0, where it would be infinite.
    const float decibels = 40 * std::log10(std::max(value, 0.01f));
    // Index 0 is the only mixer; any other is logged without touching a parameter.
    if (mixer != 0 || !AudioMixer::Instance().SetParameter(mixerGroupName, decibels))
        Log::Error("Mixer {} has no parameter {}.", mixer, mixerGroupName);
}

// -- from anywhere ------------------------------------------------------------------------------

static AudioManager* Present() { return AudioManager::IsInstanceNull() ? nullptr : AudioManager::Instance(); }

void PlaySound(std::string_view id, Transform* at) {
    if (AudioManager* manager = Present()) manager->Play(id, at);
}
void PlaySound(AudioID id, Transform* at) { PlaySound(IdOf(id), at); }
bool IsSounding(AudioID id) {
    const AudioManager* manager = Present();
    // Without a manager the answer is false, the same as for a sound that is not playing.
    return manager && manager->IsPlaying(id);
}
void StopSound(std::string_view id, float fadeOutTime) {
    // Ends in Stop by id, so a time of 0 leaves the fade to the sound's own settings.
    if (AudioManager* manager = Present()) manager->Stop(id, fadeOutTime);
}
void StopSound(AudioID id, float fadeOutTime) { StopSound(IdOf(id), fadeOutTime); }

}  // namespace keepfront
