/*
 * Keeps a weapon's figures: it fills them from the data or from another weapon, lets game effects
 * change them and take themselves back, and writes them to the save. The WeaponFigures part holds
 * the values as they are now, while weaponData points to the unchanged data they started from. A
 * dummy bullet from the pool belongs to the set-up; it arrives through a callback, and
 * weaponIsReady stays false until then. The range functions build on the current figures and add
 * what the carrier's elevation or the bullet's burst brings.
 */
#include "game/entities/weapons/Weapon.h"

#include "framework/logging/LoggingExtensions.h"
#include "framework/pool/PoolManager.h"
#include "game/board/paths/PathsManager.h"
#include "game/board/places/NormalizedTilePos.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/entities/weapons/AreaOfEffect.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/entities/weapons/WeaponReach.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/rules/GameEffect.h"
#include "game/saved/WeaponSavedData.h"

namespace keepfront {

COMPONENT(Weapon)

// -- set-up --------------------------------------------------------------------------

void Weapon::EntityInit() {
    GameEntity::EntityInit();
    if (exitAnchors.empty())
        LogError(*this, "[Cannon] exitAnchors not defined for {} in {}", GetObject().name,
                 GetTransform().Parent() ? GetTransform().Parent()->object.name : "");
    if (EntityManager* manager = EntityManager::Instance()) manager->AddEntity(*this);
}

// Sets the floor under both values as a percentage of their base: with a base of 4 and leastLeft
// at 25 the cap is 1. It has to run again whenever the values are replaced as a whole, since the
// cap is part of them.
static void LimitCuts(WeaponFigures& figures) {
    const float left = GlobalSettingsData::Instance().entitiesSettings.leastLeft;
    for (GameEffectValue* one : {&figures.rateOfFire, &figures.reloadTime})
        one->minimumCap = one->baseValue * left / 100;
}

// The figures come first because RequestDummyBullet reads weaponData. The null means that there is
// no weapon to copy the bullet from.
void Weapon::SetData(const WeaponData& data) {
    SetFigures(data);
    RequestDummyBullet(nullptr);
    GameEffectInitialize();
}

void Weapon::SetFigures(const WeaponData& data) {
    weaponData = &data;
    // Replaces the figures as a block, so whatever effects had made of them is gone, while the
    // rest of the weapon stays as it is.
    static_cast<WeaponFigures&>(*this) = {
        .targetingPriorities = data.targetingPriorities,
        .distanceRange = data.distanceRange,
        .rateOfFire = GameEffectValue(data.rateOfFire),
        .reloadTime = GameEffectValue(data.reloadTime),
        .magazineSize = GameEffectValue(static_cast<float>(data.magazineSize)),
        .maxExitPoint = data.maxExitPoint,
        .isDetection = data.isDetection,
    };
    LimitCuts(*this);
    SetDefaultModifiers();
    dataInitialized = true;
}

// Takes the figures as effects have left them in the other weapon, not those of the data, and
// therefore its modifiers too. The caps come along with the values, so LimitCuts isn't needed.
void Weapon::CopyDataFrom(Weapon& other) {
    weaponData = other.weaponData;
    static_cast<WeaponFigures&>(*this) = other;
    CopyModifiers(other);
    dataInitialized = true;
    RequestDummyBullet(&other);
    GameEffectInitialize(&other);
}

void Weapon::CleanUp() {
    IsDead = markForRemoval = true;
    StopShooting();
    weaponInstances.clear();
    ReleaseDummyBullet();
    MarkForDeletion(true);
    // The manager may be gone before the weapon, so its existence is checked before it is asked
    // for.
    EntityManager* manager = EntityManager::IsInstanceNull() ? nullptr : EntityManager::Instance();
    if (manager) manager->RemoveEntity(*this);
    GameEntity::CleanUp();
}

void Weapon::PlacementRefreshed() {
    // TargetSearch measures from this stored tile, so it has to be refreshed after each move.
    myTilePos = GlobalizedTilePos::ConvertFromWorldPos(GetTransform().Position());
}

// All begin it with a full magazine.
void Weapon::OnWaveBeginMessage() {
    GameEntity::OnWaveBeginMessage();
    WeaponInstance::ForgetTurns();
    currentAnchorIndex = 0;
    StopShooting();
    // StopShooting alone would let a weapon go on with the magazine it had; dropping the instances
    // is what starts it afresh.
    weaponInstances.clear();
}

const std::string& Weapon::GetEntityType() const {
    // The function returns a reference, so the empty name for a weapon without data has to outlive
    // the call.
    static const std::string none;
    return weaponData ? weaponData->name : none;
}

// -- its dummy bullet ------------------------------------------------------------------

// Out of sight it receives the effects that are meant for bullets.
void Weapon::RequestDummyBullet(Weapon* original) {
    static const Vector3 dummyBulletPosition(-1000);
    weaponIsReady = false;
    // The callback may come after the weapon or its carrier has gone, so it holds Refs and sends
    // the bullet back to the pool in that case.
    PoolManager::Acquire<BulletEntity>(
        weaponData->GetBulletData().templateId,
        [self = Ref<Weapon>(this), from = Ref<Weapon>(original)](BulletEntity* bullet) {
            if (!self || !self->parent) return bullet->Recycle();
            // The former dummy bullet is kept until its successor arrives, and goes back to the
            // pool here.
            self->ReleaseDummyBullet();
            self->dummyBullet = bullet;
            const BulletData& data = self->weaponData->GetBulletData();
            bullet->GetObject().name = "Dummy" + data.name + "From" + self->parent->GetObject().name;
            bullet->GetTransform().SetPosition(dummyBulletPosition);
            bullet->SetParent(self);
            Transform &slot = self->parentWeaponSlot->GetTransform(), &barrel = self->NextAnchor();
            // The other weapon may still be waiting for its own dummy bullet; then this one is
            // built from the data instead.
            if (from && from->dummyBullet) {
                bullet->CopyDataFrom(*from->dummyBullet, slot, barrel, *self, 0, true);
            } else {
                bullet->SetData(data, slot, barrel, *self, 0, true);
                bullet->IsOriginalCopy = true;
            }
            self->weaponIsReady = true;
            self->CalculateBulletsNeeded();
        });
}

void Weapon::ReleaseDummyBullet() {
    if (dummyBullet) dummyBullet->Recycle();
    dummyBullet = nullptr;
}

// Estimates the shots in the air from the flight time plus 5 seconds of margin, limited by the
// magazine. With range 10, speed 5 and 2 shots a second, the flight counts 7 seconds and the delay
// 0.5, which makes 14 + 1 = 15 bullets; a magazine of 6 lowers that to 6, and three exits with
// multiplyByExitPoint raise it to 18. A bullet without speed gives 0, and without a dummy bullet
// the old number stays.
void Weapon::CalculateBulletsNeeded() {
    if (!dummyBullet) return;
    float delay = 1 / GetMyRateOfFire();
    bulletsInstancesNeeded = 0;
    if (dummyBullet->speed <= 0 || delay <= 0) return;
    float flight = weaponData->distanceRange.Max() / dummyBullet->speed + 5;
    bulletsInstancesNeeded = std::min(magazineSize.IntValue(), ToInt(std::ceil(flight / delay)) + 1);
    if (weaponData->multiplyByExitPoint)
        bulletsInstancesNeeded *= static_cast<int32_t>(GetExits(false).size());
}

// -- how far it reaches ------------------------------------------------------------------

float Weapon::ElevationBonus() const {
    auto* building = dynamic_cast<BuildingEntity*>(parent.Get());
    if (!building || !weaponData || weaponData->ignoreRangeElevationBonus || weaponData->displayAoEAsRange)
        return 0;
    // The first level brings nothing: elevation 3 adds 2 tiles, elevation 1 or 0 adds none.
    return static_cast<float>(std::max(0, building->Elevation() - 1));
}

float Weapon::GetDistanceRangeMax() const { return GetRangeWithoutElevationBonus().Max() + ElevationBonus(); }

RangeFloat Weapon::GetRange() const {
    return weaponData ? RangeFloat(distanceRange.Min(), GetDistanceRangeMax()) : RangeFloat();
}

// What bursts round itself reaches as far as its burst.
RangeFloat Weapon::GetRangeWithoutElevationBonus() const {
    if (!weaponData) return {};
    if (!weaponData->displayAoEAsRange) return distanceRange;
    // The dummy bullet's own burst counts once it is there; until then the size in the data stands
    // in.
    const AreaOfEffect* burst = dummyBullet ? dummyBullet->dummyAoe.Get() : nullptr;
    return {0, burst ? burst->Radius() : weaponData->GetBulletData().areaOfEffectData.size};
}

bool Weapon::TargetsExitPoints() const {
    return std::ranges::count(targetingPriorities, TargetingPriority::ExitPoints) > 0;
}

// Here the range counts zones.
std::vector<PathExit> Weapon::GetExits(bool zoneOnly) const {
    auto zoneOf = [](const GlobalizedTilePos& tile) { return *tile.ConvertToNormalizedTilePos().ZonePos; };
    // Reads the position itself and not myTilePos, so the answer holds even before
    // PlacementRefreshed has run.
    NormalizedZonePos own = zoneOf(GlobalizedTilePos::ConvertFromWorldPos(GetTransform().Position()));
    float min = distanceRange.Min(), max = GetDistanceRangeMax();
    std::vector<PathExit> exits = PathsManager::Instance()->GetExits(zoneOnly);
    std::erase_if(exits, [&](const PathExit& exit) {
        return !own.IsInsideDistanceRange(zoneOf(exit.ExitPoint), min * min, max * max);
    });
    return exits;
}

bool Weapon::ReachesPath() const {
    return TargetsExitPoints() ? !GetExits(true).empty() : WeaponReach(*this).HasPath();
}

// Weapons of neither towers nor allies get 1 and so keep their plain value. The factor is
// multiplied in on reading and isn't stored, so effects and the save work on the value without it.
static float FactorOf(GameEntity& owner, float ofTowers, float ofAllies) {
    if (owner.IsBuildingEntity()) return ofTowers;
    return owner.IsAllyCharacter() ? ofAllies : 1;
}

float Weapon::GetMyRateOfFire() {
    const EntitiesSettingsData& settings = GlobalSettingsData::Instance().entitiesSettings;
    return rateOfFire.Value() * FactorOf(GetClosestRelevantParent(), settings.TowersRateOfFireModifier(),
                                         settings.AlliesRateOfFireModifier());
}

float Weapon::GetMyReloadTime() {
    const EntitiesSettingsData& settings = GlobalSettingsData::Instance().entitiesSettings;
    return reloadTime.Value() * FactorOf(GetClosestRelevantParent(), settings.TowersReloadTimeModifier(),
                                         settings.AlliesReloadTimeModifier());
}

// -- game effects --------------------------------------------------------------------------

GameEffectTypes Weapon::GetSupportedGameEffectTypes() const {
    using enum GameEffectType;
    return {Detection,        RateOfFire,       MagazineSize,
            ReloadTime,       ReplaceWeapon,    EnableWeapon,
            MinDistanceRange, MaxDistanceRange, ReplaceTargetingPriorities,
            MaxExitPoint};
}

// What it was made for counts, not how it aims now.
bool Weapon::IsMatchFilter(const GameEffectFilters& filter) {
    switch (filter.filterType) {
        case GameEffectFilterType::BulletsType:
            return false;
        case GameEffectFilterType::WeaponsType:
            return filter.weaponsType == GetEntityType();
        case GameEffectFilterType::TargetingPriority:
            return weaponData && std::ranges::any_of(filter.targetingPriorities, [&](TargetingPriority one) {
                       return std::ranges::count(weaponData->targetingPriorities, one) > 0;
                   });
        default:
            return parent && parent->IsMatchFilter(filter);
    }
}

bool Weapon::IsTargetByGameEffect(GameEffectTarget target, const GameEffect& effect) {
    // An effect aimed at the carrier also reaches its weapons, but not one that has no data yet.
    return weaponData && ((parent && parent->IsTargetByGameEffect(target, effect)) ||
                          GameEntity::IsTargetByGameEffect(target, effect));
}

// Tries the effect without storing the result. If the value comes out the same, the effect counts
// as not felt.
static bool WouldChange(const GameEffectValue& value, const GameEffect& effect) {
    return effect.GetValue(value).Value() != value.Value();
}

bool Weapon::WouldFeel(const GameEffect& effect) const {
    GameEffectType type = effect.data->gameEffectType;
    if (type == GameEffectType::RateOfFire) return WouldChange(rateOfFire, effect);
    if (type == GameEffectType::ReloadTime) return WouldChange(reloadTime, effect);
    return GameEntity::WouldFeel(effect);
}

void Weapon::ApplyGameEffect(GameEffect& effect, GameEntity*) {
    switch (effect.data->gameEffectType) {
        case GameEffectType::ReplaceTargetingPriorities:
            return ReplaceTargetingPriorities(effect);
        case GameEffectType::ReplaceWeapon:
            return ReplaceWeapon(effect);
        case GameEffectType::EnableWeapon:
            return SwitchWeapon(effect, false);
        case GameEffectType::Detection:
            if (effect.data->weaponEffects.empty())
                LogError(*this, "WeaponEffects undefined in {}", effect.data->name);
            effect.data->SetWeaponFlag(isDetection, &WeaponEffectData::isDetection, parentWeaponSlot->slotId);
            break;
        default:
            ChangeFigure(effect, false);
    }
}

// Replaced weapons and targeting priorities have no case of their own here: they end up in
// ChangeFigure, which ignores them, so taking back such an effect leaves the weapon as it is.
void Weapon::RevertGameEffect(GameEffect& effect, int32_t) {
    switch (effect.data->gameEffectType) {
        case GameEffectType::EnableWeapon:
            return SwitchWeapon(effect, true);
        case GameEffectType::Detection:
            isDetection = RemainingFlag(effect, weaponData->isDetection, &WeaponEffectData::isDetection,
                                        parentWeaponSlot->slotId);
            break;
        default:
            ChangeFigure(effect, true);
    }
}

void Weapon::ChangeFigure(const GameEffect& effect, bool isReverted) {
    auto change = [&](GameEffectValue& value) {
        value = isReverted ? effect.RevertValue(value) : effect.GetValue(value);
    };
    auto changed = [&](float value) {
        return isReverted ? effect.RevertFloatValue(value) : effect.GetFloatValue(value);
    };
    switch (effect.data->gameEffectType) {
        case GameEffectType::MagazineSize:
            return change(magazineSize);
        case GameEffectType::ReloadTime:
            return change(reloadTime);
        case GameEffectType::RateOfFire:
            change(rateOfFire);
            return CalculateBulletsNeeded();
        case GameEffectType::MinDistanceRange:
            return distanceRange.SetMin(changed(distanceRange.Min()));
        case GameEffectType::MaxDistanceRange:
            distanceRange.SetMax(changed(distanceRange.Max()));
            // The weapon hasn't moved, but the method is virtual and StraightLineWeapon, for one,
            // overrides it.
            PlacementRefreshed();
            return CalculateBulletsNeeded();
        case GameEffectType::MaxExitPoint:
            // The detour through float loses nothing for the default of 99999, as floats hold
            // whole numbers exactly up to 16777216.
            maxExitPoint = Truncate<int32_t>(changed(static_cast<float>(maxExitPoint)));
            break;
        default:
            break;
    }
}

void Weapon::ReplaceTargetingPriorities(const GameEffect& effect) {
    for (const WeaponEffectData& entry : effect.data->weaponEffects) {
        bool isMeant = entry.allWeaponSlots || entry.weaponSlotId == parentWeaponSlot->slotId ||
                       entry.weaponType == weaponData->name;
        // Looked up anew for each entry: among several that fit, the last one wins, but once
        // OnPath is in the list, later entries change nothing more.
        bool firesAtRoad = std::ranges::count(targetingPriorities, TargetingPriority::OnPath) > 0;
        if (isMeant && !firesAtRoad) targetingPriorities = entry.targetingPriorities;
    }
}

void Weapon::ReplaceWeapon(const GameEffect& effect) {
    for (const WeaponEffectData& entry : effect.data->weaponEffects) {
        if (entry.weaponSlotId != parentWeaponSlot->slotId) continue;
        // SetData overwrites the figures, so the two recalculation steps have to enclose it; the
        // second then works on the new weapon's values. Until the new dummy bullet arrives,
        // weaponIsReady is false.
        RecalculateAllGameEffectsCleanUpStep();
        SetData(*entry.weaponType);
        enable = entry.enable;
        RecalculeAllGameEffectsUpdateStep();
    }
}

void Weapon::SwitchWeapon(const GameEffect& effect, bool isReverted) {
    for (const WeaponEffectData& entry : effect.data->weaponEffects) {
        if (entry.weaponSlotId != parentWeaponSlot->slotId) continue;
        // Reverting turns the entry round: one that enables switches the weapon on when applied
        // and off when taken back, and one that disables does the opposite.
        enable = entry.enable != isReverted;
        if (auto* owner = dynamic_cast<EntityWithWeaponSlots*>(&GetClosestRelevantParent()))
            owner->WeaponEnabled(*parentWeaponSlot, enable);
        RecalculateAllGameEffectsCleanUpStep();
        RecalculeAllGameEffectsUpdateStep();
        CalculateBulletsNeeded();
    }
}

void Weapon::VisitEffectHandlers(bool onlyEnabled, const HandlerVisit& visit) {
    GameEntity::VisitEffectHandlers(onlyEnabled, visit);
    // Passes the visit on to the dummy bullet, so that handlers on it are found through the
    // weapon.
    if (dummyBullet) dummyBullet->VisitEffectHandlers(onlyEnabled, visit);
}

// -- the save --------------------------------------------------------------------------------

WeaponSavedData Weapon::GenerateSavedData() const {
    // Rounding can lift the heading to a full turn, which the remainder brings back to 0: 359.7
    // becomes 360 and is saved as 0. Rate of fire and reload time are saved as whole effect
    // values, the magazine only as a whole number.
    WeaponSavedData saved{.EntityID = GetEntityType(),
                          .Enabled = enable,
                          .DistanceRangeMin = distanceRange.Min(),
                          .DistanceRangeMax = distanceRange.Max(),
                          .MagazineSize = magazineSize.IntValue(),
                          .ReloadTime = reloadTime,
                          .RateOfFire = rateOfFire,
                          .MaximumExitPoint = maxExitPoint,
                          .Heading = static_cast<int32_t>(std::lround(Heading())) % 360,
                          .IsDetection = isDetection,
                          .TargetingPriorities = targetingPriorities};
    if (dummyBullet) saved.DummyBullet = dummyBullet->GenerateSavedData();
    return saved;
}

// Its reach and its targets come from its effects alone.
void Weapon::RestoreSavedData(const WeaponSavedData& saved) {
    enable = saved.Enabled;
    // The save has lost the fraction, which effects still need to take themselves back.
    if (magazineSize.IntValue() != saved.MagazineSize)
        magazineSize = GameEffectValue(static_cast<float>(saved.MagazineSize));
    isDetection = saved.IsDetection;
    maxExitPoint = saved.MaximumExitPoint;
    // A negative heading leaves the turret as it stands.
    if (saved.Heading >= 0 && !deactivateYAxisRotation)
        Turret().SetRotation(Yaw(static_cast<float>(saved.Heading)));
    rateOfFire = saved.RateOfFire;
    reloadTime = saved.ReloadTime;
    // The saved values have just replaced both figures, caps included, so the floors are set again
    // from today's settings.
    LimitCuts(*this);
    // The bullet's part of the save is applied only if the dummy bullet has arrived by now.
    if (dummyBullet) dummyBullet->RestoreSavedData(saved.DummyBullet);
}

}  // namespace keepfront
