#pragma once

#include "game/data/effects/GameEffectValue.h"
#include "game/data/fighters/CharacterData.h"
#include "game/entities/EntityWithWeaponSlots.h"
#include "game/entities/units/PathSection.h"

namespace keepfront {

// A unit on its way along a path of the board, on foot or in the air. Foes come to the headquarters, allies
// go out from it.
class PathFollower : public EntityWithWeaponSlots {
public:
    const CharacterData* characterData = nullptr;
    bool IsEnemy() const { return characterData->isEnemy; }
    bool IsAircraft() const { return characterData->isAirCraft; }
    bool IsDirectToHQ() const { return characterData->isDirectToHQ; }

    std::shared_ptr<TilePath> path;
    int32_t dotIndex = 0;  // of the path's tile for which it heads; the headquarters is at 0
    GlobalizedTilePos currentTilePos;
    GameEffectValue speed;  // tiles a second

    // -- how its kind moves ------------------------------------------------------------

    float normalOffsetRange = 0.25f;  // how far its lane may be from the middle of the path
    bool useIndexToOffset = false;    // the lanes by turns instead of at random
    float tangentLength = 0.35f;
    bool stopToFire = true;
    float altitude = 0;          // above the ground, if it flies
    float startingAltitude = 0;  // at the beginning, where it isn't 0
    float pitchSpeed = 1;        // the higher, the slower it climbs
    bool doesSkyfall = false;    // it drops from the sky: until it is near the ground nobody can aim at it
    float altitudeInvulnerabilityThreshold = 2;
    FIELDS_OF(EntityWithWeaponSlots, normalOffsetRange, useIndexToOffset, tangentLength, stopToFire, altitude,
              startingAltitude, pitchSpeed, doesSkyfall, altitudeInvulnerabilityThreshold)

    // -- on its way ----------------------------------------------------------------------

    bool isMoving = true;
    bool isPinned = false;
    float pinnedSpeedModifier = 0;  // percent
    float Speed() const { return speed.Value() * (1 + pinnedSpeedModifier / 100); }

    // While it comes out of something it neither moves, nor can anybody aim at it.
    void SetSpawning(bool isSpawning);

    // How far it gets in the time that ends at `time`. The way it walks may replace this when it spawns.
    std::function<float(double time, float deltaTime)> getVelocity;

    Event<const Vector3&, const Vector3&, float> OnUpdate;  // position, direction, seconds
    Event<bool> OnSetMoving, OnSetPinned;

    bool IsEnemyTargeted() const;  // by one of its weapons

    void EntityInit() override;
    bool NeedUpdate() const override { return true; }
    void EntityUpdate(float deltaTime) override;

protected:
    // At this place of the path, with the fraction of a tile; `index` is its number in its group.
    void InitializeOnPath(float spawnDotIndex, int32_t index);
    void Pin(float speedModifier, float seconds);

    // Whom it meets on its tile.
    virtual void CollisionTest() = 0;
    virtual void BuildingsCollisionTest(const GlobalizedTilePos& tile) = 0;

private:
    static constexpr int32_t DirectToHQEndIndex = 0;
    static constexpr float CheckAltitudeTime = 0.2f;  // seconds
    static constexpr float StandardizedUpdateSpeed = 60;

    PathSection section;
    float targetAltitude = 0, currentAltitude = 0;
    float checkAltitudeTimer = 0;
    float pinnedTimeLeft = 0;
    bool isSpawning = false;

    int32_t PathLength() const;
    Vector3 GetWorldTilePosOnPath(int32_t index) const;
    // The tile towards the headquarters.
    int32_t DotBefore(int32_t index) const { return std::max(index - 1, 0); }

    bool IsChangeMovingState();
    float Advance(float step);
    void NextDotIndex();
    void UpdateNewGoal();
    Vector3 GoalAfter(const Vector3& previous, const Vector3& goal) const;

    float Altitude() const { return IsAircraft() || IsDirectToHQ() ? altitude : 0; }
    float PitchSpeed() const { return Speed() > 0 ? pitchSpeed / Speed() : pitchSpeed; }
    float GetTargetAltitude(float baseAltitude, const GlobalizedTilePos& tile) const;
    void LookAhead();
    void EntityAltitudeUpdate(float deltaTime);
};

}  // namespace keepfront
