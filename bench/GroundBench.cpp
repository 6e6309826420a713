// What a zone's ground costs when its pattern is shown for the first time.

#include "engine/Program.h"
#include "game/board/biome/Biome.h"
#include "game/data/zones/ZoneRootData.h"

#include <benchmark/benchmark.h>

namespace keepfront {
namespace {

void MakeGroundOfAllZones(benchmark::State& state) {
    Program::Begin();
    const ZoneRootData& zones = ZoneRootData::Load();
    const GroundColors& colors = Biome::GetBiomes().front()->colors;
    for (auto _ : state) {
        for (const auto& [id, zone] : zones.zonePatterns) {
            benchmark::DoNotOptimize(
                MakeGround(PlanOf(zone.sectionPattern->section), colors, GroundLook::Placed, 1));
        }
    }
    state.SetItemsProcessed(state.iterations() * static_cast<int64_t>(zones.zonePatterns.size()));
    Program::End();
}
BENCHMARK(MakeGroundOfAllZones)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace keepfront
