/*
 * Keeps the state of one firing loop: whom it aims at, how long its run of shots at one foe is,
 * and how much game time it has left to use. Reading the clock adds to gameTimeSpent and each wait
 * subtracts from it, so a negative balance is time still to be waited. The turn counter is shared
 * by all instances.
 */
#include "game/entities/weapons/WeaponInstance.h"

#include "engine/core/ProcessState.h"
#include "game/entities/EntityManager.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/entities/weapons/Weapon.h"
#include "game/rules/RandomService.h"

namespace keepfront {

WeaponInstance::WeaponInstance(Weapon& weapon, std::optional<PathExit> targetExit, float offsetDelay)
    : weapon(weapon), TargetExit(targetExit), offsetDelay(offsetDelay) {
    SkipTime();
}

void WeaponInstance::StartFiring() {
    if (!std::exchange(isFiring, true)) weapon.OnStartFiring(Candidates());
}

void WeaponInstance::EndFiring() {
    if (weapon.dummyBullet) weapon.dummyBullet->SetIntensity(0);
    // On a dead weapon the exchange is not reached, so isFiring stays as it was and OnEndFiring is
    // not called.
    if (!weapon.IsDead && std::exchange(isFiring, false)) weapon.OnEndFiring();
}

// -- its target ------------------------------------------------------------------------

void WeaponInstance::DefineCurrentTarget(int32_t index) {
    Targets& targets = Candidates();
    currentTarget = index < static_cast<int32_t>(targets.size()) ? targets[index] : nullptr;
}

static ProcessState<uint32_t> targetIndex;
void WeaponInstance::ForgetTurns() { *targetIndex = 0; }

void WeaponInstance::DefineNextTarget() {
    size_t count = Candidates().size();
    // With 3 candidates and the counter at 4 the choice is index 1, and the counter goes to 5.
    // Without candidates the counter stays and the target becomes null.
    DefineCurrentTarget(count == 0 ? 0 : static_cast<int32_t>((*targetIndex)++ % count));
}

// -- shots in a row ----------------------------------------------------------------------

bool WeaponInstance::IsOnTarget() {
    return !Candidates().empty() && previousTargetEntity && !previousTargetEntity->IsDead;
}

void WeaponInstance::DefineIntensity(GameEntity& target) {
    if (previousTargetEntity != &target) {
        ResetIntensity();
        // With intensityResetAt at 3 the shots run 1, 2, 3, 1. At 0 or below the count has no
        // upper end.
        previousTargetEntity = &target;
    } else if (++intensity > weapon.intensityResetAt && weapon.intensityResetAt > 0) {
        intensity = 1;
    }
}

void WeaponInstance::ResetIntensity() {
    previousTargetEntity = nullptr;
    intensity = 1;
}

// -- its time ------------------------------------------------------------------------------

void WeaponInstance::UpdateTimeSpent() {
    gameTimeSpent += static_cast<float>(EntityManager::Instance()->GameTime() - lastTimeStamp);
    SkipTime();
}

void WeaponInstance::SkipTime() { lastTimeStamp = EntityManager::Instance()->GameTime(); }

WeaponInstance::OwedTime WeaponInstance::WaitForSeconds(float gameSeconds) {
    UpdateTimeSpent();
    // A balance of 0.1 and a wait of 0.5 leave -0.4: 0.4 seconds to wait.
    gameTimeSpent -= gameSeconds;
    return {Seconds(-gameTimeSpent), gameTimeSpent >= 0};
}

WeaponInstance::OwedTime WeaponInstance::WaitForActivation() {
    // A variation above 0 also marks that the activation delay has been charged, so later calls
    // wait only for what is still owed.
    if (variation > 0) return WaitForSeconds(0);
    variation = RandomService::Range(RandomType::Generic, 0.9f, 1.1f);
    return WaitForSeconds(RandomService::Range(RandomType::Generic, weapon.weaponData->activationDelay) *
                          variation);
}

}  // namespace keepfront
