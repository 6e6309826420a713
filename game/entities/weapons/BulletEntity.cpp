/*
 * Flies a shot to its goal and lets a pooled area of effect do the damage there. A weapon's dummy
 * gets its base figures through SetData and is then changed by effects; live shots take the
 * results over with CopyDataFrom. EntityUpdate moves the shot until Hit, which raises the events,
 * spawns the area and marks the shot for removal. Since the objects are reused, EntityInit and
 * CleanUp together have to reset whatever the next user would otherwise inherit.
 */
#include "game/entities/weapons/BulletEntity.h"

#include "engine/core/Random.h"
#include "framework/logging/LoggingExtensions.h"
#include "framework/pool/PoolManager.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/entities/weapons/AreaOfEffect.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/rules/GameEffect.h"
#include "game/saved/BulletSavedData.h"

namespace keepfront {

COMPONENT(BulletEntity)

// -- set-up --------------------------------------------------------------------------

void BulletEntity::EntityInit() {
    GameEntity::EntityInit();
    // Allocate comes through here for each new use, so this undoes what the last one left:
    // DisableAoe clears the flag, while Hit and SetOrigin hide the visual.
    isAoeActive = true;
    copyCount = 1;
    if (visualObject) visualObject->SetActive(true);
    randomDestinationOffset = Vector3(0);
    if (!addRandomDestinationOffset) return;
    // Drawn once and added to each new goal in EntityUpdate, so the shot keeps its spot beside a
    // moving target. The height stays 0.
    for (float* axis : {&randomDestinationOffset.x, &randomDestinationOffset.z})
        *axis = Random::Cosmetic().Range(randomDestinationOffsetRange.x, randomDestinationOffsetRange.y);
}

// The part that SetData and CopyDataFrom share. A dummy is hidden here, and it takes EntityInit to
// show the object again.
void BulletEntity::SetOrigin(Transform& slot, Transform& barrel, Weapon& weapon, int32_t count, bool dummy) {
    slotTransform = &slot.object;
    weaponTransform = &barrel.object;
    parentWeapon = &weapon;
    bulletsCount = count;
    isDummy = dummy;
    if (visualObject && isDummy) visualObject->SetActive(false);
}

void BulletEntity::SetData(const BulletData& data, Transform& slot, Transform& barrel, Weapon& weapon,
                           int32_t count, bool dummy) {
    SetOrigin(slot, barrel, weapon, count, dummy);
    // The figures go in before GameEffectInitialize, since SetFigures overwrites speed and flags
    // and would wipe out effects applied earlier. SetOrigin comes before both because SlotId needs
    // the weapon.
    SetFigures(data);
    GameEffectInitialize();
    if (isDummy) SpawnDummyAreaOfEffect();
}

void BulletEntity::SetFigures(const BulletData& data) {
    // Only the address is kept, so the data must outlive the bullet's use of it.
    bulletData = &data;
    speed = data.speed;
    antiAircraft = data.IsAntiAircraft();
    isArmorBreak = data.IsArmorBreak();
    const EntitiesSettingsData& settings = GlobalSettingsData::Instance().entitiesSettings;
    pinnedSpeedModifier = settings.pinnedSpeedModifier;
    pinnedTimeLength = settings.pinnedTimeLength;
    SetDefaultModifiers();
    dataInitialized = true;
}

void BulletEntity::CopyDataFrom(const BulletEntity& other, Transform& slot, Transform& barrel, Weapon& weapon,
                                int32_t count, bool dummy) {
    SetOrigin(slot, barrel, weapon, count, dummy);
    // These values already contain the effects on the other bullet, which is why
    // GameEffectInitialize is not called here. Changes made to the other one later do not reach
    // this copy.
    bulletData = other.bulletData;
    // Both bullets now refer to the same area. CleanUp gives it back only for a dummy that is
    // marked IsOriginalCopy.
    dummyAoe = other.dummyAoe;
    speed = other.speed;
    antiAircraft = other.antiAircraft;
    isArmorBreak = other.isArmorBreak;
    isPinnedTrigger = other.isPinnedTrigger;
    pinnedSpeedModifier = other.pinnedSpeedModifier;
    pinnedTimeLength = other.pinnedTimeLength;
    CopyModifiers(other);
    dataInitialized = true;
}

void BulletEntity::ToggleTrail(bool emitting) {
    if (!trailRenderer) return;
    // Cleared when switching on as well as off, so that points from an earlier flight are not
    // joined to the new one.
    trailRenderer->Clear();
    trailRenderer->isEmitting = emitting;
}

void BulletEntity::SpawnDummyAreaOfEffect() {
    const AreaOfEffectData& data = bulletData->areaOfEffectData;
    PoolManager::Acquire<AreaOfEffect>(data.aoEPoolDataId,
                                       [&data, self = Ref<BulletEntity>(this)](AreaOfEffect* area) {
                                           // By the time the area arrives, the bullet may be gone
                                           // or no longer a dummy. Nobody would own the area then,
                                           // so it goes straight back to the pool.
                                           if (!self || !self->isDummy) return area->Recycle();
                                           self->dummyAoe = area;
                                           area->SetSourceEntity(*self, nullptr, {});
                                           area->SetParent(self);
                                           area->SetData(data);
                                       });
}

void BulletEntity::CleanUp() {
    GameEntity::CleanUp();  // effects that are taken back ask for the weapon
    // Copies share this area, so just its owner recycles it; otherwise it would go back several
    // times. This has to happen before the flags below are cleared.
    if (isDummy && IsOriginalCopy && dummyAoe) dummyAoe->Recycle();
    aoe = dummyAoe = nullptr;
    targetedEntity = parent = nullptr;
    targetTransform.reset();
    parentWeapon = nullptr;
    slotTransform = weaponTransform = nullptr;
    // SetFigures does not touch isPinnedTrigger, so a value left over here would pass to the next
    // user.
    isDummy = IsOriginalCopy = dataInitialized = isPinnedTrigger = false;
    // Listeners belong to one use of the object; kept on, they would also be called for the next
    // shot.
    OnSpawnEvent.RemoveAll();
    OnHitEvent.RemoveAll();
    OnBulletHitPosition.RemoveAll();
}

// -- flight --------------------------------------------------------------------------

void BulletEntity::EntityUpdate(float timeSpent) {
    // A shot that has hit is marked for removal but may still be updated, and must not hit twice.
    if (IsDead || markForRemoval) return;
    ITargetTransform* target = targetedEntity;
    if (!target && targetTransform) target = &*targetTransform;
    Transform* root = target ? target->GetTargetRootTransform() : nullptr;
    // When the target has no transform any more, currentGoal keeps its last value and the shot
    // flies on to that point.
    if (root) currentGoal = root->Position() + randomDestinationOffset;

    Transform& transform = GetTransform();
    Vector3 way = currentGoal - transform.Position();
    float distance = glm::length(way), step = speed * timeSpent;
    // With speed 10 and 0.02 seconds the step is 0.2; at a distance of 0.5 the shot covers 0.4 of
    // the way. A step that reaches the goal lands exactly on it, and a distance of 0 never gets to
    // the division.
    if (step < distance) return transform.SetPosition(transform.Position() + way * (step / distance));
    transform.SetPosition(currentGoal);
    Hit();
}

void BulletEntity::Hit() {
    // The events come before isAoeActive is read, so a listener can still call DisableAoe, as
    // LandMineSpawner does.
    OnBulletHitPosition(GetTransform().Position());
    OnHitEvent(*this);
    if (parentWeapon) parentWeapon->PlayImpactSound(GetTransform());
    if (isAoeActive) SpawnAreaOfEffect();
    if (visualObject) visualObject->SetActive(false);
    MarkForRemoval();
    MarkForDeletion();
}

void BulletEntity::SpawnAreaOfEffect() {
    const AreaOfEffectData& data = bulletData->areaOfEffectData;
    AreaOfEffect::Burst(*this, data.aoEPoolDataId, [this, &data](AreaOfEffect& area) {
        aoe = &area;
        area.SetSourceEntity(*this, targetedEntity, targetTransform);
        area.SetParent(this);
        // The weapon may be gone by now, and its dummy in other hands.
        if (dummyAoe && dummyAoe->data == &data) {
            // The dummy area carries the effects that the plain data lacks. Comparing the address
            // of the data shows whether it still serves the same kind of bullet.
            area.CopyDataFrom(*dummyAoe);
        } else {
            area.SetData(data);
        }
        area.SetCopyCount(copyCount);
    });
}

// -- game effects --------------------------------------------------------------------

// Shots in a row at the same target may make each other stronger.
void BulletEntity::SetIntensity(int32_t value) {
    // The new value is stored in any case. Only a dummy whose value has changed recalculates its
    // effects, as live shots receive the results by copy.
    if (std::exchange(intensity, value) == value || !isDummy) return;
    UpdateAllScalableGameEffects(ScaleType::ByIntensity);
    if (!dummyAoe) return;
    dummyAoe->SetIntensity(value);
    dummyAoe->UpdateAllScalableGameEffects(ScaleType::ByIntensity);
}

bool BulletEntity::IsMatchFilter(const GameEffectFilters& filter) {
    // A filter on bullets compares the name of the bullet data. Other filters are answered by the
    // parent, and without one nothing matches.
    if (filter.filterType == GameEffectFilterType::BulletsType) return filter.bulletsType == GetEntityType();
    return parent && parent->IsMatchFilter(filter);
}

// Whatever is meant for a tower is meant for its shots, also where another building has sent it out.
bool BulletEntity::IsTargetByGameEffect(GameEffectTarget target, const GameEffect& effect) {
    return (parent && parent->IsTargetByGameEffect(target, effect)) ||
           GameEntity::IsTargetByGameEffect(target, effect);
}

GameEffectTypes BulletEntity::GetSupportedGameEffectTypes() const {
    using enum GameEffectType;
    // Types without a case in ApplyGameEffect, such as ShieldModifier, are passed on to
    // GameEntity.
    return {ArmorBreak,  AntiAir,         BulletSpeed,   AntiShieldModifier,  ShieldModifier,
            AirModifier, AntiAirModifier, PinnedTrigger, PinnedSpeedModifier, BulletPiercing};
}

bool BulletEntity::WouldFeel(const GameEffect& effect) const {
    if (effect.data->gameEffectType != GameEffectType::PinnedSpeedModifier)
        return GameEntity::WouldFeel(effect);
    // Compares what would really be stored: at -90, an effect that leads to -100 is raised to -90
    // again, changes nothing and is not felt.
    return std::max(effect.GetFloatValue(pinnedSpeedModifier), MINIMUM_PINNED_SPEED_MODIFIER) !=
           pinnedSpeedModifier;
}

void BulletEntity::ApplyGameEffect(GameEffect& effect, GameEntity* involvedEntity) {
    switch (effect.data->gameEffectType) {
        case GameEffectType::BulletSpeed:
            speed = effect.GetFloatValue(speed);
            break;
        case GameEffectType::PinnedTrigger:
            isPinnedTrigger = true;
            break;
        case GameEffectType::AntiAir:
            effect.data->SetWeaponFlag(antiAircraft, &WeaponEffectData::isAntiAir, SlotId());
            break;
        case GameEffectType::ArmorBreak:
            effect.data->SetWeaponFlag(isArmorBreak, &WeaponEffectData::isArmorBreak, SlotId());
            break;
        case GameEffectType::PinnedSpeedModifier:
            SetPinnedSpeedModifier(effect, effect.GetFloatValue(pinnedSpeedModifier));
            break;
        case GameEffectType::BulletPiercing:
            LogError(*this, "GameEffectType.BulletPiercing is no longer supported. Fix your game effect {}",
                     effect.data->name);
            break;
        default:
            GameEntity::ApplyGameEffect(effect, involvedEntity);
    }
}

void BulletEntity::RevertGameEffect(GameEffect& effect, int32_t entityId) {
    switch (effect.data->gameEffectType) {
        case GameEffectType::BulletSpeed:
            speed = effect.RevertFloatValue(speed);
            break;
        case GameEffectType::PinnedTrigger:
            // Another effect may still set the flag, so it is worked out from those that remain.
            // The reverted one must have left that list already, or the flag would stay true.
            isPinnedTrigger = std::ranges::any_of(GetAppliedGameEffects(true), [](auto& other) {
                return other->data->gameEffectType == GameEffectType::PinnedTrigger;
            });
            break;
        case GameEffectType::AntiAir:
            // Starts from the bullet data and not from the current flag, which may be the work of
            // the very effect that is being reverted.
            antiAircraft =
                RemainingFlag(effect, bulletData->IsAntiAircraft(), &WeaponEffectData::isAntiAir, SlotId());
            break;
        case GameEffectType::ArmorBreak:
            isArmorBreak =
                RemainingFlag(effect, bulletData->IsArmorBreak(), &WeaponEffectData::isArmorBreak, SlotId());
            break;
        case GameEffectType::PinnedSpeedModifier:
            SetPinnedSpeedModifier(effect, effect.RevertFloatValue(pinnedSpeedModifier));
            break;
        default:
            GameEntity::RevertGameEffect(effect, entityId);
    }
}

// Needs a weapon with a slot. Flag effects may therefore be applied or reverted only after
// SetOrigin and before CleanUp lets go of the weapon.
int32_t BulletEntity::SlotId() const { return parentWeapon->parentWeaponSlot->slotId; }

void BulletEntity::SetPinnedSpeedModifier(const GameEffect& effect, float value) {
    if (effect.data->MathEffect()->modificationType == ModificationType::percentage)
        LogError(*this, "Invalid modificationType (percentage) for GameEffectType.PinnedSpeedModifier in {}",
                 effect.data->name);
    // A percentage effect is logged but still goes through. A value of -120 is stored as -90, so a
    // victim keeps some speed.
    pinnedSpeedModifier = std::max(value, MINIMUM_PINNED_SPEED_MODIFIER);
}

void BulletEntity::VisitEffectHandlers(bool onlyEnabled, const HandlerVisit& visit) {
    GameEntity::VisitEffectHandlers(onlyEnabled, visit);
    // The dummy area has effect handlers of its own, which a visitor reaches through its bullet.
    if (dummyAoe) dummyAoe->VisitEffectHandlers(onlyEnabled, visit);
}

// -- the save --------------------------------------------------------------------------

BulletSavedData BulletEntity::GenerateSavedData() const {
    BulletSavedData saved{.EntityID = bulletData->name,
                          .IsAntiAircraft = antiAircraft,
                          .AircraftModifier = aircraftModifier,
                          .AntiAircraftModifier = antiAircraftModifier,
                          .ShieldModifier = shieldModifier,
                          .AntiShieldModifier = antiShieldModifier,
                          .IsPinnedTrigger = isPinnedTrigger,
                          .PinnedSpeedModifier = pinnedSpeedModifier,
                          .PinnedTimeLength = pinnedTimeLength};
    // The area comes by callback and may not be there yet; the save then has no entry for it.
    if (dummyAoe) saved.AreaOfEffect = dummyAoe->GenerateSavedData();
    return saved;
}

void BulletEntity::RestoreSavedData(const BulletSavedData& saved) {
    // Has to run after SetData, because SetFigures would put the base values back over the
    // restored ones.
    antiAircraft = saved.IsAntiAircraft;
    aircraftModifier = saved.AircraftModifier;
    antiAircraftModifier = saved.AntiAircraftModifier;
    shieldModifier = saved.ShieldModifier;
    antiShieldModifier = saved.AntiShieldModifier;
    isPinnedTrigger = saved.IsPinnedTrigger;
    pinnedSpeedModifier = saved.PinnedSpeedModifier;
    pinnedTimeLength = saved.PinnedTimeLength;
    if (dummyAoe && saved.AreaOfEffect) dummyAoe->RestoreSavedData(*saved.AreaOfEffect);
}

}  // namespace keepfront
