/*
 * Times how long it takes to make the models of seven content folders, and reports how many models
 * and triangles one pass yields.
 */
#include "engine/core/Files.h"
#include "engine/models/ModelLibrary.h"

#include <benchmark/benchmark.h>
#include <filesystem>

namespace keepfront {

// Every model of the game, from its file to its shaded mesh.
static void MakeAllModels(benchmark::State& state) {
    std::filesystem::path content = Folders::Content() / "models";
    size_t models = 0, triangles = 0;
    for (auto _ : state) {
        // A new library for each round, so that no model made in the last one can be found again.
        ModelLibrary library(content);
        // Back to zero, or the counters would grow with the rounds.
        models = triangles = 0;
        for (const char* folder :
             {"headquarters", "towers", "neutral", "allies", "foes", "nature", "shots"}) {
            // Compared as a string_view: two plain char pointers would compare addresses.
            const char* palette = std::string_view(folder) == "nature" ? "line-land" : "line";
            for (const auto& file : WrittenFiles(content / folder)) {
                triangles += library.Find(file.stem().string(), palette)->Triangles();
                models++;
            }
        }
    }
    state.counters["models"] = static_cast<double>(models);
    state.counters["triangles"] = static_cast<double>(triangles);
}
BENCHMARK(MakeAllModels)->Unit(benchmark::kMillisecond);

}  // namespace keepfront
