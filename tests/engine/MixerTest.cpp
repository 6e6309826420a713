/*
 * Listens to the mixer's output as numbers and checks clicks, loudness and limits, and also what
 * SoundWorkshop makes from its recipes. Tests start voices with Play, then call Listen, which
 * renders the next stretch and appends it to heard; Peak, Loudness and LargestStep measure that
 * record. Time passes for the mixer only as far as Listen asks for it. Sounds come either from the
 * workshop or from Hum, a plain wave whose steps are known.
 */
#include "engine/audio/AudioMixer.h"
#include "engine/audio/SoundWorkshop.h"
#include "engine/audio/synth/Loudness.h"
#include "engine/core/Files.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

class MixerTest : public testing::Test {
protected:
    Stage stage;
    AudioMixer& mixer = AudioMixer::Instance();
    std::vector<float> heard;

    static std::shared_ptr<SoundData> Make(const std::string& name) {
        std::shared_ptr<SoundData> sound = SoundWorkshop::Instance().Find(name);
        SoundWorkshop::Instance().Make(*sound);
        return sound;
    }
    // A wave that goes round without a step.
    static std::shared_ptr<SoundData> Hum(float length) {
        auto sound = std::make_shared<SoundData>();
        sound->length = length;
        auto& samples = sound->takes.emplace_back(size_t(length * AudioMixer::Rate) * 2);
        // Left and right alternate, and i / 2 rounds down to give both the same moment.
        for (size_t i = 0; i < samples.size(); i++)
            samples[i] = int16_t(8000 * std::sin(2 * synth::Pi * 100 * float(i / 2) / AudioMixer::Rate));
        sound->layers = 1;
        sound->isReady = true;
        return sound;
    }
    void Listen(float seconds) {
        const size_t before = heard.size();
        // The record has to grow first, since the mixer writes straight into its new end.
        heard.resize(before + size_t(seconds * AudioMixer::Rate) * 2);
        mixer.Render(std::span(heard).subspan(before));
    }
    float Peak() const {
        float peak = 0;
        for (float value : heard) peak = std::max(peak, std::abs(value));
        return peak;
    }
    // Mean square in decibels over both channels. At least that many seconds must have been heard
    // before, or the start of the range wraps round and nothing is summed.
    float Loudness(float seconds) const {  // of the last ones, in dB
        float sum = 0;
        const size_t count = size_t(seconds * AudioMixer::Rate) * 2;
        for (size_t i = heard.size() - count; i < heard.size(); i++) sum += heard[i] * heard[i];
        return 10 * std::log10(sum / float(count));
    }
    // Compares each value with the one two before it, the previous one of the same channel. from
    // counts pairs and must be at least 1, or the look back would leave the record.
    float LargestStep(size_t from = 1) const {
        float step = 0;
        for (size_t i = 2 * from; i < heard.size(); i++)
            step = std::max(step, std::abs(heard[i] - heard[i - 2]));
        return step;
    }
};

TEST_F(MixerTest, MusicGoesRoundWithoutAClick) {
    const AudioMixer::Start hum{.sound = Hum(0.5f), .group = AudioGroup::Music};
    AudioMixer::Voice voice = mixer.Play(hum);
    for (int round = 0; round < 3; round++) {
        while (mixer.IsPlaying(voice)) Listen(0.033f);
        // The end is noticed between two pieces of 0.033 s, so it may lie a little back by now.
        // Passing the old voice tells the mixer what the new one continues.
        voice = mixer.Play(hum, voice);  // as late as the next frame
    }
    EXPECT_LT(LargestStep(), 0.0045f);  // that of the wave itself
    mixer.SetVolume(voice, 0.2f);
    Listen(0.1f);
    mixer.Stop(voice);
    // The voice counts as over at once, although its sound still fades; the next 1.5 s must bring
    // it to silence without a step.
    EXPECT_FALSE(mixer.IsPlaying(voice));
    Listen(1.5f);
    EXPECT_LT(LargestStep(), 0.0045f) << "nor when it is turned down, or stopped";
    EXPECT_LT(std::abs(heard.back()), 1e-4f);
    EXPECT_GT(Peak(), 0.2f);
}

TEST_F(MixerTest, ManyShotsNeverClip) {
    std::vector<std::shared_ptr<SoundData>> shots;
    for (const char* name : {"HowitzerCannonImpactSound1", "SanctionCannonShotSound1", "EminusM4Sound1",
                             "WaveStartSirenSound1", "EnemyDeath5", "HQDamagedSound1"})
        shots.push_back(Make(name));
    int refused = 0;
    for (int i = 0; i < 600; i++) {
        // Six sounds against seven distances: after 42 shots each sound has come from each
        // distance once.
        const auto& shot = shots[size_t(i) % shots.size()];
        // A refused shot gives an empty voice, which ! turns into 1. The 600 shots fill two
        // seconds.
        refused += !mixer.Play({.sound = shot, .isInWorld = true, .distance = float(i % 7)});
        Listen(1.0f / 300);
    }
    EXPECT_GT(refused, 300) << "of 300 a second most are left out";
    EXPECT_LE(Peak(), 0.892f);
    // Without this a silent mixer would pass the limit above.
    EXPECT_GT(Peak(), 0.1f);
}

TEST_F(MixerTest, SignalsPushBackTheRest) {
    const AudioMixer::Start hum{.sound = Hum(10), .group = AudioGroup::Music};
    mixer.Play(hum);
    Listen(0.5f);
    const float before = Loudness(0.2f);
    const std::shared_ptr<SoundData> siren = Make("WaveStartSirenSound1");
    // A siren that could be heard would add to the measured loudness and hide how far the music
    // goes down.
    for (int16_t& sample : siren->takes[0]) sample = 0;  // only its weight
    mixer.Play({.sound = siren});
    Listen(0.6f);
    // The last 0.2 of 0.6 s are measured, when the music has already sunk by 7 dB; three seconds
    // later it must be back.
    EXPECT_NEAR(Loudness(0.2f) - before, -7, 0.5f);
    Listen(3);
    EXPECT_NEAR(Loudness(0.2f) - before, 0, 0.5f);
}

TEST_F(MixerTest, AScreenPushesBackAllMusicAlsoWhatBeginsMeanwhile) {
    mixer.Play({.sound = Hum(10), .group = AudioGroup::Music});
    Listen(0.5f);
    const float before = Loudness(0.2f);
    mixer.SetParameter("MusicAsideVolume", -16.5f);
    Listen(0.5f);
    EXPECT_NEAR(Loudness(0.2f) - before, -16.5f, 0.5f);
    // Eleven seconds have passed by the end of this, so the first hum of ten is over and the next
    // one starts while the parameter is still set.
    Listen(10);
    mixer.Play({.sound = Hum(10), .group = AudioGroup::Music});
    Listen(0.5f);
    EXPECT_NEAR(Loudness(0.2f) - before, -16.5f, 0.5f);
    mixer.SetParameter("MusicAsideVolume", 0);
    Listen(0.5f);
    EXPECT_NEAR(Loudness(0.2f), before, 0.5f);
}

// Every sound as loud as its family wants, without a click, and quick where it answers somebody.
TEST_F(MixerTest, SoundsAreAsLoudAsTheirFamily) {
    for (const char* name : {"EminusM4Sound1", "PlaceTower", "UI_Click1", "SmallMortarImpactSound1"}) {
        const std::shared_ptr<SoundData> sound = Make(name);
        for (const auto& take : sound->takes) {
            synth::Stereo stereo;
            for (size_t i = 0; i < take.size(); i += 2) {
                stereo.left.push_back(float(take[i]) / 32767);
                stereo.right.push_back(float(take[i + 1]) / 32767);
            }
            EXPECT_NEAR(synth::LoudestMoment(stereo), sound->family->loudness, 2.1) << name;
            // A sound that begins or ends far from zero would click. The first left and last right
            // value together may reach 130 of 32767, about 0.4 %.
            EXPECT_LT(std::abs(take.front()) + std::abs(take.back()), 130) << name;
        }
    }
}

TEST_F(MixerTest, MusicThatNobodyWantsAnyMoreIsNotFinished) {
    const std::shared_ptr<SoundData> music = SoundWorkshop::Instance().Find("Music_Menu");
    int bars = 0;
    // Make asks this question while it works. From the sixth time on the answer is to stop; the
    // limit below allows some more calls, but not the whole piece.
    SoundWorkshop::Instance().Make(*music, [&] { return ++bars > 5; });
    EXPECT_FALSE(music->isReady);
    EXPECT_LT(bars, 30);
}

TEST_F(MixerTest, ALineOfMusicTakesOverTheTuneOfAnother) {
    const std::string first = R"("a": { "sound": "harp", "loudness": -20, "melody": { "A": "1 5" } })";
    const auto write = [&](const std::string& name, const std::string& second) {
        WriteFile(
            stage.folder / "music" / name,
            fmt::format(R"({{ "bar": 1, "form": "A", "chords": {{ "A": "D" }}, "lines": {{ {}, {} }} }})",
                        first, second));
    };
    std::filesystem::create_directories(stage.folder / "music");
    for (const char* file : {"instruments.json", "materials.json"})
        std::filesystem::copy_file(Folders::Content() / "sounds" / file, stage.folder / file);
    write("Short.json", R"("b": { "like": "a", "sound": "horn" })");
    write("Whole.json", R"("b": { "sound": "horn", "loudness": -20, "melody": { "A": "1 5" } })");
    write("Wrong.json", R"("b": { "like": "nobody", "sound": "horn", "loudness": -20 })");

    // A workshop of its own over the test's folder, which therefore needs its own instruments and
    // materials beside the music.
    const SoundWorkshop workshop(stage.folder);
    const auto played = [&](const std::string& name) {
        const std::shared_ptr<SoundData> sound = workshop.Find(name);
        workshop.Make(*sound);
        return sound->takes[0];
    };
    // "b" takes loudness and melody from "a" but keeps its own horn, so the samples must equal
    // those of the line written out in full.
    EXPECT_EQ(played("Short"), played("Whole"));
    // A single message also means that Short and Whole were found to be without mistakes.
    EXPECT_EQ(workshop.Check(),
              std::vector<std::string>{"sounds: Wrong: b: there is no line nobody to be like"});
}

}  // namespace
}  // namespace keepfront
