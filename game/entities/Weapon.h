#pragma once

#include "game/data/WeaponData.h"
#include "game/entities/GameEntity.h"
#include "game/rules/GameEffectValue.h"

namespace keepfront {

class BulletEntity;
class WeaponInstance;
class WeaponSlot;

// Looks for targets, turns to them and fires bullets, as long as a wave is on.
class Weapon : public GameEntity {
public:
    // The bullet and the barrel that it left; those aimed at.
    Event<BulletEntity&, Transform&> OnFire;
    Event<> OnStartFiring, OnEndFiring, OnReload;
    std::vector<Ref<SceneObject>> exitAnchors;  // the barrels, used in turn
    bool enable = true;                         // a disabled one waits
    FIELDS(exitAnchors, enable)

    Ref<WeaponSlot> parentWeaponSlot;
    const WeaponData* weaponData = nullptr;

    // Its own copies of the data, as effects have changed them.
    std::vector<TargetingPriority> targetingPriorities;
    RangeFloat distanceRange;  // in tiles
    GameEffectValue rateOfFire, reloadTime;
    int32_t magazineSize = 0;
    int32_t maxExitPoint = 99999;
    bool isDetection = false;

    virtual void SetData(const WeaponData& data) = 0;
    virtual void CopyDataFrom(Weapon& other) = 0;
    bool weaponIsReady = true;      // not while it waits for its dummy bullet
    Ref<BulletEntity> dummyBullet;  // receives the effects on bullets; each shot copies it

    virtual void StartShooting() = 0;
    virtual void StopShooting() = 0;
    virtual bool IsEnemyTargeted() const = 0;

    int32_t bulletsInstancesNeeded = 0;  // in the air at once
    virtual void CalculateBulletsNeeded() = 0;

    // Reach in tiles, or in zones for those that fire at entry points; towers on high ground reach farther.
    virtual float GetDistanceRangeMax() = 0;

    virtual void PlayImpactSound() = 0;  // its bullets call it
    std::string WeaponName() const { return weaponData ? weaponData->name : ""; }
    const std::string& GetEntityType() const override {
        static const std::string none;
        return weaponData ? weaponData->name : none;
    }
};

}  // namespace keepfront
