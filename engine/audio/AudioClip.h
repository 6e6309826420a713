#pragma once

#include "engine/core/Asset.h"

#include <atomic>

namespace keepfront {

// What sounds of one kind have in common.
struct SoundFamily {
    std::string name;
    float loudness = -20;  // of the loudest 0.4 s, in LUFS
    int32_t takes = 1;     // variations of each sound
    int32_t voices = 4;    // at once; who comes later is not missed, unless it is louder than one of them
    float gap = 0;         // seconds in which the same sound isn't heard again
    float duck = 0;        // dB by which it pushes back world and music
    FIELDS(loudness, takes, voices, gap, duck)
};

// The samples of a sound, made beside the game: nobody waits for them. Left and right in turn.
struct SoundData {
    std::string name;
    std::shared_ptr<const SoundFamily> family;  // none: it is music
    float length = 0;                           // seconds
    float loudness = 0;                         // as its recipe wants it, in LUFS
    std::vector<std::vector<int16_t>> takes;    // of music: its layers, which run in step
    std::atomic<int> layers = 0;                // of music: how many are there already
    std::atomic<bool> isReady = false;          // from then on nothing changes here

    double lastStart = -9;  // the mixer's own notes
    int32_t lastTake = -1;
};

// A sound by its name: one of the recipes in content/sounds.
class AudioClip final : public Asset {
public:
    static std::unique_ptr<AudioClip> LoadAsset(const std::string& name);

    float Length() const { return data->length; }

    // Makes its samples soon, or lets them go.
    void Prepare();
    void Unload();

    const std::shared_ptr<SoundData>& Data() const { return data; }

    // The names of all recipes, and what is wrong with them.
    static std::vector<std::string> Names();
    static std::vector<std::string> Check();

private:
    std::shared_ptr<SoundData> data;
};

// The layers of music, in this order.
enum class MusicLayer { Calm, Wave, Danger };

}  // namespace keepfront
