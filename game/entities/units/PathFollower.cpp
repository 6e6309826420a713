/*
 * Moves a unit along the dots of a path, foes from high indices down to 0 and allies upwards.
 * InitializeOnPath lays the first section, and in each frame EntityUpdate works out the height and
 * then the step, which Advance spends on the section. At its end NextDotIndex picks the next dot
 * or ends the unit's life, and UpdateNewGoal lays the section that follows. Place and direction
 * come from the section, while the height is kept apart and follows targetAltitude. Collisions are
 * tested after each advance and can kill, so the loop asks for IsDead again and again.
 */
#include "game/entities/units/PathFollower.h"

#include "engine/core/Time.h"
#include "game/board/TileBasement.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/TilePath.h"
#include "game/board/places/NormalizedTilePos.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/weapons/WeaponSlot.h"

namespace keepfront {

void PathFollower::EntityInit() {
    EntityWithWeaponSlots::EntityInit();
    // These are reset for each life, for the last one may have ended pinned or standing still.
    isMoving = true;
    isPinned = isSpawning = false;
    pinnedSpeedModifier = pinnedTimeLeft = 0;
    checkAltitudeTimer = 0;
}

void PathFollower::SetSpawning(bool value) {
    isSpawning = value;
    // While it spawns it can neither be aimed at nor take a step.
    IsTargetable = !value;
}

bool PathFollower::IsEnemyTargeted() const {
    return std::ranges::any_of(weaponSlots, [](auto& slot) { return slot->IsEnemyTargeted(); });
}

void PathFollower::Pin(float speedModifier, float seconds) {
    isPinned = true;
    OnSetPinned(true);
    pinnedSpeedModifier = speedModifier;
    // A new pin can lengthen the time but not cut it: with 3 seconds left, one of 2 leaves 3.
    pinnedTimeLeft = std::max(pinnedTimeLeft, seconds);
}

// -- the path ------------------------------------------------------------------------

int32_t PathFollower::PathLength() const { return static_cast<int32_t>(path->Tiles.size()); }

Vector3 PathFollower::GetWorldTilePosOnPath(int32_t index) const {
    return path->Tiles.at(index).Pos.ConvertToWorldPosition().Position;
}

static Vector3 Outward(PathDirection direction) {
    GlobalizedTilePos step = GlobalizedTilePos().Next(direction);
    // The board's Y is the world's z.
    return {step.X, 0, step.Y};
}

void PathFollower::InitializeOnPath(float spawnDotIndex, int32_t index) {
    section = {};
    // With useIndexToOffset, even numbers walk on the negative side and odd ones on the positive,
    // at full range. Otherwise the shared lanes draw a place in between.
    section.normalOffset =
        useIndexToOffset ? normalOffsetRange * static_cast<float>(2 * (index % 2) - 1)
                         : EntityManager::Instance()->lanes.Range(-normalOffsetRange, normalOffsetRange);
    section.tangentLength = tangentLength;
    section.isDirect = IsDirectToHQ();

    // Nobody begins exactly in the middle of a tile: the way to it gives the first direction.
    dotIndex = static_cast<int32_t>(spawnDotIndex);
    // The fraction is the way outward from the dot: 7.25 starts a quarter tile outside dot 7.
    float outward = spawnDotIndex - static_cast<float>(dotIndex);
    // A start beyond the path is drawn back to its last tile. If the path leads out, a foe begins
    // half a tile further on.
    if (dotIndex >= PathLength() - 1) {
        dotIndex = PathLength() - 1;
        outward = IsEnemy() && path->LeadsOut() ? 0.5f : 0;
    }
    // Foes start just outside the dot and allies just inside it, each on the side from which they
    // come. With no distance the section would have no direction.
    if (outward < 0.01f) outward = IsEnemy() ? 0.01f : -0.1f;

    Vector3 firstDot = GetWorldTilePosOnPath(dotIndex);
    Vector3 start = firstDot + outward * Outward(path->Tiles.at(dotIndex).Direction);
    Vector3 goal = firstDot, next = GoalAfter(start, goal);
    if (IsDirectToHQ()) {
        goal = GetWorldTilePosOnPath(DirectToHQEndIndex);
        // Mirrors the tile before the end across the goal, so the flight points straight on.
        next = 2.0f * goal - GetWorldTilePosOnPath(DirectToHQEndIndex + 1);
    }
    section.Begin(start, firstDot, goal, next);

    targetAltitude = GetTargetAltitude(next.y, path->Tiles.at(DotBefore(dotIndex)).Pos);
    // Begins halfway between the heights of this dot and the next. A startingAltitude other than 0
    // replaces that.
    currentAltitude = (GetTargetAltitude(goal.y, path->Tiles.at(dotIndex).Pos) + targetAltitude) / 2;
    if (startingAltitude != 0) currentAltitude = startingAltitude;

    Vector3 place = section.PositionAt(0);
    GetTransform().SetPositionAndRotation({place.x, currentAltitude, place.z}, LookRotation(goal - start));
    currentTilePos = GlobalizedTilePos::ConvertFromWorldPos(place);
}

void PathFollower::NextDotIndex() {
    if (IsEnemy()) {
        // A direct flight has passed over the dots in between, so the count goes on from where it
        // ended.
        if (IsDirectToHQ()) dotIndex = DirectToHQEndIndex;
        if (--dotIndex >= 0) return UpdateNewGoal();
        // Past dot 0 the foe meets whatever stands on the middle tile. If that kills it, the Dead
        // below finds it dead already and does nothing more.
        BuildingsCollisionTest({0, 0});
        Dead(nullptr, false);
    } else {
        // On a path of 10 tiles index 10 is still walked, and at 11 the ally has finished its
        // path.
        if (++dotIndex <= PathLength()) return UpdateNewGoal();
        Dead(nullptr, true);
    }
}

// Allies walk on straight ahead for one more tile.
void PathFollower::UpdateNewGoal() {
    // The last section continued by its own length: from 4 to 5 leads on to 6.
    Vector3 ahead = 2.0f * section.currentGoal - section.previousGoal;
    Vector3 goal = dotIndex < PathLength() ? GetWorldTilePosOnPath(dotIndex) : ahead;
    Vector3 next = GoalAfter(section.currentGoal, goal);
    section.Continue(goal, next);

    targetAltitude = goal.y + Altitude();
    // Foes aim for the mean of the heights at this dot and the next, which evens out the steps
    // between tiles.
    if (IsEnemy() && dotIndex + 1 < PathLength()) {
        targetAltitude = (GetTargetAltitude(goal.y, path->Tiles.at(dotIndex).Pos) +
                          GetTargetAltitude(next.y, path->Tiles.at(DotBefore(dotIndex)).Pos)) /
                         2;
    }
}

Vector3 PathFollower::GoalAfter(const Vector3& previous, const Vector3& goal) const {
    // For foes the next dot lies on the path, so the two places given are not needed.
    if (IsEnemy()) return GetWorldTilePosOnPath(DotBefore(dotIndex));
    return dotIndex + 1 < PathLength() ? GetWorldTilePosOnPath(dotIndex + 1) : 2.0f * goal - previous;
}

// -- a step ----------------------------------------------------------------------------

void PathFollower::EntityUpdate(float deltaTime) {
    if (IsDead || markForRemoval || markForDeletion) return;
    if (stopToFire && IsChangeMovingState()) return;
    if (isSpawning) return;

    // The time of a pin runs on while the unit stands still to fire.
    if (isPinned) pinnedTimeLeft -= deltaTime;
    float time = isMoving ? deltaTime : 0;
    EntityAltitudeUpdate(time);
    bool isFalling = doesSkyfall && !IsTargetable;
    // A falling unit takes a tiny step instead of none, so Advance still writes its new height.
    float step = isFalling ? 0.0001f : getVelocity(Time::Now(), time);
    // A long step can run over several sections, and what is left of one is spent on the next.
    do {
        step = Advance(step);
    } while (step > 0 && !IsDead);
    if (!IsDead) OnUpdate(GetTransform().Position(), section.DirectionAt(section.Progress()), time);

    // Ends after the step, so the frame in which the time runs out is still walked pinned.
    if (!isPinned || pinnedTimeLeft > 0) return;
    isPinned = false;
    OnSetPinned(false);
    pinnedSpeedModifier = pinnedTimeLeft = 0;
}

// The frame in which it stops, or goes on, is not stepped.
bool PathFollower::IsChangeMovingState() {
    // They differ when the unit moves without a target or stands with one, and both are as they
    // should be. When they are equal, the state has to turn.
    if (isMoving != IsEnemyTargeted()) return false;
    isMoving = !isMoving;
    OnSetMoving(isMoving);
    return true;
}

// Answers what is left of the step when the section ends before it.
float PathFollower::Advance(float step) {
    // In a section of length 1 with 0.9 behind it, a step of 0.3 leaves 0.2. A section without
    // length uses up nothing.
    float left = section.distance > 0 ? section.currentDistance + step - section.distance : step;
    section.currentDistance += step;
    float part = section.Progress();

    Vector3 place = section.PositionAt(part);
    place.y = currentAltitude;
    GetTransform().SetPositionAndRotation(place, LookRotation(section.DirectionAt(part)));
    currentTilePos = GlobalizedTilePos::ConvertFromWorldPos(place);
    CollisionTest();

    // Asked after the collision, for a unit that just died must not go on to another dot.
    if (part >= 1 && !IsDead) NextDotIndex();
    return left;
}

// -- its height --------------------------------------------------------------------------

float PathFollower::GetTargetAltitude(float baseAltitude, const GlobalizedTilePos& tilePos) const {
    if (!IsAircraft() && !IsDirectToHQ()) return baseAltitude;
    TileBasement* tile = ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(tilePos);
    if (!tile) return baseAltitude + altitude;
    auto* building = dynamic_cast<BuildingEntity*>(tile->entity.Get());
    if (!building) return (IsDirectToHQ() ? tile->Transform().Position().y : baseAltitude) + altitude;

    if (!IsAircraft() || building->CollideWithAircraft()) return baseAltitude + altitude;
    // Over the headquarters an aircraft sinks to its height in order to hit it.
    if (dynamic_cast<HQEntity*>(building)) return building->GetTransform().Position().y;
    if (building->IsDead && !IsDirectToHQ()) return baseAltitude + altitude;
    // Other buildings in the way are cleared by half a unit more than the usual altitude above
    // their anchor.
    return building->HintAnchor().Position().y + altitude + 0.5f;
}

// What flies rises in time over what stands in its way.
void PathFollower::LookAhead() {
    // Counts frame time and not the unit's own, so it also looks ahead while standing.
    checkAltitudeTimer += Time::Delta();
    if (checkAltitudeTimer < CheckAltitudeTime) return;
    checkAltitudeTimer = 0;
    targetAltitude = GetTargetAltitude(section.currentGoal.y,
                                       GlobalizedTilePos::ConvertFromWorldPos(section.PositionAhead(1)));
}

void PathFollower::EntityAltitudeUpdate(float deltaTime) {
    if (IsAircraft() || IsDirectToHQ()) LookAhead();
    if (doesSkyfall) {
        currentAltitude =
            std::max(currentAltitude - PitchSpeed() * deltaTime * StandardizedUpdateSpeed, targetAltitude);
        // Reaching the threshold makes it a target, and from the same frame on it walks at its
        // full speed.
        IsTargetable = currentAltitude <= targetAltitude + altitudeInvulnerabilityThreshold;
    } else if (currentAltitude != targetAltitude) {
        // Sinking gets twice the smoothing time of rising, so it goes more gently.
        float smoothTime = PitchSpeed() * (currentAltitude > targetAltitude ? 2 : 1), fromRest = 0;
        currentAltitude = SmoothDamp(currentAltitude, targetAltitude, fromRest, smoothTime, Time::Delta());
    }
}

}  // namespace keepfront
