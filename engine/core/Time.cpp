#include "engine/core/Time.h"

#include "engine/core/ProcessState.h"

#include <algorithm>
#include <chrono>
#include <ctime>
#include <optional>

namespace keepfront {

static double Steady() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

struct Clocks {
    double start = Steady(), now = 0, realNow = 0;
    float delta = 0, realDelta = 0, scale = 1;
    int64_t frame = 0;
    std::optional<DateTime> heldAt;
};
static ProcessState<Clocks> clocks;

float Time::Delta() { return clocks->delta; }
float Time::RealDelta() { return clocks->realDelta; }
double Time::Now() { return clocks->now; }
double Time::RealNow() { return clocks->realNow; }
int64_t Time::Frame() { return clocks->frame; }
float Time::Scale() { return clocks->scale; }
void Time::SetScale(float scale) { clocks->scale = std::max(scale, 0.0f); }

DateTime Time::Utc() {
    if (clocks->heldAt) return *clocks->heldAt + TimeSpan::FromSeconds(clocks->realNow);
    auto since1970 = std::chrono::duration_cast<std::chrono::nanoseconds>(
        std::chrono::system_clock::now().time_since_epoch());
    return {DateTime::Of(1970, 1, 1).ticks + since1970.count() / 100, TimeZone::Utc};
}

DateTime Time::Local() {
    DateTime utc = Utc();
    if (clocks->heldAt) return {utc.ticks, TimeZone::Local};
    std::time_t seconds = (utc - DateTime::Of(1970, 1, 1)).ticks / TimeSpan::PerSecond;
    std::tm local{};
    localtime_r(&seconds, &local);
    return {utc.ticks + local.tm_gmtoff * TimeSpan::PerSecond, TimeZone::Local};
}

double Time::Stopwatch() { return clocks->heldAt ? clocks->realNow : Steady(); }

void Time::Advance(float seconds) {
    Clocks& c = *clocks;
    double real = c.heldAt ? c.realNow + seconds : Steady() - c.start;
    c.realDelta = static_cast<float>(real - c.realNow);
    c.delta = std::min(c.realDelta, LongestDelta) * c.scale;
    c.realNow = real;
    c.now += c.delta;
    c.frame++;
}

void Time::Hold(DateTime utc) { clocks->heldAt = DateTime{utc.ticks, TimeZone::Utc}; }
bool Time::IsHeld() { return clocks->heldAt.has_value(); }

}  // namespace keepfront
