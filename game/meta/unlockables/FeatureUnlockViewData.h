#pragma once

#include "engine/core/Enum.h"

#include <string>
#include <vector>

namespace keepfront {

ENUM(UnlockType, Hero, Doctrine, Difficulty, EndlessMode, Building, NeutralBuilding, BuildingAdvanceUpgrade)

// Something new that the player is to be told of.
struct FeatureUnlockViewData {
    UnlockType type = UnlockType::Hero;
    std::string key;  // its id; of a difficulty, its level

    bool operator==(const FeatureUnlockViewData&) const = default;
};

struct FeatureUnlockViewDataIn {
    std::vector<FeatureUnlockViewData> SavedUnlockedDataList;
};

}  // namespace keepfront
