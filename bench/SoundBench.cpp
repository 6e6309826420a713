// What the game's sound costs.

#include "bench/Allocations.h"
#include "engine/Program.h"
#include "engine/audio/SoundWorkshop.h"
#include "engine/core/Time.h"
#include "framework/audio/AudioManager.h"

#include <benchmark/benchmark.h>
namespace keepfront {
namespace {

// A second of 64 voices, near and far: the time is the share of a core.
void MixVoices(benchmark::State& state) {
    Program::Begin();
    AudioMixer& mixer = AudioMixer::Instance();
    std::vector<std::shared_ptr<SoundData>> sounds;
    // One sound for each voice, each with a family of its own that allows 64 voices, so that a
    // family's limit doesn't keep any of them silent.
    for (int i = 0; i < AudioMixer::Voices; i++) {
        auto sound = std::make_shared<SoundData>();
        auto family = std::make_shared<SoundFamily>();
        family->voices = 64;
        sound->family = family;
        auto& samples = sound->takes.emplace_back(AudioMixer::Rate * 4);
        // Made-up samples between 0 and 1999: 0, 1919, 1838 and so on, repeating after 2000.
        for (size_t j = 0; j < samples.size(); j++) samples[j] = static_cast<int16_t>(j * 7919 % 2000);
        // Set by hand, as the samples were filled in here.
        sound->isReady = true;
        sounds.push_back(sound);
    }
    // Two floats for each step of the rate: one second in two channels.
    std::vector<float> second(AudioMixer::Rate * 2);
    for (auto _ : state) {
        state.PauseTiming();
        mixer.Render(second);
        mixer.Render(second);
        // The distances run from 0 to 11 and start again. The pitch of 1.01 keeps the steps from
        // falling exactly on the samples.
        for (size_t i = 0; i < sounds.size(); i++)
            mixer.Play({.sound = sounds[i], .pitch = 1.01f, .isInWorld = true, .distance = float(i % 12)});
        state.ResumeTiming();
        // The only part that is timed. As it makes one second of sound, 5 ms would mean 0.5 % of a
        // core.
        mixer.Render(second);
        benchmark::DoNotOptimize(second.data());
    }
    Program::End();
}
BENCHMARK(MixVoices)->Unit(benchmark::kMillisecond);

// A second of play with 300 shots, and how often they ask for memory.
void AskForShots(benchmark::State& state) {
    Program::Begin();
    Time::Hold();
    AudioManager* manager = AudioManager::Instance();
    // The sounds must be loaded before the first Play, so frames run until the routine is done.
    const RoutineHandle loading = Routines::Start(manager->LoadContext(AudioContextID::Default));
    while (loading.IsRunning()) Program::Frame(0.1f);
    // 30 frames of 1/30 s with 10 shots each make the 300. The two sounds take turns, five of each
    // in a frame.
    const auto second = [&] {
        for (int frame = 0; frame < 30; frame++) {
            for (int i = 0; i < 10; i++)
                manager->Play(i % 2 ? AudioID::EminusM4Sound1 : AudioID::SmallMortarSound1,
                              &manager->GetTransform());
            Program::Frame(1.0f / 30);
        }
    };
    // One second passes before the count begins, so memory asked for on first use stays out of it.
    second();
    const int64_t before = Allocations();
    for (auto _ : state) second();
    // Divided by the number of rounds: 600 requests in 20 rounds are shown as 30.
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(Allocations() - before), benchmark::Counter::kAvgIterations);
    Program::End();
}
BENCHMARK(AskForShots)->Unit(benchmark::kMillisecond);

void MakeSound(benchmark::State& state) {
    Program::Begin();
    SoundWorkshop& workshop = SoundWorkshop::Instance();
    // Looked up once, outside the loop, so that only the making is timed.
    const std::shared_ptr<SoundData> shot = workshop.Find("HowitzerCannonImpactSound1");
    for (auto _ : state) workshop.Make(*shot);
    Program::End();
}
BENCHMARK(MakeSound)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace keepfront
