// How a building is hurt, dies and comes back, and what game effects make of it.

#include "framework/logging/LoggingExtensions.h"
#include "framework/messaging/MessageRelay.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/data/signals/RunningGame.h"
#include "game/data/zones/Section.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/rules/GameEffect.h"

namespace keepfront {

// -- damage ------------------------------------------------------------------------------

static float ArmorThatCounts(float armor) {
    return GlobalSettingsData::Instance().entitiesSettings.ArmorThatCounts(armor);
}

float BuildingEntity::GetProcessedArmor() { return ArmorThatCounts(armor); }

void BuildingEntity::ApplyDamageOnHealth(float damage, GameEntity* sourceEntity, float, bool fromCollision) {
    if (IsDead) return;
    // Armor counts against collisions alone: with a processed armor of 25, a hit of 40 takes 30.
    if (fromCollision) damage *= 1 - GetProcessedArmor() / 100;
    hp -= damage;
    if (damage > 0) {
        // Listeners get the whole blow with armor taken off, and may read an hp below zero, since
        // it is set to 0 further down.
        OnDamageEvent(*this, damage, sourceEntity);
        OnUpdateEvent();
    }
    if (hp > 0) {
        if (damage > 0) Credit(sourceEntity, LiveStatType::DamageDone, damage);
        return;
    }
    // hp is zero or below here, so the sum is the health that was left: 10 hp struck by 25 leaves
    // -15 and credits 10.
    Credit(sourceEntity, LiveStatType::DamageDone, damage + hp);
    hp = 0;
    Dead(sourceEntity, false);
}

// Whoever runs into it meets all the health it has.
void BuildingEntity::CollisionHit(GameEntity& collidedEntity) {
    collidedEntity.ApplyDamage(hp, this, 1, true);
}

void BuildingEntity::Dead(GameEntity* sourceEntity, bool) {
    // Death is told once; a second call returns here until Reborn clears the flag.
    if (std::exchange(IsDead, true)) return;
    // The cast of a null source gives null, so a death without a striker, as from an effect, goes
    // out as OnCollisionDieEvent.
    bool isShot = dynamic_cast<BulletEntity*>(sourceEntity);
    (isShot ? OnDieEvent : OnCollisionDieEvent)(*this, sourceEntity);
    Signal<GameplayEvent::OnBuildingKilled>::Send(this);
    EntityManager::Instance()->AddToDeadRoutine(*this, dieTimeout, [this] { DeadComplete(); });
}

// One that still stands is only mended.
void BuildingEntity::Reborn() {
    // Takes back what Dead handed to the manager, before the building stands again.
    EntityManager::Instance()->RemoveFromDeadRoutine(*this);
    // Full health is set before the event, so listeners read it.
    hp = MaxHp();
    if (std::exchange(IsDead, false)) OnRebornEvent(*this);
    OnUpdateEvent();
}

// -- game effects --------------------------------------------------------------------------

GameEffectTypes BuildingEntity::GetSupportedGameEffectTypes() const {
    using enum GameEffectType;
    // A type listed here without a case in ApplyGameEffect and RevertGameEffect falls to the base
    // class, as ShieldBonus does.
    return EntityWithUpgrades::GetSupportedGameEffectTypes() | GameEffectTypes{ShieldBonus,
                                                                               ReplaceType,
                                                                               SellPriceModifier,
                                                                               Armor,
                                                                               GameEffectType::Reborn,
                                                                               SetBuildingInteractable,
                                                                               SetUpgradesVisibility,
                                                                               SetUpgradesInteractable};
}

bool BuildingEntity::IsTargetByGameEffect(GameEffectTarget target, const GameEffect& effect) {
    return target == GameEffectTarget::AllBuildings ||
           EntityWithUpgrades::IsTargetByGameEffect(target, effect);
}

bool BuildingEntity::IsMatchFilter(const GameEffectFilters& filter) {
    switch (filter.filterType) {
        // If MaxNodeHeight were 5, a building at 5 would match a filter for 4, and no building one
        // for 5.
        case GameEffectFilterType::Elevation:
            // A Platform on the highest ground lifts nobody off it.
            return std::min(Elevation(), MaxNodeHeight - 1) == filter.elevation;
        case GameEffectFilterType::GameEntityName:
            return filter.selfId == selfId;
        case GameEffectFilterType::TowersType:
            return filter.towersType == buildingType ||
                   std::ranges::count(data->variantOfTowerTypes, filter.towersType);
        default:
            return false;
    }
}

bool BuildingEntity::WouldFeel(const GameEffect& effect) const {
    const GameEffectData& definition = *effect.data;
    const bool isRepairAtOnce = definition.gameEffectType == GameEffectType::HpRepair &&
                                definition.gameplayEventTarget == GameplayEvent::OnDemand;
    // A repair on demand is felt while health is missing.
    if (isRepairAtOnce) return hp < MaxHp();
    if (definition.gameEffectType != GameEffectType::Armor) return EntityWithUpgrades::WouldFeel(effect);
    // Compares what counts, not the raw figure, so a change of armor that makes no difference to a
    // collision is not felt.
    return ArmorThatCounts(effect.GetFloatValue(armor)) != ArmorThatCounts(armor);
}

void BuildingEntity::ApplyGameEffect(GameEffect& effect, GameEntity* involvedEntity) {
    const GameEffectData& definition = *effect.data;
    switch (definition.gameEffectType) {
        case GameEffectType::Armor:
            armor = effect.GetFloatValue(armor);
            break;
        case GameEffectType::HpBonus:
            ApplyHpBonus(effect);
            break;
        case GameEffectType::HpRepair:
            // The last argument is the least hp that is left: at 0 a negative change can kill, at
            // 1 it cannot.
            ApplyHpRepair(effect, 0);
            break;
        case GameEffectType::HpNonLethalDamage:
            ApplyHpRepair(effect, 1);
            break;
        case GameEffectType::Reborn:
            Reborn();
            break;
        case GameEffectType::SellPriceModifier:
            sellPrice = effect.GetValue(sellPrice);
            break;
        case GameEffectType::ReplaceType:
            LogError(*this, "GameEffectType.ReplaceType no longer supported. See GameEffect {}",
                     definition.name);
            break;
        case GameEffectType::SetBuildingInteractable:
        case GameEffectType::SetUpgradesVisibility:
        case GameEffectType::SetUpgradesInteractable:
            SetSwitch(definition, false);
            break;
        default:
            EntityWithUpgrades::ApplyGameEffect(effect, involvedEntity);
    }
}

void BuildingEntity::RevertGameEffect(GameEffect& effect, int32_t entityId) {
    const GameEffectData& definition = *effect.data;
    switch (definition.gameEffectType) {
        case GameEffectType::Armor:
            armor = effect.RevertFloatValue(armor);
            break;
        case GameEffectType::HpBonus:
            SetMaxHp(effect.RevertValue(maxHp));
            break;
        case GameEffectType::HpRepair:
        case GameEffectType::HpNonLethalDamage: {
            // The difference is worked out on the maximum: if reverting gives 80 for a maximum of
            // 100, 20 hp go. Both kinds stop at 1 hp, so taking such an effect back does not kill.
            float change = effect.RevertFloatValue(MaxHp()) - MaxHp();
            Repair(change, 1);
            OnDamageEvent(*this, change, nullptr);
            break;
        }
        case GameEffectType::Reborn:
        case GameEffectType::ReplaceType:
            break;
        case GameEffectType::SellPriceModifier:
            sellPrice = effect.RevertValue(sellPrice);
            break;
        case GameEffectType::SetBuildingInteractable:
        case GameEffectType::SetUpgradesVisibility:
        case GameEffectType::SetUpgradesInteractable:
            SetSwitch(definition, true);
            break;
        default:
            EntityWithUpgrades::RevertGameEffect(effect, entityId);
    }
}

// The save of a run knows what such effects have made of the headquarters.
void BuildingEntity::ApplyHpBonus(GameEffect& effect) {
    if (Kind() == BuildingType::HQ && RunningGame::Get().isLoading()) return;
    float before = MaxHp();
    SetMaxHp(effect.GetValue(maxHp));
    if (!IsDead) GameplayUnlockMessages::BuildingHealthChanged(MaxHp() - before);
    // SetMaxHp leaves at least 1 hp, so a maximum gone to 0 has to be caught here.
    if (MaxHp() <= 0) Dead(nullptr, false);
}

void BuildingEntity::ApplyHpRepair(GameEffect& effect, float minimumHPKept) {
    if (RunningGame::Get().isLoading()) return;
    // The change is worked out from the maximum, not from the present hp: where the effect turns a
    // maximum of 200 into 250, it is 50. At 190 hp the cap lets in 10, and the headquarters
    // reports those 10.
    const float change = effect.GetFloatValue(MaxHp()) - MaxHp(), before = hp;
    Repair(change, minimumHPKept);
    if (Kind() == BuildingType::HQ && hp > before) GameplayUnlockMessages::HQRepaired(hp - before);
}

void BuildingEntity::SetMaxHp(const GameEffectValue& value) {
    // Health moves with the maximum: 60 of 100 becomes 110 of 150, and 60 again when that is taken
    // back. From 20 of 100 down to a maximum of 50 it stops at 1, so this step does not kill.
    float gained = value.Value() - MaxHp();
    maxHp = value;
    // A dead building takes the new maximum but no health; Reborn fills it up later.
    if (IsDead) return;
    hp = std::max(std::min(hp + gained, MaxHp()), 1.0f);
    OnUpdateEvent();
}

void BuildingEntity::Repair(float change, float least) {
    if (IsDead) return;
    // Capped from above first and then raised to least. With a least of 0, hp can end at exactly
    // 0, and Dead then runs before the update is told.
    hp = std::max(std::min(hp + change, MaxHp()), least);
    if (hp <= 0) Dead(nullptr, false);
    OnUpdateEvent();
}

void BuildingEntity::SetSwitch(const GameEffectData& definition, bool isReverted) {
    const BuildingEffectData* wanted = definition.BuildingEffect();
    if (!wanted) return;
    if (definition.gameEffectType == GameEffectType::SetBuildingInteractable) {
        // Undoing sets the opposite of the wanted value, not the one that stood before: a false
        // that was applied comes back as true.
        isInteractable = wanted->isInteractable != isReverted;
    } else if (definition.gameEffectType == GameEffectType::SetUpgradesVisibility) {
        areUpgradesVisible = wanted->areUpgradesVisible != isReverted;
    } else {
        areUpgradesInteractable = wanted->areUpgradesInteractable != isReverted;
    }
}

}  // namespace keepfront
