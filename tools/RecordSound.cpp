// Records what a scene sounds like, and draws it:
//
//     record-sound OUT.wav [--scene NAME] [--seconds N]   a scene as it is; the title without a name
//     record-sound OUT.wav --wave [--speed N]             a wave and its end, as a player hears them
//         --run Progress.gd                               that of a saved run
//     record-sound OUT.wav --sounds NAME...               single sounds, one after another
//
// Beside OUT.wav stands OUT.png: time runs to the right, pitch rises from 40 Hz to 14 kHz, bright is loud.

#include "engine/Program.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/SoundWorkshop.h"
#include "engine/audio/synth/Loudness.h"
#include "engine/core/Files.h"
#include "engine/core/Time.h"
#include "engine/platform/Window.h"
#include "engine/render/Image.h"
#include "engine/scene/World.h"
#include "game/Services.h"
#include "game/data/player/BlueprintData.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/flow/GameRoundService.h"
#include "game/meta/ProgressDataService.h"
#include "game/rules/CurrenciesService.h"
#include "tools/FingerPlayer.h"
#include "tools/GameStart.h"
#include "tools/RunPlayer.h"
#include "tools/ScriptedHands.h"

#include <complex>
#include <fstream>
#include <iostream>
#include <unistd.h>

using namespace keepfront;
using Samples = std::vector<float>;

constexpr float Frame = 1.0f / 30;

// Writes 16-bit stereo from interleaved floats, left before right. The raw bytes of each number go
// out as they lie in memory, which suits the format on a little-endian machine.
static void WriteWave(const std::filesystem::path& path, const Samples& sound) {
    const auto bytes = static_cast<uint32_t>(sound.size() * 2);
    std::ofstream out(path, std::ios::binary);
    // The type of the value decides how many bytes are written: 16u gives four, uint16_t(1) gives
    // two. Changing a cast shifts all that follows in the header.
    const auto put = [&](auto value) { out.write(reinterpret_cast<const char*>(&value), sizeof value); };
    // The size after RIFF leaves out the first 8 of the 44 header bytes, hence 36 plus the
    // samples.
    out << "RIFF", put(36 + bytes), out << "WAVEfmt ", put(16u), put(uint16_t(1)), put(uint16_t(2));
    put(uint32_t(AudioMixer::Rate)), put(uint32_t(AudioMixer::Rate * 4)), put(uint16_t(4)), put(uint16_t(16));
    out << "data", put(bytes);
    // Clamped before the scaling, since 1.2 would become 39320, which doesn't fit into 16 bits.
    for (float value : sound) put(static_cast<int16_t>(std::lround(std::clamp(value, -1.0f, 1.0f) * 32767)));
    // A stream stays failed once it has failed, so one look here also covers the opening and the
    // writes that have reached the file.
    if (!out) throw std::runtime_error("cannot write " + path.string());
}

// A fast Fourier transform in place. The number of values must be a power of two, as both the
// reordering and the doubling spans rely on it.
static void ToFrequencies(std::vector<std::complex<float>>& values) {
    const size_t size = values.size();
    // Brings the values into bit-reversed order, with j counting up from its highest bit. Of 8
    // values, 1 changes places with 4 and 3 with 6, while 2 stays. Swapping only when i is below j
    // keeps a pair from being swapped back.
    for (size_t i = 1, j = 0; i < size; i++) {
        size_t bit = size / 2;
        for (; j & bit; bit /= 2) j ^= bit;
        if (i < (j ^= bit)) std::swap(values[i], values[j]);
    }
    // Joins neighbouring halves into spans of 2, 4, 8 and so on, and turns the second half by a
    // growing angle before it is added.
    for (size_t span = 2; span <= size; span *= 2) {
        const auto turn = std::polar(1.0f, -2 * synth::Pi / static_cast<float>(span));
        for (size_t first = 0; first < size; first += span) {
            std::complex<float> at = 1;
            for (size_t i = first; i < first + span / 2; i++, at *= turn) {
                const auto odd = values[i + span / 2] * at;
                // The difference must be stored first, because the sum overwrites the value that
                // both need.
                values[i + span / 2] = values[i] - odd, values[i] += odd;
            }
        }
    }
}

// Paints one column for each of 1400 moments, from the 4096 frames around it. All loudness is
// gathered first, because the brightness is measured against the loudest point of the whole
// picture.
static Image Spectrogram(const Samples& sound) {
    constexpr int width = 1400, height = 420, window = 4096;
    std::vector<float> power(width * height);
    std::vector<std::complex<float>> part(window);
    const size_t frames = sound.size() / 2;
    float most = -200;
    for (int x = 0; x < width; x++) {
        const auto middle = static_cast<int64_t>(frames * x / width);
        for (int i = 0; i < window; i++) {
            const int64_t at = middle - window / 2 + i;
            // Fades the part in and out, so that its cut edges don't show up as pitches of their
            // own.
            const float shape = 0.5f - 0.5f * std::cos(2 * synth::Pi * float(i) / window);
            // The first and last columns reach beyond the sound; what lies outside counts as
            // silence.
            const bool isInside = at >= 0 && at < static_cast<int64_t>(frames);
            part[i] = isInside ? (sound[2 * at] + sound[2 * at + 1]) * shape : 0;
        }
        ToFrequencies(part);
        for (int y = 0; y < height; y++) {
            // Equal steps up the picture multiply the pitch by the same factor. The bottom row is
            // 40 Hz, the top one about 13.8 kHz.
            const float frequency = 40 * std::pow(350.0f, float(height - 1 - y) / height);
            // Rounded down to the next frequency the transform knows, so several of the lowest
            // rows show the same one.
            const auto bin = static_cast<size_t>(frequency * window / AudioMixer::Rate);
            // The tiny addend keeps silence at -180 dB, where the logarithm of 0 would be minus
            // infinity. That is still above the -200 that the maximum starts with.
            power[y * width + x] = 20 * std::log10(std::abs(part[bin]) + 1e-9f);
            most = std::max(most, power[y * width + x]);
        }
    }
    Image image(width, height);
    for (int i = 0; i < width * height; i++) {
        // The loudest point gets 1, and what is 75 dB or more below it gets 0; 30 dB below gives
        // 0.6.
        const float light = std::clamp(1 - (most - power[i]) / 75, 0.0f, 1.0f);
        // Red is full from a light of about 0.53, green follows late, and blue is strongest
        // halfway and gone at both ends. So quiet parts are dark red and the loudest are yellow;
        // 0.6 gives about 1, 0.33 and 0.33.
        const Vector3 color(std::min(1.0f, 1.9f * light), std::pow(light, 2.2f),
                            0.35f * std::sin(synth::Pi * light));
        for (int c = 0; c < 3; c++) image.pixels[4 * i + c] = static_cast<uint8_t>(255 * color[c]);
        image.pixels[4 * i + 3] = 255;
    }
    return image;
}

// Prints length, loudness and peak on one line. The samples must come in pairs, left and right, as
// the loop takes two at a time.
static void Tell(const std::string& name, const Samples& sound, float window) {
    synth::Stereo stereo;
    for (size_t i = 0; i < sound.size(); i += 2)
        stereo.left.push_back(sound[i]), stereo.right.push_back(sound[i + 1]);
    // Starts above 0, so that silence prints as -180 dB and not as minus infinity.
    float peak = 1e-9f;
    for (float value : sound) peak = std::max(peak, std::abs(value));
    std::cout << fmt::format("{:32}{:7.2f} s {:7.1f} LUFS {:7.1f} dB peak\n", name,
                             float(stereo.left.size()) / AudioMixer::Rate,
                             synth::LoudestMoment(stereo, window), 20 * std::log10(peak));
}

// Divides by the same 32767 that WriteWave multiplies with, so a packed sample comes out as it
// went in.
static Samples Unpacked(const std::vector<int16_t>& packed) {
    Samples sound(packed.size());
    for (size_t i = 0; i < packed.size(); i++) sound[i] = static_cast<float>(packed[i]) / 32767;
    return sound;
}

// Puts the wanted sounds in a row, or without names all that have a family. With a family the
// takes are alternatives: each is measured, the first is recorded. Without one they are layers of
// a piece of music, which are added up and measured once more as a whole.
static Samples RecordSounds(std::span<char*> names) {
    std::vector<std::string> wanted(names.begin(), names.end());
    SoundWorkshop& workshop = SoundWorkshop::Instance();
    if (wanted.empty()) wanted = workshop.Names();
    Samples all;
    for (const std::string& name : wanted) {
        const std::shared_ptr<SoundData> data = workshop.Find(name);
        if (!data) throw std::runtime_error("there is no sound called " + name);
        if (!data->family && names.empty()) continue;  // music only when it is named
        workshop.Make(*data);
        Samples whole;
        for (size_t i = 0; i < data->takes.size(); i++) {
            const Samples one = Unpacked(data->takes[i]);
            Tell(fmt::format("{}.{}", name, i + 1), one, data->family ? 0.4f : 3);
            if (data->family) {
                if (i == 0) whole = one;
            } else {
                // Layers may differ in length. The sum grows to the longest, and the new places
                // start at 0.
                whole.resize(std::max(whole.size(), one.size()));
                for (size_t j = 0; j < one.size(); j++) whole[j] += one[j];
            }
        }
        if (!data->family) Tell(name, whole, 3);
        all.insert(all.end(), whole.begin(), whole.end());
        // A gap between the sounds: two floats make a frame, so a quarter of the rate is an eighth
        // of a second.
        all.resize(all.size() + AudioMixer::Rate / 4);
    }
    return all;
}

// Builds two of each blueprint. Supply is filled up before every one, so the price of the last
// doesn't stop the next. The places are tried from the list until one is accepted; if none is,
// that tower is left out.
static void BuildTowers(RunPlayer& player) {
    for (const char* tower :
         {"BPCB15", "BPCB01", "BPCB07", "BPCB17", "BPCB04", "BPCB02", "BPCB03", "BPCB06"}) {
        const BlueprintData& blueprint = *BlueprintData::ResourceLoad(tower);
        for (int i = 0; i < 2; i++) {
            Services::CurrenciesService().Set(CurrencyType::Supply, 1000);
            for (const GlobalizedTilePos& place : player.BestPlaces(blueprint.GetBuildingData())) {
                if (player.Build(blueprint, place)) break;
            }
        }
    }
}

// -- a wave -------------------------------------------------------------------------------

// A board in the middle of a run, as a player has left it.
static void SaveGrownRun() {
    constexpr int32_t Round = 20;
    RunPlayer player("GREENS");
    // Prepare runs before the first check and again after each skipped wave, so the loop ends with
    // a prepared board, ready for the towers.
    for (player.Prepare(); Services::GameRoundService().roundIndex < 8; player.Prepare()) player.SkipWave();
    BuildTowers(player);
    Services::ProgressDataService().Save(Round);
}

// Goes on with the saved run by pressing what is seen.
static void SendWave(int speed) {
    using Player = FingerPlayer;
    StartAfterLessons();
    Player::WaitFor("Menu/Continue");
    Player::Wait(1);
    Player::Press("Menu/Continue");
    // A saved run may open with land to place, so any zone on offer is placed until the key for
    // the wave shows up.
    while (!Player::Find("SendWaveView")) {
        Player::Wait(2);
        if (Player::Find("ZoneExpansionView")) Player::PlaceZone();
    }
    Player::Wait(2);
    // One press less than the speed: 3 takes two presses, 1 takes none.
    for (int i = 1; i < speed; i++) Player::Press("Keys/Speed");
    Player::Press("SendWaveView/Send");
}

static float SecondsOf(const Samples& sound) { return float(sound.size() / 2) / AudioMixer::Rate; }

// With the screens, since they sound as well. When nobody says for how long, to its end and what comes then.
static Samples RecordWave(int speed, std::optional<float> seconds) {
    constexpr float Afterwards = 12;
    Samples all;
    bool isWanted = false;  // the way to the wave is none of its sound
    // Gets the sound while the frames run, so it listens from the start and drops everything until
    // the flag is set.
    AudioMixer::Instance().Record([&](std::span<const float> sound) {
        if (isWanted) all.insert(all.end(), sound.begin(), sound.end());
    });
    SendWave(speed);
    // The frames inside the last press are over by now. They must have begun the wave, because
    // without a given length the loop below ends as soon as none is in progress.
    isWanted = true;
    const GameRoundService& round = Services::GameRoundService();
    while (seconds ? SecondsOf(all) < *seconds : round.isWaveInProgress) Program::Frame(Frame);
    if (!seconds) FingerPlayer::Wait(Afterwards);
    return all;
}

static Samples RecordScene(const std::string& scene, float seconds) {
    Samples all;
    // Listens before the scene is loaded, so that its first sounds are recorded too. Whole blocks
    // are added, so the result may be a little longer than asked.
    AudioMixer::Instance().Record(
        [&](std::span<const float> sound) { all.insert(all.end(), sound.begin(), sound.end()); });
    World::LoadScene(scene);
    while (SecondsOf(all) < seconds) Program::Frame(Frame);
    return all;
}

// Used twice for a wave, with a Program::End between the two; the data folder is set anew after
// each start.
static void Begin(const std::filesystem::path& data) {
    Program::Begin();
    Time::Hold();
    Folders::SetData(data);
    Window::Open(WindowKind::Silent);
}

int main(int count, char** arguments) try {
    // A first argument that begins like an option means that the name of the file was forgotten.
    if (count < 2 || arguments[1][0] == '-') {
        std::cerr << "usage: record-sound OUT.wav [--scene NAME | --wave [--speed N] [--run FILE] | --sounds "
                     "NAME...] "
                     "[--seconds N]\n";
        return 2;
    }
    const std::filesystem::path out = arguments[1];
    std::string data = "/tmp/record-sound-XXXXXX", scene = "Boot", run;
    std::optional<std::span<char*>> sounds;
    std::optional<float> seconds;
    bool isWave = false;
    int speed = 1;
    // What follows --sounds is all taken as names and ends the loop, so other options must stand
    // before it. An option that lacks its value is passed over.
    for (int i = 2; i < count && !sounds; i++) {
        const std::string_view option = arguments[i];
        if (option == "--wave") isWave = true;
        if (option == "--speed" && i + 1 < count) speed = std::stoi(arguments[++i]);
        if (option == "--run" && i + 1 < count) run = arguments[++i];
        if (option == "--scene" && i + 1 < count) scene = arguments[++i];
        if (option == "--seconds" && i + 1 < count) seconds = std::stof(arguments[++i]);
        if (option == "--sounds") sounds = std::span(arguments + i + 1, arguments + count);
    }
    // mkdtemp fills in the name within data itself, so from here on data is the real folder.
    Begin(mkdtemp(data.data()));
    // A wave needs two programs in a row on one folder. The first grows and saves a board, unless
    // a saved run was given, which is copied in once that program has ended. The second finds the
    // save as a returning player would.
    if (isWave) {
        if (run.empty()) SaveGrownRun();
        Program::End();
        if (!run.empty()) {
            std::filesystem::create_directories(data + "/SaveFolder");
            std::filesystem::copy_file(run, data + "/SaveFolder/Progress.gd");
        }
        Begin(data);
    }
    // Named sounds go before a wave, and a wave before a scene. RecordSounds prints its own
    // measurements, so the line below skips them.
    const Samples sound = sounds   ? RecordSounds(*sounds)
                          : isWave ? RecordWave(speed, seconds)
                                   : RecordScene(scene, seconds.value_or(20));
    if (!sounds) Tell(isWave ? "a wave" : scene, sound, 3);
    WriteWave(out, sound);
    // The extension is changed on a copy of the path.
    Spectrogram(sound).Write(std::filesystem::path(out).replace_extension(".png"));
    Program::End();
    std::filesystem::remove_all(data);
} catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
}
