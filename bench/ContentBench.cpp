/*
 * Times two uses of the content: a complete check, with the process state reset between rounds,
 * and a lookup by id that goes round the tower keys.
 */
#include "engine/core/ProcessState.h"
#include "game/data/ContentCheck.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/ids/TowersType.h"

#include <benchmark/benchmark.h>

namespace keepfront {

// Goal: 300 ms.
static void ReadAndCheckAllContent(benchmark::State& state) {
    for (auto _ : state) {
        if (!CheckContent().empty()) state.SkipWithError("the content has mistakes");
        state.PauseTiming();
        // Done with the clock stopped: a round needs the reset, but it isn't part of the figure.
        ProcessStateBase::ResetAll();
        state.ResumeTiming();
    }
}
BENCHMARK(ReadAndCheckAllContent)->Unit(benchmark::kMillisecond);

// Goal: 50 ns.
static void FindABuildingById(benchmark::State& state) {
    size_t i = 0;
    for (auto _ : state) {
        // The index wraps at the number of keys, so a round asks for the next id.
        const std::string& id = TowersType::Keys[i++ % TowersType::Keys.size()];
        benchmark::DoNotOptimize(&BuildingData::ResourceLoadRegular(id));
    }
}
BENCHMARK(FindABuildingById);

}  // namespace keepfront
