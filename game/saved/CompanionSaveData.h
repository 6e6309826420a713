#pragma once

#include "engine/core/Ordered.h"
#include "framework/save/BaseSaveData.h"

#include <optional>
#include <string>
#include <vector>

namespace keepfront {

// Of one zone: which of its pieces of road no foe walks any more. They are counted among those that begin on
// the same tile.
struct CompanionRemovedPathSavedData {
    std::string ZoneId;
    OrderedMap<int32_t, std::vector<int32_t>> paths;
    FIELDS(ZoneId, paths)
};

struct CompanionZonePathData {
    std::optional<OrderedMap<int32_t, CompanionRemovedPathSavedData>> zones;  // by the key of their cell
    FIELDS(zones)
};

// What the paths of a run in progress have lost to conflicts. It is only good together with the save of the
// same run and round.
struct CompanionSaveData : BaseSaveData {
    int32_t securityCheck = 0;
    CompanionZonePathData RemovedPathsByZone;
    FIELDS_OF(BaseSaveData, securityCheck, RemovedPathsByZone)

    void Clean();

    static int32_t GetSecurityCode(const std::string& heroType, const std::string& encodedSeed,
                                   int32_t roundIndex);
    void SetSecurityCheck(const std::string& heroType, const std::string& encodedSeed, int32_t roundIndex) {
        securityCheck = GetSecurityCode(heroType, encodedSeed, roundIndex);
    }
    bool IsSecurityChecked(const std::string& heroType, const std::string& encodedSeed,
                           int32_t roundIndex) const {
        return RemovedPathsByZone.zones &&
               securityCheck == GetSecurityCode(heroType, encodedSeed, roundIndex);
    }
};

}  // namespace keepfront
