#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/audio/synth/Synth.h"

#include <condition_variable>
#include <deque>
#include <filesystem>
#include <map>
#include <mutex>
#include <nlohmann/json.hpp>
#include <thread>

namespace keepfront {

// Knows the recipes of a folder, and makes samples of them on a thread of its own.
class SoundWorkshop {
public:
    explicit SoundWorkshop(const std::filesystem::path& folder);
    ~SoundWorkshop();

    static SoundWorkshop& Instance();

    // Nothing when there is no such recipe.
    std::shared_ptr<SoundData> Find(const std::string& name) const;
    std::vector<std::string> Names() const;

    void Order(const std::shared_ptr<SoundData>& sound);
    // Here and now: for tools and tests.
    void Make(
        SoundData& sound, const synth::IsUnwanted& isUnwanted = [] { return false; }) const;

    // Makes each sound once on trial, and lists every mistake.
    std::vector<std::string> Check() const;

private:
    struct Entry {
        std::shared_ptr<const SoundFamily> family;  // of music none
        Json recipe;
    };
    std::vector<std::string> mistakes;
    Json materials, instruments;
    std::map<std::string, Entry> recipes;

    std::mutex mutex;
    std::condition_variable_any ordered;
    std::deque<std::weak_ptr<SoundData>> orders;  // whoever has lost interest lets go
    std::jthread worker;

    Json Load(const std::filesystem::path& file);
    void Complete(const std::string& id, Json& recipe);
    void CompleteLines(const std::string& id, Json& score);
    void MakeMusic(SoundData& sound, const Json& score, const synth::IsUnwanted& isUnwanted) const;
    void Work(const std::stop_token& stop);
};

}  // namespace keepfront
