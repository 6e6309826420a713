#pragma once

#include "engine/core/Ordered.h"
#include "engine/core/Routine.h"
#include "game/data/TargetingPriority.h"
#include "game/entities/ITargetTransform.h"

namespace keepfront {

class CharacterEntity;
class GameEntity;
class Weapon;

// One firing loop of a weapon. Some weapons fire at several entry points at once and have one for each.
class WeaponInstance {
public:
    explicit WeaponInstance(Weapon& weapon) : weapon(weapon) {}

    Weapon& weapon;
    int32_t intensity = 1;  // shots in a row at the same target
    Ref<GameEntity> previousTargetEntity;
    bool isFiring = false;
    int32_t bulletsCount = 0;  // fired from the current magazine

    // What it aims at: a character, or a place.
    Ref<CharacterEntity> currentTarget;
    std::optional<TargetTransform> targetTransform;
    TargetingPriority currentTargetingPriority = TargetingPriority::ClosestToHQ;

    RoutineHandle routine;
};

}  // namespace keepfront
