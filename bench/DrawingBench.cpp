// What a frame costs: 40 zones, 60 towers and 300 foes at 1280 x 720. Where the picture is drawn in software,
// most of it is the drawing itself; the CPU time is that of all cores together.

#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Time.h"
#include "engine/platform/Window.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Quality.h"
#include "engine/scene/World.h"
#include "tools/GameStart.h"
#include "tools/SampleWorld.h"

#include <benchmark/benchmark.h>

namespace keepfront {
namespace {

// Sets up what DrawFrames and PrepareFrames share; both must call Program::End themselves. The
// window is open before the quality is set and the sample made. The three frames at the end pass
// before anything is timed, so the work of a first frame doesn't count.
void Begin(QualityLevel quality) {
    Program::Begin();
    Time::Hold();
    Window::Open(WindowKind::Offscreen, {1280, 720});
    Quality::SetLevel(quality);
    MakeLargeSample();
    for (int i = 0; i < 3; i++) Program::Frame(0.03f);
}

std::vector<Transform*> Foes() {
    std::vector<Transform*> foes;
    for (MeshRenderer* one : World::FindAll<MeshRenderer>()) {
        Transform& transform = one->GetTransform();
        // Only roots with a moving shadow are taken. A part that hangs from another transform is
        // left out, so the caller moves whole figures.
        if (one->shadow == Shadow::Moving && !transform.Parent()) foes.push_back(&transform);
    }
    return foes;
}

void DrawFrames(benchmark::State& state) {
    // The argument of the run is the quality level as a number; the label shows its name.
    Begin(static_cast<QualityLevel>(state.range(0)));
    state.SetLabel(std::string(NameOf(Quality::Level())));
    Renderer& renderer = Window::Current().GetRenderer();
    std::vector<Transform*> foes = Foes();
    state.counters["foes"] = static_cast<double>(foes.size());
    float step = 0.02f;
    for (auto _ : state) {
        for (Transform* foe : foes) foe->SetPosition(foe->Position() + foe->Forward() * step);
        // A foe goes 0.02 forward in one round and 0.02 back in the next, so the scene changes for
        // each frame and yet nobody wanders off, however many rounds there are.
        step = -step;
        Program::Frame(0.03f);
        renderer.Finish();
    }
    state.counters["calls"] = renderer.Drawn().calls;
    state.counters["triangles"] = renderer.Drawn().triangles;
    Program::End();
}
// One run for each level from 0 up to Low, both ends included. Real time decides how many rounds
// are run.
BENCHMARK(DrawFrames)
    ->DenseRange(0, static_cast<int>(QualityLevel::Low))
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->MeasureProcessCPUTime();

// The title, by which the first start judges the machine: see QualityChoice.
void DrawTitle(benchmark::State& state) {
    Program::Begin();
    Time::Hold();
    std::string name = (std::filesystem::temp_directory_path() / "keepfront-bench-XXXXXX").string();
    // mkdtemp writes the unique name over the six X in the string's own buffer, so the string must
    // be writable.
    const std::filesystem::path folder = mkdtemp(name.data());
    Folders::SetData(folder);
    StartAfterLessons();
    // 90 frames of 0.03 s are 2.7 s of game time. They pass before the window is opened.
    for (int i = 0; i < 90; i++) Program::Frame(0.03f);
    Window::Open(WindowKind::Offscreen, {1280, 720});
    Quality::SetLevel(static_cast<QualityLevel>(state.range(0)));
    state.SetLabel(std::string(NameOf(Quality::Level())));
    for (int i = 0; i < 3; i++) Program::Frame(0.03f);
    for (auto _ : state) {
        Program::Frame(0.03f);
        Window::Current().GetRenderer().Finish();
    }
    Program::End();
    // Only after Program::End, because the program uses it as its data folder.
    std::filesystem::remove_all(folder);
}
BENCHMARK(DrawTitle)
    ->DenseRange(static_cast<int>(QualityLevel::High), static_cast<int>(QualityLevel::Low))
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->MeasureProcessCPUTime();

// The same things with one face each: what remains is finding, sorting and handing over.
void PrepareFrames(benchmark::State& state) {
    Begin(QualityLevel::Low);
    std::map<const Mesh*, std::unique_ptr<Mesh>> tiny;
    for (MeshRenderer* one : World::FindAll<MeshRenderer>()) {
        // A mesh seen for the first time gets an empty entry, filled below. Renderers that shared
        // a mesh share its small copy too, so the number of different meshes stays as it was. The
        // map owns the copies and lives until the function returns, after Program::End.
        std::unique_ptr<Mesh>& mesh = tiny[one->mesh];
        if (!mesh) {
            MeshData data = one->mesh->Data();
            // Three indices make one triangle.
            data.indices.resize(3);
            mesh = std::make_unique<Mesh>(std::move(data));
        }
        one->mesh = mesh.get();
    }
    for (auto _ : state) Program::Frame(0.03f);
    state.counters["calls"] = Window::Current().GetRenderer().Drawn().calls;
    Program::End();
}
BENCHMARK(PrepareFrames)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace keepfront
