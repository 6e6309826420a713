#pragma once

#include "game/data/settings/GlobalSettingsData.h"

namespace keepfront {

// New foes come in the waves 3, 7, 11, 15 and 19, and in the last one, whatever others designers add.
inline void KeepKnownThreats() {
    std::erase_if(GlobalSettingsData::Instance().generalSettings.threatLevels,
                  [](const ThreatLevelData& one) {
                      return !one.IsFinalWave() && one.availability % 4 != 3 && one.availability != 1;
                  });
}

}  // namespace keepfront
