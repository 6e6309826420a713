#pragma once

#include "game/entities/BuildingEntity.h"

namespace keepfront {

class TowerEntity : public BuildingEntity {};

// Stands across the road, turned so that the road fits.
class BarricadeEntity : public TowerEntity {};

// Put on the board by another building, for which it counts. It is never saved.
class AssaultTeamEntity : public TowerEntity {};

// Ends with the next wave. All of them count together what they have done.
class LaethissaEntity : public TowerEntity {
public:
    static constexpr int64_t RESERVED_SAVED_ID = -1298919498;
    static void CleanStaticData() { SharedStats() = std::make_shared<LiveStats>(); }
    LiveStats& GetLiveStats() override { return *SharedStats(); }

private:
    static std::shared_ptr<LiveStats>& SharedStats();
};

// Found in a zone, and at work while a building of the player stands beside it.
class NeutralTowerEntity : public TowerEntity {
public:
    bool isActive = false;
};

}  // namespace keepfront
