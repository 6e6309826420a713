#include "device/settings/QualityChoice.h"

#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "game/Services.h"
#include "game/meta/SettingsDataService.h"

#include <chrono>

namespace keepfront {

// A full wave takes so many times as long as the title: `keepfront-bench --benchmark_filter=Draw` compares
// them.
constexpr float WaveToTitle = 1.5f;
constexpr float LongestFrame = 1.0f / 30;

int32_t QualityChoice::Find(const std::function<float(QualityLevel)>& secondsForTitle) {
    constexpr auto& Levels = SettingsDataService::QualityIndexes;
    auto fits = [&](QualityLevel level) { return secondsForTitle(level) * WaveToTitle <= LongestFrame; };
    auto found = std::ranges::find_if(Levels.begin(), Levels.end() - 1, fits);  // the last is for all others
    return static_cast<int32_t>(found - Levels.begin());
}

static float DrawFrame() {
    auto begin = std::chrono::steady_clock::now();
    Camera::DrawFrame();
    Renderer::Current().Finish();
    return std::chrono::duration<float>(std::chrono::steady_clock::now() - begin).count();
}

static float SecondsForTitle(QualityLevel level) {
    constexpr float MostTime = 0.25f;
    Quality::SetLevel(level);
    DrawFrame();  // the first one makes shaders and shadows
    float shortest = DrawFrame();
    for (float all = shortest; all < MostTime && shortest > LongestFrame / WaveToTitle / 4;) {
        float one = DrawFrame();
        all += one;
        shortest = std::min(shortest, one);
    }
    return shortest;
}

Routine QualityChoice::Measure() {
    SettingsDataService& service = Services::SettingsDataService();
    co_await FrameEnd();
    SettingsSaveData& settings = service.SettingsSaveData();
    const glm::ivec2 size = Renderer::Current().ScreenSize();
    const int32_t pixels = size.x * size.y;
    // Who pulls a little at the window's edge keeps his picture.
    const bool isAsBefore = std::abs(pixels - settings.MeasuredPixels) <= settings.MeasuredPixels / 10;
    if (isAsBefore || settings.IsQualityLevelChosen || Renderer::Current().IsSilent()) co_return;
    settings.MeasuredPixels = pixels;
    service.ChangeQuality(Find(SecondsForTitle));
}

}  // namespace keepfront
