#pragma once

#include "engine/core/Json.h"
#include "framework/audio/AudioID.h"

namespace keepfront {

// A sound of a context: its event's id, and the template that it is made of.
struct AudioPathKeyValue {
    std::string assetName, path;
};

// In content, the sounds of a context stand under the template that they share:
//
//     "PathList": { "sounds/Shot": ["EminusM4Sound1", "MachineGunTestSound"] }
struct AudioPathList : std::vector<AudioPathKeyValue> {};
void ReadJson(const JsonReader& from, AudioPathList& list);

struct AudioContextKeyValue {
    std::string name;
    AudioLoadingType loadingType = AudioLoadingType::Resources;
    bool unique = false;       // its loading unloads all others that are unique
    std::string snapshot;      // the mixer's, once the context is there
    float transitionTime = 0;  // seconds
    AudioPathList PathList;
    FIELDS(name, loadingType, unique, snapshot, transitionTime, PathList)
};

// All contexts: content/sounds/AudioResources.json.
struct AudioContextResources {
    std::vector<AudioContextKeyValue> contexts;
    FIELDS(contexts)

    static AudioContextResources Load(std::vector<std::string>* mistakes = nullptr);
    const AudioContextKeyValue* Find(std::string_view name) const;
};

// One line for each mistake: sounds that the code names and no context lists, templates and recipes that are
// missing or wrong.
std::vector<std::string> CheckSounds();

}  // namespace keepfront
