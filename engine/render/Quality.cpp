#include "engine/render/Quality.h"

#include "engine/core/ProcessState.h"

namespace keepfront {

constexpr Quality Steps[] = {
    {.samples = 1, .shadowSize = 1024, .shadowTaps = 1, .movingShadows = false, .glow = false},
    {.samples = 1, .shadowSize = 2048, .shadowTaps = 4, .movingShadows = true, .glow = true},
    {.samples = 4, .shadowSize = 2048, .shadowTaps = 8, .movingShadows = true, .glow = true},
    {.samples = 4, .shadowSize = 2048, .shadowTaps = 12, .movingShadows = true, .glow = true},
};

struct ChosenQuality {
    int step = 2;
};
static ProcessState<ChosenQuality> chosen;

int Quality::Step() { return chosen->step; }
void Quality::SetStep(int step) { chosen->step = std::clamp(step, 0, Highest); }
const Quality& Quality::Now() { return Steps[chosen->step]; }

}  // namespace keepfront
