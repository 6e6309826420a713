#pragma once

#include "engine/core/Routine.h"
#include "game/board/paths/TilePath.h"
#include "game/entities/weapons/ITargetTransform.h"

#include <optional>
#include <vector>

namespace keepfront {

class CharacterEntity;
class GameEntity;
class Weapon;

// One firing loop of a weapon. Some weapons fire at several entry points at once and have one for each.
class WeaponInstance {
public:
    WeaponInstance(Weapon& weapon, std::optional<PathExit> targetExit, float offsetDelay);

    Weapon& weapon;
    const std::optional<PathExit> TargetExit;
    const float offsetDelay;  // seconds before each shot; the wait after it is as much shorter
    RoutineHandle routine;

    int32_t bulletsCount = 0;  // fired from the current magazine
    bool isFiring = false;
    void StartFiring();
    void EndFiring();

    // -- what it aims at: a character, or a place -----------------------------------------

    using Targets = std::vector<Ref<CharacterEntity>>;
    Ref<CharacterEntity> currentTarget;
    std::optional<TargetTransform> targetTransform;

    // All in range, until a rule has narrowed them down. One that finds nobody leaves the choice among all to
    // the next.
    Targets validatedTargetEntities, narrowedTargetEntities;
    bool isNarrowed = false;
    Targets& Candidates() { return isNarrowed ? narrowedTargetEntities : validatedTargetEntities; }
    // Among whom the next rule chooses.
    Targets& GetTargetEntities() { return Candidates().empty() ? validatedTargetEntities : Candidates(); }
    bool HasTarget() { return targetTransform || !Candidates().empty(); }
    void DefineCurrentTarget(int32_t index);
    void DefineNextTarget();  // weapons take turns, so that not all fire at the first
    static void ForgetTurns();

    // -- shots in a row at the same target --------------------------------------------------

    int32_t intensity = 1;
    Ref<GameEntity> previousTargetEntity;
    bool IsOnTarget();
    void DefineIntensity(GameEntity& target);
    void ResetIntensity();

    // -- game time that is not used up yet ----------------------------------------------------

    // Waits take from it what they were to last, not what the frames have made of them: so the rate of fire
    // holds however long the frames are.
    float gameTimeSpent = 0;
    void UpdateTimeSpent();
    void SkipTime();  // since the last look at the clock

    struct OwedTime : Seconds {
        bool isOver;
        bool await_ready() const { return isOver; }
    };
    OwedTime WaitForSeconds(float gameSeconds);

    // Before its first shot. After a pause only the wait that was interrupted goes on.
    OwedTime WaitForActivation();
    float variation = 0;  // by which this one waits longer or shorter than others

private:
    double lastTimeStamp = 0;
};

}  // namespace keepfront
