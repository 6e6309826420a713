#pragma once

#include "game/entities/buildings/BuildingEntity.h"

namespace keepfront {

class TowerEntity : public BuildingEntity {};

// Dropped onto the board by another building, whose child it is. In a wave it is on its own.
class DroppedTowerEntity : public TowerEntity {
public:
    bool isAboard = false;  // whoever brings it is still on the way: it waits

    void PlaceIt(TileBasement& parentTileBasement, bool willSave, bool playAnimation) override;
    void EntityStarted() override;
    void EntityStopped() override;

private:
    Routine StartAfterThisFrame();
};

// What it does counts for the building that sent it. It is never saved.
class AssaultTeamEntity : public DroppedTowerEntity {
public:
    void PlaceIt(TileBasement& parentTileBasement, bool, bool playAnimation) override {
        DroppedTowerEntity::PlaceIt(parentTileBasement, false, playAnimation);
    }
    void LiveStatsAdd(LiveStatType type, float value, GameEntity& reportedByThisEntity) override;
};

// Ends with the next wave. All of them count together what they have done.
class LaethissaEntity : public DroppedTowerEntity {
public:
    static constexpr int64_t RESERVED_SAVED_ID = -1298919498;
    static void CleanStaticData() { SharedStats() = std::make_shared<LiveStats>(); }

    void EntityInit() override;
    void SetSaveDataID(int64_t) override { savedDataId = RESERVED_SAVED_ID; }
    void SetStats(std::shared_ptr<LiveStats> stats, std::shared_ptr<ChildLiveStats> childStats) override;
    void Dead(GameEntity* sourceEntity, bool isPathDone) override;

protected:
    void DeadComplete() override;

private:
    static std::shared_ptr<LiveStats>& SharedStats();
};

}  // namespace keepfront
