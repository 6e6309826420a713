// What a frame costs before the game does anything: routines, components, messages.

#include "engine/Program.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "framework/messaging/MessageRelay.h"

#include <benchmark/benchmark.h>

namespace keepfront {
namespace {

constexpr int many = 10'000;

// Gives way once per frame and never ends by itself, so whoever starts it has to stop it.
Routine WaitForever() {
    while (true) co_await NextFrame();
}

void ResumeRoutine(benchmark::State& state) {
    Program::Begin();
    Time::Hold();
    std::vector<RoutineHandle> all;
    for (int i = 0; i < many; i++) all.push_back(Routines::Start(WaitForever()));
    for (auto _ : state) {
        Time::Advance(0.03f);
        Routines::ResumeFrame();
    }
    // Counts one item for each routine resumed, so the rate is that of a single routine.
    state.SetItemsProcessed(state.iterations() * many);
    // They would otherwise go on waiting.
    for (RoutineHandle& one : all) one.Stop();
}
BENCHMARK(ResumeRoutine);

struct Cog : Component {
    int turns = 0;
    void OnUpdate() override { turns++; }
};

void UpdateComponent(benchmark::State& state) {
    Program::Begin();
    for (int i = 0; i < many; i++) SceneObject::Create("cog")->Add<Cog>();
    World::Start();
    // The first update after the start passes uncounted.
    World::Update();
    for (auto _ : state) World::Update();
    state.SetItemsProcessed(state.iterations() * many);
    // Takes the cogs away, so that a later benchmark doesn't update them as well.
    World::Clear();
}
BENCHMARK(UpdateComponent);

enum class Bell { Rings };
// Registers its own address when it is made, so it must not move afterwards; the array below
// builds its ten in place. It reads the first value as an int, so the sender has to pass one.
struct Listener : IMessageObserver {
    int heard = 0;
    Listener() { MessageRelay::Register<Bell>(this); }
    void HandleMessage(const Message&, const std::vector<Boxed>& data) override {
        heard += data[0].Get<int>();
    }
};

void MessageToTenObservers(benchmark::State& state) {
    Program::Begin();
    std::array<Listener, 10> listeners;
    for (auto _ : state) MessageRelay::Dispatch(Bell::Rings, {1});
    // One item is one message, although ten listeners hear it.
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(MessageToTenObservers);

}  // namespace
}  // namespace keepfront
