// What the board costs: a zone that is dealt, the paths after it was placed, and what there is to draw.

#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Time.h"
#include "engine/platform/Window.h"
#include "engine/render/Quality.h"
#include "game/Services.h"
#include "game/board/ZoneFactory.h"
#include "game/board/paths/PathsManager.h"
#include "game/data/zones/ZoneRootData.h"
#include "game/meta/ProgressDataService.h"
#include "tools/PointerPlayer.h"

#include <benchmark/benchmark.h>
#include <chrono>

namespace keepfront {
namespace {

// The running game on a board of 30 zones, with a zone to place.
class LargeBoard {
public:
    LargeBoard() {
        Program::Begin();
        Time::Hold();
        std::string name = (std::filesystem::temp_directory_path() / "keepfront-bench-XXXXXX").string();
        folder = mkdtemp(name.data());
        Folders::SetData(folder);
        player = std::make_unique<PointerPlayer>("GREENS");
        player->PlaceUntil(30);
        player->HoldZone();
    }
    ~LargeBoard() {
        Program::End();
        std::filesystem::remove_all(folder);
    }

    std::unique_ptr<PointerPlayer> player;

private:
    std::filesystem::path folder;
};

// With the search for the cells where it fits.
void DealZone(benchmark::State& state) {
    LargeBoard board;
    ZoneManager& zones = *ZoneManager::Instance();
    for (auto _ : state) {
        Services::ProgressDataService().ProgressSaveData().ZoneToPlace.ZoneId.clear();
        zones.RoundBegin();
        PlaceZoneContextData hand = zones.InstantiateNewPlaceZoneContextData(false);
        zones.EnableAllAvailableZoneBasement(hand.ZoneToPlace->GetNbPath() > 0, hand.ZoneToPlace);
        state.PauseTiming();
        Destroy(&hand.ZoneToPlace->GetObject());
        board.player->Frames(1);
        state.ResumeTiming();
    }
}
BENCHMARK(DealZone)->Unit(benchmark::kMillisecond);

using Clock = std::chrono::steady_clock;

// All steps of a routine, without the frames between them, and the longest: a frame has to bear it.
void Run(Routine routine, Clock::duration& longest) {
    auto begin = Clock::now();
    RoutineHandle running = Routines::Start(std::move(routine));
    while (true) {
        longest = std::max(longest, Clock::now() - begin);
        if (!running.IsRunning()) return;
        Time::Advance(0.03f);
        begin = Clock::now();
        Routines::ResumeFrame();
    }
}

// As if no conflict had ever been resolved on this board.
void FindPaths(benchmark::State& state) {
    PathsManager& paths = *PathsManager::Instance();
    Clock::duration longest{};
    for (auto _ : state) {
        ZoneManager::Instance()->ResetZonesPathsCached();
        Run(paths.CreateAllPaths(), longest);
        Run(paths.RemoveInvalidPaths(), longest);
        paths.SortPaths();
    }
    state.counters["paths"] = static_cast<double>(paths.Paths.size());
    state.counters["longest step, ms"] = std::chrono::duration<double, std::milli>(longest).count();
}

void FindPathsOf30Zones(benchmark::State& state) {
    LargeBoard board;
    FindPaths(state);
}
BENCHMARK(FindPathsOf30Zones)->Unit(benchmark::kMillisecond);

// The worst there can be: every zone a crossing.
void FindPathsOf25Crossings(benchmark::State& state) {
    LargeBoard board;
    ZoneManager& zones = *ZoneManager::Instance();
    zones.Clear();
    const ZoneFactory& factory = ZoneFactory::Instance();
    SectionPattern* first = ZoneRootData::Load().GetHqSectionPattern(HQId("HQ01_NESW"));
    for (int32_t i = 0; i < 25; i++) {
        Zone* zone = i == 12 ? factory.InstantiateHeadQuarterZone(nullptr, first)
                             : factory.InstantiateZone(ZoneId(fmt::format("ZoneX1_{:03}", 1 + i % 10)));
        zones.GetZoneBasementByNormalizedPos({i % 5 - 2, i / 5 - 2}).RegisterZone(*zone, false, false);
        zone->LoadTilePathFromPattern();
    }
    zones.ApplyMargin();
    FindPaths(state);
}
BENCHMARK(FindPathsOf25Crossings)->Unit(benchmark::kMillisecond)->Iterations(3);

// At the lowest quality, as far away as the player can see it.
void DrawBoardOf30Zones(benchmark::State& state) {
    LargeBoard board;
    board.player->ShowWholeBoard();
    Window::Open(WindowKind::Offscreen);
    Quality::SetLevel(QualityLevel::Low);
    board.player->Frames(2);
    Renderer& renderer = Window::Current().GetRenderer();
    for (auto _ : state) {
        board.player->Frames(1);
        renderer.Finish();
    }
    state.counters["calls"] = renderer.Drawn().calls;
    state.counters["triangles"] = renderer.Drawn().triangles;
}
BENCHMARK(DrawBoardOf30Zones)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace keepfront
