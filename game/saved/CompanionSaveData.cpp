/*
 * Empties the companion data, and computes the code that ties it to one hero, seed and round.
 */
#include "game/saved/CompanionSaveData.h"

#include "engine/core/TextHash.h"

namespace keepfront {

void CompanionSaveData::Clean() {
    securityCheck = 0;
    // This leaves the zones unset, so IsSecurityChecked fails whatever the code is.
    RemovedPathsByZone = {};
}

int32_t CompanionSaveData::GetSecurityCode(const std::string& heroType, const std::string& encodedSeed,
                                           int32_t roundIndex) {
    return TextHash(fmt::format("{}{}{}", heroType, encodedSeed, roundIndex));
}

}  // namespace keepfront
