/*
 * Runs the benchmarks that have registered themselves, unless an argument is left that the library
 * doesn't know.
 */
#include "engine/core/Log.h"

#include <benchmark/benchmark.h>

int main(int count, char** arguments) {
    benchmark::Initialize(&count, arguments);
    if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 1;
    keepfront::Log::ShowFrom(keepfront::LogKind::Warning);  // or its lines bury the figures
    benchmark::RunSpecifiedBenchmarks();
}
