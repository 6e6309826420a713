/*
 * Holds the settings for each quality level and the level now chosen.
 */
#include "engine/render/Quality.h"

#include "engine/core/ProcessState.h"

namespace keepfront {

// In the order of QualityLevel, since Now picks by index. What an entry leaves out keeps the
// default from Quality, so High is empty.
constexpr Quality Levels[] = {
    {.samples = 8, .shadowSize = 4096, .shadowTaps = 16, .wholeTile = 15},
    {.shadowSize = 4096, .wholeTile = 20},
    {},
    {.shadowTaps = 8},
    {.samples = 1, .shadowTaps = 4},
    {.samples = 1, .shadowSize = 1024, .shadowTaps = 1, .wholeTile = 21, .glow = false, .worldSize = 0.7f}};
// Checks only the count, not the order.
static_assert(std::size(Levels) == EnumItems<QualityLevel>().size());

struct ChosenQuality {
    QualityLevel level = QualityLevel::High;
};
static ProcessState<ChosenQuality> chosen;

QualityLevel Quality::Level() { return chosen->level; }
void Quality::SetLevel(QualityLevel level) {
    // Keeps the index in Now within the table.
    chosen->level = std::clamp(level, QualityLevel::Extreme, QualityLevel::Low);
}
const Quality& Quality::Now() { return Levels[static_cast<size_t>(chosen->level)]; }

}  // namespace keepfront
