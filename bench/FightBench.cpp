// What it costs to find out how 1,000 foes stand and where the pieces of 200 blasts are, for one picture.

#include "engine/Program.h"
#include "engine/core/Time.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawable.h"
#include "engine/render/Quality.h"
#include "engine/scene/Template.h"
#include "framework/services/ServiceHub.h"
#include "game/board/paths/TilePath.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/rules/GameEffectsService.h"
#include "presentation/effects/VisualEffectPool.h"

#include <benchmark/benchmark.h>

namespace keepfront {
namespace {

// The first argument is the number of foes, the second that of blasts. The registration uses one
// of them at a time, so each figure belongs to one kind alone.
void ListAFight(benchmark::State& state) {
    Program::Begin();
    Time::Hold();
    // The service is started before there are any foes, and the frame after it carries its routine
    // on.
    Routines::Start(ServiceHub::CreateService<GameEffectsService>());
    Program::Frame(0.03f);
    auto path = std::make_shared<TilePath>();
    // Nine tiles in a row, from x = 0 to x = 8, that all lead east.
    for (int32_t i = 0; i < 9; i++) path->Tiles.push_back({.Pos = {i, 0}, .Direction = PathDirection::east});
    CharacterData crawler;
    crawler.name = "F01";
    crawler.isEnemy = true;
    crawler.speed = 1;
    for (int64_t i = 0; i < state.range(0); i++) {
        auto* foe = Template::Load("characters/Foe")->Instantiate()->Get<CharacterEntity>();
        foe->SetData(crawler);
        foe->Initialize(path, 5, nullptr, 0);
    }
    Program::Frame(0.03f);
    for (int64_t i = 0; i < state.range(1); i++)
        VisualEffectPool::SendEvent(*Template::Load("effects/Blast"), {i, 0, 0}, NoTurn);
    // Only the clock moves on, by 0.1 s after the blasts were sent. No frame follows, so all
    // rounds collect the same moment.
    Time::Advance(0.1f);
    DrawList list;
    for (auto _ : state) Drawable::Collect(list);
    state.counters["meshes"] = static_cast<double>(list.items.size());
    Program::End();
}
BENCHMARK(ListAFight)->Args({1000, 0})->Args({0, 200})->Unit(benchmark::kMicrosecond);

// 300 foes of eight kinds that walk, on so few pixels that most of it is placing their corners. Steady with
// LP_NUM_THREADS=0.
void DrawWalkers(benchmark::State& state) {
    Program::Begin();
    Time::Hold();
    Routines::Start(ServiceHub::CreateService<GameEffectsService>());
    Program::Frame(0.03f);
    // The same 16:9 shape as 1280 x 720, with 2,304 pixels instead of 921,600.
    Window::Open(WindowKind::Offscreen, {64, 36});
    Quality::SetLevel(QualityLevel::Low);
    auto path = std::make_shared<TilePath>();
    for (int32_t i = 0; i < 9; i++) path->Tiles.push_back({.Pos = {i, 0}, .Direction = PathDirection::east});
    std::vector<CharacterData> kinds(8);
    for (int i = 0; i < 8; i++) {
        // The names run from F01 to F08.
        kinds[i].name = fmt::format("F{:02}", i + 1);
        kinds[i].isEnemy = true;
        kinds[i].speed = 1;
    }
    for (int i = 0; i < 300; i++) {
        auto* foe = Template::Load("characters/Foe")->Instantiate()->Get<CharacterEntity>();
        // The kinds take turns: foe 0 is F01, foe 7 is F08 and foe 8 is F01 again. As 300 is 37
        // times 8 and 4 more, the first four kinds have 38 foes and the others 37.
        foe->SetData(kinds[i % 8]);
        // The second argument spreads the foes: 0 for the first, 4 for number 150 and about 7.97
        // for the last, just short of 8.
        foe->Initialize(path, 8.0f * static_cast<float>(i) / 300, nullptr, 0);
    }
    SceneObject::Create("Camera")->Add<Camera>([](Camera& camera) {
        camera.fieldOfView = 19;
        // From 20 up and 20 back, a tilt of 45 degrees meets height 0 at x = 4 and z = 0; 4 is
        // also the middle of the tiles' 0 to 8.
        camera.GetTransform().SetPositionAndRotation(Vector3(4, 20, -20), Euler(45, 0, 0));
    });
    // Three frames pass before the clock starts, so first-time work isn't counted.
    for (int i = 0; i < 3; i++) Program::Frame(0.03f);
    for (auto _ : state) {
        Program::Frame(0.03f);
        Window::Current().GetRenderer().Finish();
    }
    state.counters["calls"] = Window::Current().GetRenderer().Drawn().calls;
    state.counters["triangles"] = Window::Current().GetRenderer().Drawn().triangles;
    Program::End();
}
BENCHMARK(DrawWalkers)->Unit(benchmark::kMicrosecond)->MeasureProcessCPUTime();

}  // namespace
}  // namespace keepfront
