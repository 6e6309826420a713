/*
 * Keeps a record for each running benchmark in state shared by the process. Starting adds one, a
 * callback on UpdateHandler works the frame rate into it, and stopping takes it out, fills in the
 * duration and hands it to onEnd.
 */
#include "dormant/util/BenchmarkHandler.h"

#include "engine/Application.h"
#include "engine/core/Ordered.h"
#include "engine/core/ProcessState.h"
#include "engine/core/Time.h"
#include "engine/platform/Device.h"
#include "framework/util/ActionExtensions.h"
#include "game/flow/UpdateHandler.h"

namespace keepfront {

namespace {
struct Benchmarks {
    OrderedMap<BenchmarkId, BenchmarkData> running;
    std::function<void(const BenchmarkData&)> onEnd;
    bool isInit = false;
};
}  // namespace
static ProcessState<Benchmarks> benchmarks;

std::function<void(const BenchmarkData&)>& BenchmarkHandler::OnBenchmarkEnd() { return benchmarks->onEnd; }

void BenchmarkHandler::StartBenchmark(BenchmarkId id) {
    UpdateHandler& frames = *UpdateHandler::Instance();
    // Registers once, at the first start. The callback stays registered and has nothing to do
    // while no benchmark runs.
    if (!std::exchange(benchmarks->isInit, true)) frames.RegisterUpdate(UpdateAllRunningBenchmarkFps);
    benchmarks->running.Add(id, {.benchmarkId = id,
                                 .appVersion = Application::Version(),
                                 .benchmarkDeviceId = Device::UniqueIdentifier(),
                                 .benchmarkDeviceModel = Device::Model(),
                                 .benchmarkDeviceName = Device::Name(),
                                 .benchmarkGpuName = Device::GraphicsDevice(),
                                 .benchmarkFps = frames.FrameRate(),
                                 .startTime = Time::Local()});
}

void BenchmarkHandler::StopBenchmark(BenchmarkId id) {
    const BenchmarkData* found = benchmarks->running.Find(id);
    // An id that is not running ends here, without a result for the listener.
    if (!found) return;
    // Copied because found points into the map. Removing before the callback lets a listener start
    // the same id again.
    BenchmarkData data = *found;
    benchmarks->running.Remove(id);
    data.benchmarkDuration = (Time::Local() - data.startTime).Seconds();
    SafeInvoke(benchmarks->onEnd, data);
}

void BenchmarkHandler::StopAllBenchmarks() {
    while (!benchmarks->running.empty()) StopBenchmark(benchmarks->running.begin()->first);
}

// Starting at 60, two frames at 30 give 45 and then 37.5.
void BenchmarkHandler::UpdateAllRunningBenchmarkFps() {
    for (auto& [id, data] : benchmarks->running)
        data.benchmarkFps = (UpdateHandler::Instance()->FrameRate() + data.benchmarkFps) * 0.5;
}

}  // namespace keepfront
