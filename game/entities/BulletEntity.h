#pragma once

#include "framework/pool/IPoolable.h"
#include "game/data/BulletData.h"
#include "game/entities/GameEntity.h"

namespace keepfront {

class AreaOfEffect;
class Weapon;

// A shot on its way. It collides with nothing: where it arrives, its area of effect does the damage. Each
// weapon also keeps a dummy that never flies. Effects on bullets change the dummy, and every shot copies its
// values.
class BulletEntity : public GameEntity, public IPoolable {
public:
    Event<BulletEntity&> OnSpawnEvent, OnHitEvent;
    Event<const Vector3&> OnBulletHitPosition;

    const BulletData* bulletData = nullptr;
    Ref<Weapon> parentWeapon;
    float speed = 0;  // tiles a second
    bool antiAircraft = false, isArmorBreak = false;
    bool IsAntiShield() const { return bulletData->IsAntiShield(); }

    // What its hits do to the speed of whom they hit.
    bool isPinnedTrigger = false;
    float pinnedSpeedModifier = 0;  // percent
    float pinnedTimeLength = 0;     // seconds

    // -- set-up -------------------------------------------------------------------

    virtual void SetData(const BulletData& data, Transform& slotTransform, Transform& weaponTransform,
                         Weapon& weapon, int32_t bulletsCount, bool isDummy) = 0;
    virtual void CopyDataFrom(BulletEntity& other, Transform& slotTransform, Transform& weaponTransform,
                              Weapon& weapon, int32_t bulletsCount, bool isDummy) = 0;
    bool isDummy = false;
    bool IsOriginalCopy = false;  // a dummy with an area of its own, not a copy of another weapon's
    int32_t bulletsCount = 0;     // its place in the magazine
    int32_t copyCount = 1;        // for how many shots it stands
    virtual void OnSpawn() = 0;   // when all is set
    virtual void ToggleTrail(bool emitting) = 0;

    // -- flight -----------------------------------------------------------------------

    // What it flies at: an entity, or else a place.
    Ref<GameEntity> targetedEntity;
    std::optional<TargetTransform> targetTransform;
    bool isAoeActive = true;
    void DisableAoe() { isAoeActive = false; }  // it has done its work in another way
    Ref<AreaOfEffect> aoe;                      // where it has hit
    Ref<AreaOfEffect> dummyAoe;                 // from which that copies its values

    const std::string& GetEntityType() const override { return bulletData->name; }
    bool NeedUpdate() const override { return true; }
};

}  // namespace keepfront
