#pragma once

#include "game/entities/weapons/Weapon.h"

namespace keepfront {

// Fires at the road tiles before it, one after another, whether anybody stands there or not.
class StraightLineWeapon final : public Weapon {
public:
    bool isContinuousLine = false;  // goes on where the road leaves the line
    bool isIgnoreHQ = false;
    float startDelay = 1;  // seconds before each magazine
    FIELDS_OF(Weapon, isContinuousLine, isIgnoreHQ, startDelay)

    Event<> OnApproach;  // before each magazine

    // The nearest first.
    const std::vector<GlobalizedTilePos>& TargetsOnPath() const { return targetsOnPath; }
    // With what lies before the road.
    const std::vector<GlobalizedTilePos>& WholeLine() const { return wholeLine; }

    bool ReachesPath() const override { return !targetsOnPath.empty(); }
    void EntityStart() override;
    void PlacementRefreshed() override;

protected:
    Routine ProcessShooting(Instance instance) override;
    void FindTarget(WeaponInstance& instance) override;

private:
    static constexpr int32_t MaximumGap = 21;  // tiles without land that a bomber crosses

    std::vector<GlobalizedTilePos> wholeLine, targetsOnPath;
    size_t targetsOnPathIndex = 0;

    void FindLine();
    Transform* FindTargetOnPath();
    Routine FireMagazine(Instance instance);
};

}  // namespace keepfront
