// What the interface costs when it is drawn: while nothing changes, and while all of it moves. The card's own work
// isn't counted.

#include "bench/Allocations.h"
#include "engine/Program.h"
#include "engine/core/Time.h"
#include "engine/platform/Window.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasPainter.h"
#include "engine/ui/RectTransform.h"

#include <benchmark/benchmark.h>

namespace keepfront {
namespace {

struct Screen {
    SceneObject* view;

    Screen() {
        Program::Begin();
        Time::Hold();
        Window::Open(WindowKind::Offscreen, {1280, 720});
        Camera* eye = SceneObject::Create("Eye")->Add<Camera>();
        auto* canvas = SceneObject::Create("Canvas")->Add<Canvas>([&](Canvas& one) { one.worldCamera = eye; });
        canvas->GetObject().Add<CanvasScaler>();
        view = Template::Load("ui/Samples")->Instantiate(&canvas->GetTransform());
        for (int i = 0; i < 3; i++) Program::Frame(0.03f);
    }
    ~Screen() { Program::End(); }
};

void UnchangedPicture(benchmark::State& state) {
    Screen screen;
    int64_t before = Allocations();
    for (auto _ : state) {
        Canvas::ForceUpdateCanvases();
        CanvasPainter::Update();
    }
    state.counters["allocations"] = static_cast<double>(Allocations() - before);
    state.counters["draw calls"] = Window::Current().GetRenderer().Drawn().calls;
}
BENCHMARK(UnchangedPicture)->Unit(benchmark::kMicrosecond);

void MovingPicture(benchmark::State& state) {
    Screen screen;
    auto& rect = *screen.view->Get<RectTransform>();
    for (auto _ : state) {
        rect.SetAnchoredPosition(rect.AnchoredPosition() + Vector2(1, 0));
        Canvas::ForceUpdateCanvases();
        CanvasPainter::Update();
    }
}
BENCHMARK(MovingPicture)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace keepfront
