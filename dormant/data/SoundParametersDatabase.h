#pragma once

#include "engine/audio/AudioClip.h"
#include "framework/data/ManagedSubData.h"

namespace keepfront {

struct SoundDatabaseEntry {
    Ref<AudioClip> sound;
    int32_t maxNumberOfInstances = 0;
    float volume = 0, pitch = 0;
    FIELDS(sound, maxNumberOfInstances, volume, pitch)
};

// What designers note about single sounds. The mixer goes by their families; tools may read this.
class SoundParametersDatabase final : public ManagedSubData {
public:
    static constexpr const char* SOUND_PARAMETERS_DATA_PATH = "Data/Sound/SoundParametersDatabase";

    std::vector<SoundDatabaseEntry> soundEntries;
    FIELDS(soundEntries)

    // Nothing when nobody has written any.
    static SoundParametersDatabase* ResourceLoadSoundParameters() {
        return Assets::Load<SoundParametersDatabase>(SOUND_PARAMETERS_DATA_PATH);
    }
    static std::unique_ptr<SoundParametersDatabase> LoadAsset(const std::string& path);

    // By the names of their clips. Of two with one name the first counts.
    std::map<std::string, SoundDatabaseEntry> GetSoundEntries() const;
};

}  // namespace keepfront
