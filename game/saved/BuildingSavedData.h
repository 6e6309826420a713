#pragma once

#include "game/data/ids/CurrencyType.h"
#include "game/saved/LiveStats.h"
#include "game/saved/WeaponSavedData.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace keepfront {

ENUM(BuildingType, HQ, Regular, Neutral)

struct PurchasedUpgrade {
    int32_t Index = 0;             // 0 for option A, 1 for option B
    std::optional<int32_t> Level;  // old saves lack it: there each upgrade belongs to the next level
    FIELDS(Index, Level)
};

// A building, in the save of the run. Its statistics are those of the living one.
struct BuildingSavedData {
    std::string EntityID;
    Vector2 NormalizedZonePos{0};  // its root tile on the board, whatever the name says
    std::vector<PurchasedUpgrade> PurchasedUpgrades;
    float RotationAngle = 0;
    int64_t SellPrice = 0;
    CurrencyType SellCurrencyType = CurrencyType::Supply;
    keepfront::BuildingType BuildingType = keepfront::BuildingType::Regular;
    std::shared_ptr<keepfront::LiveStats> LiveStats;
    std::shared_ptr<keepfront::ChildLiveStats> ChildLiveStats;
    std::vector<std::shared_ptr<keepfront::LiveStats>> WeaponStats;
    std::vector<std::shared_ptr<keepfront::ChildLiveStats>> WeaponChildStats;
    std::vector<WeaponSavedData> Weapons;
    FIELDS(EntityID, NormalizedZonePos, PurchasedUpgrades, RotationAngle, SellPrice, SellCurrencyType,
           BuildingType, LiveStats, ChildLiveStats, WeaponStats, WeaponChildStats, Weapons)
};

}  // namespace keepfront
