#pragma once

#include "engine/core/Object.h"

#include <string>
#include <vector>

namespace keepfront {

class BuildingEntity;

// The buildings that the player has placed, in short words: "CB08, UP1A, UP2B, 150, 1, 2400; " is one with
// two upgrades, its cost, its height and the damage it has done.
class TowerReport {
public:
    void Add(BuildingEntity& building);
    std::string OfThisWave();        // those placed since it was asked last, as they were then
    std::string OfThisGame() const;  // all that still stand, as they are now

private:
    struct Entry {
        Ref<BuildingEntity> buildingEntity;
        std::string towerType;
        int32_t cost = 0, height = 0, damageValue = 0;
        std::vector<std::string> upgrades;

        explicit Entry(BuildingEntity& building);
        void AddUpgrades();
        std::string Text() const;
    };
    std::vector<Ref<BuildingEntity>> activeTowers;
    std::vector<Entry> towersPlacedThisWave;
};

}  // namespace keepfront
