// What the interface costs when it is drawn: while nothing changes, and while all of it moves. The card's own
// work isn't counted.

#include "bench/Allocations.h"
#include "engine/Program.h"
#include "engine/core/Time.h"
#include "engine/platform/Window.h"
#include "engine/render/UiSheet.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasPainter.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/RectTransform.h"
#include "tools/RunPlayer.h"
#include "ui/toolkit/views/ViewManager.h"

#include <benchmark/benchmark.h>

namespace keepfront {
namespace {

// The HUD of a run with a hand of cards.
struct Screen {
    // Optional, because a plain member would be made before the constructor's body, and so before
    // Program::Begin.
    std::optional<RunPlayer> player;
    const Canvas* canvas;
    SceneObject* view;

    Screen() {
        Program::Begin();
        Time::Hold();
        player.emplace("NORTHS");
        player->Prepare();
        // Opened only when the run is prepared, so the preparation goes without a window.
        Window::Open(WindowKind::Offscreen, {1280, 720});
        canvas = &ViewManager::Instance().MainUICanvas();
        view = Template::Load("views/GameHUD")->Instantiate(&canvas->GetTransform());
        // 30 frames of 0.1 s give the view 3 s of game time to come to rest.
        for (int i = 0; i < 30; i++) Program::Frame(0.1f);
    }
    ~Screen() { Program::End(); }

    // The interface's share of a frame and nothing else: events, then layout, then the painter
    // that builds on it. The time doesn't advance here, so nothing moves by itself.
    static void Update() {
        EventSystem::Update();
        Canvas::ForceUpdateCanvases();
        CanvasPainter::Update();
    }
};

void UnchangedPicture(benchmark::State& state) {
    Screen screen;
    int64_t before = Allocations();
    for (auto _ : state) screen.Update();
    // The sum over all rounds, not the number for one.
    state.counters["allocations"] = static_cast<double>(Allocations() - before);
    // Read after the loop, so it describes the last picture: a batch is counted as a draw call, a
    // vertex as a corner.
    const UiSheet& sheet = *screen.canvas->GetCamera()->sheet;
    state.counters["draw calls"] = static_cast<double>(sheet.batches.size());
    state.counters["corners"] = static_cast<double>(sheet.vertices.size());
}
BENCHMARK(UnchangedPicture)->Unit(benchmark::kMicrosecond);

void MovingPicture(benchmark::State& state) {
    Screen screen;
    auto& rect = *screen.view->Get<RectTransform>();
    for (auto _ : state) {
        // One unit to the right in each round, so no round finds the picture as the last one left
        // it. Moving the root of the view takes everything below it along.
        rect.SetAnchoredPosition(rect.AnchoredPosition() + Vector2(1, 0));
        screen.Update();
    }
}
BENCHMARK(MovingPicture)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace keepfront
