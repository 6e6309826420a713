/*
 * Fires along a fixed line of tiles instead of following foes. FindLine walks from the weapon in
 * the direction its carrier faces and fills wholeLine, the tiles to show, and targetsOnPath, the
 * road tiles to shoot at. ProcessShooting repeats FireMagazine, which takes those tiles in turn
 * through FindTarget. They share targetsOnPathIndex, which returns to 0 when the line is to be
 * started again.
 */
#include "game/entities/weapons/StraightLineWeapon.h"

#include "framework/logging/LoggingExtensions.h"
#include "game/board/TileBasement.h"
#include "game/board/ZoneManager.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/rules/RandomService.h"

namespace keepfront {

COMPONENT(StraightLineWeapon)

void StraightLineWeapon::EntityStart() {
    // Facing looks only at the carrier's rotation, so the slot must not add a turn of its own.
    if (parentWeaponSlot) parentWeaponSlot->GetTransform().SetLocalRotation(NoTurn);
    Weapon::EntityStart();
}

// -- the line --------------------------------------------------------------------------

void StraightLineWeapon::PlacementRefreshed() {
    Weapon::PlacementRefreshed();
    FindLine();
}

static GlobalizedTilePos Facing(GameEntity* carrier) {
    auto* owner = dynamic_cast<EntityWithWeaponSlots*>(carrier);
    // A carrier without weapon slots counts as angle 0. Only the four right angles have a case;
    // anything else is logged and treated like 0.
    switch (owner ? static_cast<int32_t>(std::floor(owner->rotationAngle)) : 0) {
        case 0:
            return {0, 1};
        case 90:
            return {1, 0};
        case 180:
            return {0, -1};
        case 270:
            return {-1, 0};
        default:
            LogError(*carrier, "This case is not supposed to happen");
            return {0, 1};
    }
}

static LineOfFire LineOver(const GameEntity* entity) {
    if (!entity) return LineOfFire::Through;
    auto* building = dynamic_cast<const BuildingEntity*>(entity);
    LineOfFire line = building && building->data ? building->data->lineOfFire : LineOfFire::Over;
    // A dead wall no longer blocks, so its tile can be a target again.
    return line == LineOfFire::Wall && entity->IsDead ? LineOfFire::Through : line;
}

void StraightLineWeapon::FindLine() {
    wholeLine.clear();
    targetsOnPath.clear();
    if (!weaponData) return;
    ZoneManager& board = *ZoneManager::Instance();
    GlobalizedTilePos step = Facing(parent);
    bool isOnRoad = false;
    int32_t gap = 0;
    auto last = static_cast<int32_t>(distanceRange.Max());
    // Starts at 1 even if the minimum range is 0, which leaves out the weapon's own tile.
    for (int32_t i = std::max(static_cast<int32_t>(distanceRange.Min()), 1); i <= last; i++) {
        GlobalizedTilePos tile = myTilePos + GlobalizedTilePos(i * step.X, i * step.Y);
        if (!board.IsInsideMatrix(tile)) return;
        if (!board.IsZoneHere(tile)) {
            // The gap count is not reset, so the limit holds for the whole line and not for each
            // gap.
            if (!weaponData->crossesGaps || ++gap > MaximumGap) return;
        } else if (board.IsPathHere(tile)) {
            isOnRoad = true;
            const GameEntity* there = board.GetTileBasementByGlobalizedTilePos(tile)->entity;
            LineOfFire line = LineOver(there);
            // A free tile becomes a target. One with something to shoot over stays in the line
            // without being a target, while the HQ or, for a beam, a standing wall ends the line
            // before its own tile.
            if (line == LineOfFire::Through) {
                targetsOnPath.push_back(tile);
            } else if ((!isIgnoreHQ && dynamic_cast<const HQEntity*>(there)) ||
                       (weaponData->isBeam && line == LineOfFire::Wall)) {
                return;
            }
        } else if (std::exchange(isOnRoad, false) && !isContinuousLine) {
            // Ground before the road does not matter, but the first ground tile after it ends the
            // line: of ground, road, road, ground, three tiles remain.
            return;
        }
        wholeLine.push_back(tile);
    }
}

// The line is found anew each time it is used up.
Transform* StraightLineWeapon::FindTargetOnPath() {
    // With three targets, the fourth call returns nothing, which ends the magazine, and prepares a
    // fresh line for the next one.
    if (targetsOnPathIndex >= targetsOnPath.size()) {
        FindLine();
        targetsOnPathIndex = 0;
        return nullptr;
    }
    const GlobalizedTilePos& next = targetsOnPath[targetsOnPathIndex++];
    return &ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(next)->Transform();
}

void StraightLineWeapon::FindTarget(WeaponInstance& instance) {
    instance.targetTransform.reset();
    if (Transform* tile = FindTargetOnPath()) instance.targetTransform.emplace(*tile);
}

// -- the firing loop ---------------------------------------------------------------------

Routine StraightLineWeapon::ProcessShooting(Instance instance) {
    co_await instance->WaitForActivation();
    // A magazine already begun goes on at the tile it had reached.
    if (instance->bulletsCount == 0) targetsOnPathIndex = 0;
    FindTarget(*instance);
    co_await NextFrame();
    if (targetsOnPath.empty()) co_return;
    while (!IsCarrierDead()) {
        if (enable) {
            Routine magazine = FireMagazine(instance);
            co_await std::move(magazine);
            co_await instance->WaitForSeconds(GetMyReloadTime() * instance->variation);
        } else {
            // A disabled weapon looks again every half second.
            co_await instance->WaitForSeconds(0.5f);
        }
    }
}

Routine StraightLineWeapon::FireMagazine(Instance instance) {
    co_await NextFrame();
    OnApproach();
    co_await instance->WaitForSeconds(startDelay);
    instance->StartFiring();
    // Ends when the line is used up, the magazine is empty or the carrier is dead, whichever comes
    // first.
    while (instance->HasTarget() && instance->bulletsCount < magazineSize.IntValue() && !IsCarrierDead()) {
        Routine turning = OrientWeapon(instance);
        co_await std::move(turning);
        SpawnBullet(instance, 1);
        instance->bulletsCount++;
        co_await instance->WaitForSeconds(SecondsBetweenShots(rateOfFire.Value()));
        FindTarget(*instance);
        co_await NextFrame();
    }
    instance->EndFiring();
    instance->bulletsCount = 0;
    targetsOnPathIndex = 0;
    // The next magazine checks HasTarget before it looks for a tile, so the first one has to be
    // set here.
    FindTarget(*instance);
}

}  // namespace keepfront
