#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Enum.h"

#include <functional>
#include <string>

namespace keepfront {

ENUM(BenchmarkId, Undefined, InitialLoading)

struct BenchmarkData {
    BenchmarkId benchmarkId = BenchmarkId::Undefined;
    std::string appVersion, benchmarkDeviceId, benchmarkDeviceModel, benchmarkDeviceName, benchmarkGpuName;
    double benchmarkDuration = 0;  // in seconds
    double benchmarkFps = 0;       // a mean in which each frame weighs as much as all before it
    DateTime startTime;
};

// Measures phases of the program: how long they last, and how many frames a second they reach.
class BenchmarkHandler {
public:
    static void StartBenchmark(BenchmarkId id);
    static void StopBenchmark(BenchmarkId id);
    static void StopAllBenchmarks();

    // Whoever wants to know the results.
    static std::function<void(const BenchmarkData&)>& OnBenchmarkEnd();

private:
    static void UpdateAllRunningBenchmarkFps();
};

}  // namespace keepfront
