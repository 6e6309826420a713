#include "engine/render/Quality.h"

#include "engine/core/ProcessState.h"

namespace keepfront {

constexpr Quality Steps[] = {{.samples = 1,
                              .shadowSize = 1024,
                              .shadowTaps = 1,
                              .wholeTile = 60,
                              .movingShadows = false,
                              .glow = false},
                             {.samples = 1, .shadowTaps = 4},
                             {.shadowTaps = 8},
                             {}};

struct ChosenQuality {
    int step = 2;
};
static ProcessState<ChosenQuality> chosen;

int Quality::Step() { return chosen->step; }
void Quality::SetStep(int step) { chosen->step = std::clamp(step, 0, Highest); }
const Quality& Quality::Now() { return Steps[chosen->step]; }

}  // namespace keepfront
