#pragma once

#include "engine/scene/Template.h"
#include "game/data/effects/GameEffectValue.h"
#include "game/data/fighters/WeaponData.h"
#include "game/entities/GameEntity.h"
#include "game/entities/weapons/WeaponInstance.h"

namespace keepfront {

class BulletEntity;
class WeaponSlot;
struct WeaponSavedData;

// What effects change in a weapon.
struct WeaponFigures {
    std::vector<TargetingPriority> targetingPriorities;
    RangeFloat distanceRange;  // in tiles
    GameEffectValue rateOfFire, reloadTime, magazineSize;
    int32_t maxExitPoint = 99999;
    bool isDetection = false;
};

// Looks for targets, turns to them and fires bullets, as long as a wave is on.
class Weapon : public GameEntity, public WeaponFigures {
public:
    Event<const WeaponInstance::Targets&> OnStartFiring;
    Event<BulletEntity&, Transform&> OnFire;  // the bullet, and the barrel that it left
    Event<> OnEndFiring, OnReload;

    // -- how it is built ---------------------------------------------------------------

    Ref<SceneObject> yAxis;  // the part that turns to the target; without one the weapon itself
    Ref<SceneObject> xAxis;  // and the part that pitches
    std::vector<Ref<SceneObject>> exitAnchors;  // the barrels, used in turn
    Vector2 xAngleRange{0};                     // in degrees; up is below 0
    bool deactivateXAxisRotation = false, deactivateYAxisRotation = false;
    bool orientationOverTime = false;  // else it turns at once
    float angleSpeed = 10;
    bool isIndirectShot = false;   // lobs: the farther the target, the nearer to the end of xAngleRange
    int32_t intensityResetAt = 0;  // shots in a row that count; 0 for all
    FIELDS(OnStartFiring, OnFire, OnEndFiring, OnReload, yAxis, xAxis, exitAnchors, xAngleRange,
           deactivateXAxisRotation, deactivateYAxisRotation, orientationOverTime, angleSpeed, isIndirectShot,
           intensityResetAt)

    // -- its data, and what effects have made of it ------------------------------------------

    void SetData(const WeaponData& data);  // or a copy of another one
    void SetFigures(const WeaponData& data);
    void CopyDataFrom(Weapon& other);

    Ref<WeaponSlot> parentWeaponSlot;
    GlobalizedTilePos myTilePos;
    const WeaponData* weaponData = nullptr;
    bool enable = true;  // a disabled one waits

    bool weaponIsReady = true;           // not while it waits for its dummy bullet
    Ref<BulletEntity> dummyBullet;       // receives the effects on bullets; each shot copies it
    int32_t bulletsInstancesNeeded = 0;  // in the air at once
    void CalculateBulletsNeeded();

    WeaponSavedData GenerateSavedData() const;
    void RestoreSavedData(const WeaponSavedData& saved);

    // -- how far it reaches --------------------------------------------------------------------

    // In tiles, or in zones for those that fire at entry points. Towers on high ground reach farther.
    RangeFloat GetRange() const;
    RangeFloat GetRangeWithoutElevationBonus() const;
    float GetDistanceRangeMax() const;

    // The entry points in its range; with `zoneOnly` those at the board's edge.
    bool TargetsExitPoints() const;
    std::vector<PathExit> GetExits(bool zoneOnly) const;
    virtual bool ReachesPath() const;  // from where it stands

    // -- how it fires ------------------------------------------------------------------------------

    void StartShooting();
    void StopShooting();  // until the next wave, or for a pause: then it goes on with its magazine
    void HoldFire();      // until it is enabled again
    bool IsEnemyTargeted() const;
    void PlayImpactSound(Transform& at);  // its bullets call it

    // -- as an entity --------------------------------------------------------------------------------

    const std::string& GetEntityType() const override;
    void EntityInit() override;
    void CleanUp() override;
    void PlacementRefreshed() override;
    void OnWaveBeginMessage() override;

    bool IsMatchFilter(const GameEffectFilters& filter) override;
    bool IsTargetByGameEffect(GameEffectTarget target, const GameEffect& effect) override;
    GameEffectTypes GetSupportedGameEffectTypes() const override;
    bool WouldFeel(const GameEffect& effect) const override;
    void ApplyGameEffect(GameEffect& effect, GameEntity* involvedEntity) override;
    void RevertGameEffect(GameEffect& effect, int32_t entityId) override;
    void VisitEffectHandlers(bool onlyEnabled, const HandlerVisit& visit) override;

protected:
    // Routines hold the instance that they work for: the weapon may forget it in the middle of a step.
    using Instance = std::shared_ptr<WeaponInstance>;

    virtual Routine ProcessShooting(Instance instance);
    virtual void FindTarget(WeaponInstance& instance);
    Routine OrientWeapon(Instance instance);
    void SpawnBullet(Instance instance, int32_t copyCount);

    float GetMyRateOfFire();
    float GetMyReloadTime();
    float SecondsBetweenShots(float rate) const;
    bool IsCarrierDead() const { return !parent || parent->IsDead; }

private:
    std::vector<Instance> weaponInstances;
    size_t currentAnchorIndex = 0;

    void RequestDummyBullet(Weapon* original);
    void ReleaseDummyBullet();
    float ElevationBonus() const;
    void ChangeFigure(const GameEffect& effect, bool isReverted);
    void ReplaceTargetingPriorities(const GameEffect& effect);
    void ReplaceWeapon(const GameEffect& effect);
    void SwitchWeapon(const GameEffect& effect, bool isReverted);

    void CreateInstances();
    Routine FireMagazine(Instance instance);
    Transform& NextAnchor();
    void Fire(BulletEntity& bullet, WeaponInstance& instance, int32_t copyCount);

    struct Aim;
    Transform& Turret() const;
    Transform* TargetOf(WeaponInstance& instance) const;
    Aim AimAt(const Vector3& target) const;
    float Heading() const;
    void Turn(const Aim& aim);
};

}  // namespace keepfront
