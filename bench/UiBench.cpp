// What the interface costs the processor: events, layout, and the corners of all that is to be drawn.

#include "bench/Allocations.h"
#include "engine/Program.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/platform/Window.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasPainter.h"
#include "engine/ui/Controls.h"
#include "engine/ui/RectTransform.h"

#include <benchmark/benchmark.h>
#include <chrono>

namespace keepfront {
namespace {

// Rows of a plate with a button, an icon and two texts: `cards` times five elements.
std::string ViewOf(int cards) {
    // The text is left open inside the list of cards; the loop fills it and the last line closes
    // it.
    std::string text = R"({"name": "View", "Plate": {}, "RectMask": {}, "ScrollRect": {"content": "Cards"},
        "children": [{"name": "Cards", "anchor": "stretch top",
        "GridLayoutGroup": {"cellSize": [200, 266], "spacing": [12, 12]}, "ContentSizeFitter": {"vertical": true},
        "children": [)";
    for (int i = 0; i < cards; i++) {
        // A comma goes before every card but the first, since JSON allows none after the last.
        text += i ? "," : "";
        text += R"({"name": "Card", "Plate": {}, "Button": {}, "children": [
            {"name": "Icon", "anchor": "top", "size": [90, 90], "Plate": {}},
            {"name": "Lines", "anchor": "stretch", "inset": [8, 8, 100, 8], "VerticalLayoutGroup": {}, "children": [
                {"name": "Name", "size": [100, 40], "Plate": {}}, {"name": "Price", "size": [100, 30], "Plate": {}}]}]})";
    }
    // Closes, in this order, the list of cards, Cards, the children of View and View itself.
    return text + "]}]}";
}

// All of a frame but the drawing itself, which would hide the rest where there is no graphics card.
void Frame() {
    // The order matters: the time and the input come first, as the later steps read them;
    // destroyed objects go before the layout, and the painter comes last because it needs the
    // finished layout.
    Time::Advance(0.03f);
    Input::Update();
    World::Start();
    EventSystem::Update();
    World::Update();
    World::LateUpdate();
    World::RemoveDestroyed();
    Canvas::ForceUpdateCanvases();
    CanvasPainter::Update();
}

// A program with an offscreen window, a camera and an empty canvas; views are put under `root`. It
// ends the program when it goes, so it has to be declared before whatever needs the program.
struct Bench {
    Transform* root;
    Bench() {
        Program::Begin();
        Time::Hold();
        Window::Open(WindowKind::Offscreen, {1280, 720});
        Camera* eye = SceneObject::Create("Eye")->Add<Camera>();
        auto* canvas =
            SceneObject::Create("Canvas")->Add<Canvas>([&](Canvas& one) { one.worldCamera = eye; });
        canvas->GetObject().Add<CanvasScaler>();
        root = &canvas->GetTransform();
        // One frame with the canvas still empty, so that its own first work isn't counted with a
        // view.
        Frame();
    }
    ~Bench() { Program::End(); }
};

void UnchangedView(benchmark::State& state) {
    Bench bench;
    Template::FromText(ViewOf(60), "view")->Instantiate(bench.root);
    Input::TellMouse({600, 300});
    // Ten frames let the new view settle before the requests for memory are counted.
    for (int i = 0; i < 10; i++) Frame();
    int64_t before = Allocations();
    for (auto _ : state) Frame();
    // The sum over all rounds, not an average, so anything but 0 depends on how many rounds were
    // run.
    state.counters["allocations"] = static_cast<double>(Allocations() - before);
}
BENCHMARK(UnchangedView)->Unit(benchmark::kMicrosecond);

void OpenView(benchmark::State& state) {
    Bench bench;
    // The text is read once; the loop times only making the view from it and its first frame.
    auto view = Template::FromText(ViewOf(60), "view");
    for (auto _ : state) {
        SceneObject* made = view->Instantiate(bench.root);
        Frame();
        state.PauseTiming();
        // The view is removed and a frame run with the clock stopped, so the next one opens on an
        // empty canvas again.
        DestroyNow(made);
        Frame();
        state.ResumeTiming();
    }
}
BENCHMARK(OpenView)->Unit(benchmark::kMillisecond);

void ScrollFourHundredCards(benchmark::State& state) {
    Bench bench;
    SceneObject* made = Template::FromText(ViewOf(400), "view")->Instantiate(bench.root);
    Input::TellMouse({600, 300});
    Frame();
    using Clock = std::chrono::steady_clock;
    float step = -1;
    Clock::duration slowest{};
    for (auto _ : state) {
        // Told before the frame, whose input step comes ahead of the events.
        Input::TellWheel(step);
        auto begin = Clock::now();
        Frame();
        // The benchmark itself reports a mean, in which a single slow frame would be lost.
        slowest = std::max(slowest, Clock::now() - begin);
        float at = made->Get<ScrollRect>()->NormalizedPosition().y;
        // At either end the position is exactly 0 or 1 and the wheel turns round. Without this the
        // remaining rounds would time a list that stands still.
        if (at == 0 || at == 1) step = -step;
    }
    state.counters["slowest ms"] = std::chrono::duration<double, std::milli>(slowest).count();
}
BENCHMARK(ScrollFourHundredCards)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace keepfront
