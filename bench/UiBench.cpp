// What the interface costs before anything of it is drawn: events, layout, the order of its elements.

#include "bench/Allocations.h"
#include "engine/Program.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "engine/ui/RectTransform.h"

#include <benchmark/benchmark.h>

namespace keepfront {
namespace {

struct Tile : Graphic {
    void Fill(UiMesh&) const override {}
};
COMPONENT(Tile)

// Rows of a plate with a button, an icon and two texts: `cards` times five elements.
std::string ViewOf(int cards) {
    std::string text = R"({"name": "View", "Tile": {}, "RectMask": {}, "ScrollRect": {"content": "Cards"},
        "children": [{"name": "Cards", "anchor": "stretch top",
        "GridLayoutGroup": {"cellSize": [200, 266], "spacing": [12, 12]}, "ContentSizeFitter": {"vertical": true},
        "children": [)";
    for (int i = 0; i < cards; i++) {
        text += i ? "," : "";
        text += R"({"name": "Card", "Tile": {}, "Button": {}, "children": [
            {"name": "Icon", "anchor": "top", "size": [90, 90], "Tile": {}},
            {"name": "Lines", "anchor": "stretch", "inset": [8, 8, 100, 8], "VerticalLayoutGroup": {}, "children": [
                {"name": "Name", "size": [100, 40], "Tile": {}}, {"name": "Price", "size": [100, 30], "Tile": {}}]}]})";
    }
    return text + "]}]}";
}

struct Bench {
    Transform* root;
    Bench() {
        Program::Begin();
        Time::Hold();
        auto* canvas = SceneObject::Create("Canvas")->Add<Canvas>();
        canvas->GetObject().Add<CanvasScaler>();
        root = &canvas->GetTransform();
        Program::Frame(0.03f);
    }
    ~Bench() { Program::End(); }
};

void UnchangedView(benchmark::State& state) {
    Bench bench;
    Template::FromText(ViewOf(60), "view")->Instantiate(bench.root);
    Input::TellMouse({600, 300});
    for (int i = 0; i < 10; i++) Program::Frame(0.03f);
    int64_t before = Allocations();
    for (auto _ : state) Program::Frame(0.03f);
    state.counters["allocations"] = static_cast<double>(Allocations() - before);
}
BENCHMARK(UnchangedView)->Unit(benchmark::kMicrosecond);

void OpenView(benchmark::State& state) {
    Bench bench;
    auto view = Template::FromText(ViewOf(60), "view");
    for (auto _ : state) {
        SceneObject* made = view->Instantiate(bench.root);
        Program::Frame(0.03f);
        state.PauseTiming();
        DestroyNow(made);
        Program::Frame(0.03f);
        state.ResumeTiming();
    }
}
BENCHMARK(OpenView)->Unit(benchmark::kMillisecond);

void ScrollFourHundredCards(benchmark::State& state) {
    Bench bench;
    SceneObject* made = Template::FromText(ViewOf(400), "view")->Instantiate(bench.root);
    Input::TellMouse({600, 300});
    Program::Frame(0.03f);
    float step = -1, slowest = 0;
    for (auto _ : state) {
        Input::TellWheel(step);
        double begin = Time::Stopwatch();
        Program::Frame(0.03f);
        slowest = std::max(slowest, static_cast<float>(Time::Stopwatch() - begin));
        float at = made->Get<ScrollRect>()->NormalizedPosition().y;
        if (at == 0 || at == 1) step = -step;
    }
    state.counters["slowest ms"] = slowest * 1000;
}
BENCHMARK(ScrollFourHundredCards)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace keepfront
