/*
 * Cuts the time between two pictures into short frames. Advance measures what has passed and
 * shares it out, then begins the first frame through GoOn; as long as IsBehind says so, the caller
 * plays on with further calls of GoOn. The clocks that others ask change only in these steps,
 * while Utc, Local and Stopwatch read the system's clocks unless the time is held.
 */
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
    double due = 0, share = 0;  // up to where the frames before the next picture go, and how much each takes
    float delta = 0, realDelta = 0, pictureDelta = 0, scale = 1;
    int64_t frame = 0, picture = 0;
    int framesLeft = 0;
    std::optional<DateTime> heldAt;
};
static ProcessState<Clocks> clocks;

float Time::Delta() { return clocks->delta; }
float Time::RealDelta() { return clocks->realDelta; }
double Time::Now() { return clocks->now; }
double Time::RealNow() { return clocks->realNow; }
int64_t Time::Frame() { return clocks->frame; }
float Time::Scale() { return clocks->scale; }
float Time::PictureDelta() { return clocks->pictureDelta; }
int64_t Time::Picture() { return clocks->picture; }

void Time::SetScale(float scale) {
    if (std::exchange(clocks->scale, std::max(scale, 0.0f)) != clocks->scale) PictureFirst();
}

DateTime Time::Utc() {
    if (clocks->heldAt) return *clocks->heldAt + TimeSpan::FromSeconds(clocks->realNow);
    auto since1970 = std::chrono::duration_cast<std::chrono::nanoseconds>(
        std::chrono::system_clock::now().time_since_epoch());
    return {DateTime::Of(1970, 1, 1).ticks + since1970.count() / 100, TimeZone::Utc};
}

DateTime Time::Local() {
    DateTime utc = Utc();
    // Held time has no offset, so it doesn't depend on the zone of the machine.
    if (clocks->heldAt) return {utc.ticks, TimeZone::Local};
    std::time_t seconds = (utc - DateTime::Of(1970, 1, 1)).ticks / TimeSpan::PerSecond;
    std::tm local{};
    localtime_r(&seconds, &local);
    return {utc.ticks + local.tm_gmtoff * TimeSpan::PerSecond, TimeZone::Local};
}

double Time::Stopwatch() { return clocks->heldAt ? clocks->realNow : Steady(); }

void Time::Advance(float seconds) {
    Clocks& c = *clocks;
    c.due = c.heldAt ? c.due + seconds : Steady() - c.start;
    // Counted from realNow and not from the last picture, this also holds the real time of frames
    // that were put off.
    const double passed = c.due - c.realNow;
    const float played = std::min(static_cast<float>(passed), LongestDelta) * c.scale;
    constexpr float Rounding = 1e-3f;
    // With 0.1 s at scale 1 there are two frames of 0.05. Rounding keeps 0.3 / 0.06 at five frames
    // when the division comes out a hair above. At scale 0 one frame remains, with no game time in
    // it.
    c.framesLeft = std::max(static_cast<int>(std::ceil(played / LongestFrame - Rounding)), 1);
    c.delta = played / static_cast<float>(c.framesLeft);
    c.share = passed / c.framesLeft;
    c.realDelta = static_cast<float>(c.share);
    c.picture++;
    GoOn();
    // Set after GoOn, which clears it for each frame.
    c.pictureDelta = static_cast<float>(passed);
}

bool Time::IsBehind() {
    // Who loads something shows the picture in between, and a wave that is too much for the machine slows
    // down.
    constexpr double MostPlaying = 0.1;
    const bool isLate = !clocks->heldAt && Steady() - clocks->start > clocks->due + MostPlaying;
    return clocks->framesLeft > 0 && !isLate;
}

void Time::GoOn() {
    Clocks& c = *clocks;
    c.framesLeft--;
    c.pictureDelta = 0;
    c.realNow += c.share;
    c.now += c.delta;
    c.frame++;
}

// What is left isn't lost: realNow stays behind due, and the next Advance shares the difference
// out again.
void Time::PictureFirst() { clocks->framesLeft = 0; }

void Time::Hold(DateTime utc) { clocks->heldAt = DateTime{utc.ticks, TimeZone::Utc}; }
bool Time::IsHeld() { return clocks->heldAt.has_value(); }

}  // namespace keepfront
