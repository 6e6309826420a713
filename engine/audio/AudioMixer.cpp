/*
 * Keeps a fixed set of voices and a list of volume parameters, which the game starts, stops and
 * fades from here. Callers hold a number instead of a voice: it is looked up anew by Find each
 * time, and one that no longer fits is ignored or answered with nothing. Methods that take such a
 * number or a parameter's name lock the mutex, while Find, HasEnded and Place take no lock and run
 * under their caller's.
 */
#include "engine/audio/AudioMixer.h"

#include "engine/audio/SoundWorkshop.h"
#include "engine/core/Files.h"
#include "engine/core/ProcessState.h"

#include <random>

namespace keepfront {

struct MixerState {
    AudioMixer mixer;
};
static ProcessState<MixerState> sound;
AudioMixer& AudioMixer::Instance() { return sound->mixer; }

struct SoundChance {
    Random random{static_cast<int32_t>(std::random_device{}())};
};
static ProcessState<SoundChance> chance;
Random& AudioMixer::Chance() { return chance->random; }

// Music that has ended goes on for so long: whoever plays it again loses no sample.
constexpr double Overrun = 0.2 * AudioMixer::Rate;

AudioMixer::AudioMixer() {
    // The order counts: GroupGain finds the first ones by the number of their group and
    // MusicAsideVolume as the last. A new name at the end would take its place.
    for (const char* name : {"GameSoundsVolume", "UISoundsVolume", "MusicVolume", "MusicWaveVolume",
                             "MusicDangerVolume", "MusicAsideVolume"})
        parameters.push_back({name});
    for (size_t layer = 3; layer < 5; layer++)
        parameters[layer].decibels = -80, parameters[layer].gain = parameters[layer].target = 0;
}

// -- voices -----------------------------------------------------------------------------

AudioMixer::Playing* AudioMixer::Find(Voice voice) {
    // The remainder gives the slot. The serial must match too, or an old number would reach
    // whoever has the slot now. 0 is no voice.
    Playing& found = voices[voice % Voices];
    return voice && found.serial == voice && found.sound ? &found : nullptr;
}

size_t AudioMixer::Length(const Playing& voice) {
    if (!voice.isSilent) return voice.sound->takes[voice.take].size() / 2;
    return static_cast<size_t>(voice.sound->length * Rate);
}

bool AudioMixer::HasEnded(const Playing& voice) const {
    return voice.isEnding || voice.position >= static_cast<double>(Length(voice));
}

void AudioMixer::Release(Playing& voice) {
    voice.sound = nullptr;
    voice.serial = 0;
}

AudioMixer::Voice AudioMixer::Play(const Start& start, Voice last) {
    std::scoped_lock lock(mutex);
    if (Playing* before = Find(last)) {
        const bool runsOn = before->sound == start.sound && !start.sound->family && !before->isEnding;
        if (runsOn && HasEnded(*before)) {
            // Music played again within its overrun goes on without a seam: at frame 48100 of
            // 48000 it returns to 100 and keeps its number.
            before->position -= static_cast<double>(Length(*before));
            return last;
        }
        before->isEnding = true;
    }

    SoundData& sound = *start.sound;
    int others = 0;
    Playing *free = nullptr, *softest = nullptr;  // of its family
    for (Playing& voice : voices) {
        if (!voice.sound) {
            free = &voice;
        } else if (!voice.isEnding && voice.sound->family == sound.family) {
            others++;
            if (!softest || voice.sound->loudness < softest->sound->loudness) softest = &voice;
        }
    }
    const bool isMusic = !sound.family;
    if (!free || (!isMusic && clock - sound.lastStart < sound.family->gap)) return 0;
    if (!isMusic && others >= sound.family->voices) {
        // Only a strictly softer voice gives way, judged by the loudness of the recipes, not by
        // distance or volume.
        if (softest->sound->loudness >= sound.loudness) return 0;
        softest->isEnding = true;
        others--;
    }

    sound.lastStart = clock;
    *free = Playing{.sound = start.sound,
                    .group = start.group,
                    .position = -start.delay * Rate,
                    .step = start.pitch,
                    .volume = start.volume};
    // If there were 32 voices, count 3 in slot 5 would give 101, and 101 % 32 is 5 again, as Find
    // needs it.
    free->serial = ++lastSerial * Voices + static_cast<uint64_t>(free - voices.data());
    free->isSilent = !sound.isReady;
    if (sound.isReady && !isMusic) {  // never the same take twice
        // The draw has one number less and steps over the last take: of 3 takes with 1 heard last,
        // 0 stays 0 and 1 becomes 2.
        const auto count = static_cast<int32_t>(sound.takes.size());
        const int32_t next = count > 1 ? AudioMixer::Chance().Integer(count - 1) : 0;
        free->take = sound.lastTake = next >= sound.lastTake && count > 1 ? next + 1 : next;
    }
    Place(*free, start, isMusic ? 0 : others);
    return free->serial;
}

void AudioMixer::Place(Playing& voice, const Start& start, int others) const {
    // The more of a family play, the softer the next one starts: with 3 others at about 0.62. Only
    // the new voice is touched here.
    voice.level = std::pow(others + 1.0f, -0.35f);
    if (!start.isInWorld) return;
    const float distance = start.distance, side = std::clamp(start.side, -1.0f, 1.0f) * 0.6f;
    voice.level /= 1 + std::pow(distance / 10, 1.2f);
    // The squares add up to 2 for any side, and as side ends at 0.6, neither ear falls silent:
    // fully right gives about 0.63 and 1.26.
    voice.left = std::sqrt(1 - side), voice.right = std::sqrt(1 + side);
    voice.dull = std::exp(-2 * synth::Pi * 18000 * std::exp(-distance / 9) / Rate);
    // Rises from -20 dB close by to its cap of -10 dB at a distance of about 14.
    voice.fog = synth::Gain(std::min(-20 + 0.7f * distance, -10.0f));
}

void AudioMixer::Stop(Voice voice) {
    std::scoped_lock lock(mutex);
    // Only a mark: the slot stays taken until Release, but IsPlaying says no at once.
    if (Playing* found = Find(voice)) found->isEnding = true;
}

void AudioMixer::Pause(Voice voice, bool paused) {
    std::scoped_lock lock(mutex);
    if (Playing* found = Find(voice)) found->isPaused = paused;
}

void AudioMixer::SetVolume(Voice voice, float volume) {
    std::scoped_lock lock(mutex);
    if (Playing* found = Find(voice)) found->volume = volume;
}

bool AudioMixer::IsPlaying(Voice voice) {
    std::scoped_lock lock(mutex);
    const Playing* found = Find(voice);
    return found && !HasEnded(*found);
}

float AudioMixer::Position(Voice voice) {
    std::scoped_lock lock(mutex);
    const Playing* found = Find(voice);
    // The clamp hides a delay, which lies below 0, and the overrun of music, which lies past the
    // end.
    return found ? static_cast<float>(std::clamp(found->position, 0.0, double(Length(*found))) / Rate) : 0;
}

int AudioMixer::PlayingCount() {
    std::scoped_lock lock(mutex);
    return static_cast<int>(
        std::ranges::count_if(voices, [&](auto& one) { return one.sound && !HasEnded(one); }));
}

// What has begun while nobody listened was never made.
void AudioMixer::SetDevice(bool has) {
    std::scoped_lock lock(mutex);
    hasDevice = has;
    for (const Playing& voice : voices) {
        if (has && voice.sound) SoundWorkshop::Instance().Order(voice.sound);
    }
}

// -- parameters -----------------------------------------------------------------------------

static float GainOf(float decibels) { return decibels <= -80 ? 0 : synth::Gain(decibels); }

bool AudioMixer::SetParameter(std::string_view name, float decibels, float seconds) {
    std::scoped_lock lock(mutex);
    const auto found = std::ranges::find(parameters, name, &Parameter::name);
    if (found == parameters.end()) return false;
    found->decibels = decibels;
    found->target = GainOf(decibels);
    // Fades are linear in gain, not in decibels, and start from where the gain is now: from 1 to
    // silence in 2 s is 0.5 a second. The floor of 0.02 s also keeps a time of 0 from dividing by
    // zero.
    found->speed = std::abs(found->target - found->gain) / std::max(seconds, 0.02f);
    return true;
}

std::optional<float> AudioMixer::GetParameter(std::string_view name) {
    std::scoped_lock lock(mutex);
    const auto found = std::ranges::find(parameters, name, &Parameter::name);
    if (found == parameters.end()) return {};
    return found->decibels;
}

void AudioMixer::MoveParameters(float seconds) {
    for (Parameter& one : parameters) {
        const float most = one.speed * seconds;
        // The clamp lets the last step land on the target instead of going past it.
        one.gain += std::clamp(one.target - one.gain, -most, most);
    }
}

float AudioMixer::GroupGain(AudioGroup group) const {
    const float aside = group == AudioGroup::Music ? parameters.back().gain : 1;
    return parameters[static_cast<size_t>(group)].gain * aside;
}

std::unique_ptr<AudioMixerSnapshot> AudioMixerSnapshot::LoadAsset(const std::string& name) {
    const std::string file = "sounds/snapshots/" + name + ".json";
    const std::optional<std::string> text = ReadFile(Folders::Content() / file);
    if (!text) return nullptr;
    auto snapshot = std::make_unique<AudioMixerSnapshot>();
    ReadText(*text, snapshot->parameters, file);
    return snapshot;
}

void AudioMixerSnapshot::TransitionTo(float seconds) const {
    // Each parameter is set under a lock of its own. Names that the mixer doesn't know are passed
    // over, and parameters that the snapshot doesn't name stay as they are.
    for (auto& [name, decibels] : parameters) AudioMixer::Instance().SetParameter(name, decibels, seconds);
}

}  // namespace keepfront
