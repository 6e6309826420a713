#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/audio/synth/Fog.h"
#include "engine/core/Random.h"

#include <mutex>

namespace keepfront {

// Which volume a sound follows. Signals and the world follow one.
ENUM(AudioGroup, GameSounds, UISounds, Music)

// Values of some of the mixer's parameters, by their names, in dB: content/sounds/snapshots/NAME.json.
class AudioMixerSnapshot final : public Asset {
public:
    std::map<std::string, float> parameters;

    static std::unique_ptr<AudioMixerSnapshot> LoadAsset(const std::string& name);
    void TransitionTo(float seconds) const;
};

// All that sounds at once becomes one. It runs on the sound device's thread; without a device the program's
// clock drives it, and nobody hears the result.
//
// Exposed parameters, in dB: GameSoundsVolume, UISoundsVolume, MusicVolume, the layers of music
// MusicWaveVolume, MusicDangerVolume, and MusicAsideVolume for all music while something else matters.
class AudioMixer {
public:
    static constexpr int Voices = 64;
    static constexpr int Rate = 48000;

    static AudioMixer& Instance();

    // Sounds vary by a generator of their own: what is heard changes nothing that is seen.
    static Random& Chance();

    struct Start {
        std::shared_ptr<SoundData> sound;
        AudioGroup group = AudioGroup::GameSounds;
        float volume = 1, pitch = 1, delay = 0;
        bool isInWorld = false;  // then:
        float distance = 0;      // in tiles, from the point that the player looks at
        float side = 0;          // -1 is left
    };
    using Voice = uint64_t;  // 0 is none

    // None when its family is busy with sounds as loud, or the same one has just begun. `last` is what the
    // source played before: music that has run into its next round goes on in it.
    Voice Play(const Start& start, Voice last = 0);
    void Stop(Voice voice);
    void Pause(Voice voice, bool paused);
    void SetVolume(Voice voice, float volume);
    bool IsPlaying(Voice voice);
    float Position(Voice voice);  // seconds
    int PlayingCount();

    // False when there is no such parameter.
    bool SetParameter(std::string_view name, float decibels, float seconds = 0);
    std::optional<float> GetParameter(std::string_view name);

    // The next frames, left and right in turn.
    void Render(std::span<float> out);
    // As much time passes as if it had been heard.
    void Advance(float seconds);

    // Whether samples are worth making: a device plays, or somebody records.
    bool IsHeard() const { return hasDevice || recorder; }
    bool IsRecorded() const { return bool(recorder); }
    void SetDevice(bool has);
    // Hears what the program's clock lets pass. Sounds are made when they are played: not a beat is lost.
    void Record(std::function<void(std::span<const float>)> to) { recorder = std::move(to); }

private:
    static constexpr int Block = 256;
    static constexpr int Layers = 3;

    struct Playing {
        std::shared_ptr<SoundData> sound;
        uint64_t serial = 0;
        AudioGroup group{};
        size_t take = 0;
        double position = 0;  // in samples; below 0 it waits
        double step = 1;
        float volume = 1, level = 1;        // asked for by its source; its own among the others
        float left = 1, right = 1;          // by its place
        float dull = 0, fog = 0;            // by its distance
        float heldLeft = 0, heldRight = 0;  // of the low-pass
        std::array<float, Layers> gain{};   // at the end of the last block
        bool isNew = true, isPaused = false, isEnding = false, isSilent = false;
    };
    struct Parameter {
        std::string name;
        float decibels = 0, gain = 1, target = 1, speed = 0;  // of its gain, by second
    };

    std::mutex mutex;
    std::array<Playing, Voices> voices;
    uint64_t lastSerial = 0;
    double clock = 0;  // seconds
    std::vector<Parameter> parameters;
    float duck = 1, limit = 1;
    synth::Fog fog{2.0f, 5200};
    std::array<float, Block> sendLeft{}, sendRight{};
    float fogLeft = 0;  // seconds for which it still rings
    std::vector<float> recorded;

    std::atomic<bool> hasDevice = false;
    std::function<void(std::span<const float>)> recorder;

    AudioMixer();
    friend struct MixerState;

    Playing* Find(Voice voice);
    static size_t Length(const Playing& voice);
    bool HasEnded(const Playing& voice) const;
    void Release(Playing& voice);
    void Place(Playing& voice, const Start& start, int others) const;
    float GroupGain(AudioGroup group) const;

    void MixBlock(std::span<float> out);
    void Mix(Playing& voice, std::span<float> out, float ducked);
    void MixTake(Playing& voice, std::span<const int16_t> samples, size_t layer, float target,
                 std::span<float> out);
    void AddFog(std::span<float> out);
    void Limit(std::span<float> out);
    void MoveParameters(float seconds);
    void MoveOn(Playing& voice, size_t frames);
};

}  // namespace keepfront
