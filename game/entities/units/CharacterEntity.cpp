/*
 * Carries a unit through its life, from its set-up to its death. SetData or CopyDataFrom gives it
 * its figures, Initialize puts it on a path and tells OnSpawn, and after that the steps of
 * PathFollower call CollisionTest here. Health runs out in ApplyDamageOnHealth or in Repair, and
 * both then call Dead, which lets one call through in each life and ends in DeadComplete. Its two
 * stages are marked by isDying and IsDead. Units come from a pool, so EntityInit has to clear what
 * the last life left behind.
 */
#include "game/entities/units/CharacterEntity.h"

#include "framework/messaging/MessageRelay.h"
#include "game/Services.h"
#include "game/board/TileBasement.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/TilePath.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/units/Toughness.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/entities/weapons/LandMineEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffect.h"
#include "game/rules/RandomService.h"

namespace keepfront {

COMPONENT(CharacterEntity)

// -- set-up --------------------------------------------------------------------------

void CharacterEntity::EntityInit() {
    PathFollower::EntityInit();
    // Without this a unit from the pool could not die a second time, as Dead returns at once while
    // the mark is set.
    isDying = false;
}

void CharacterEntity::SetData(const CharacterData& data) {
    SetFigures(data);
    SetIsCamouflage(data.isCamouflage);
    EntityWithWeaponSlots::SetData(data.weaponSlots, 1, 1);
    GameEffectInitialize();
}

void CharacterEntity::SetFigures(const CharacterData& data) {
    characterData = &data;
    labels = data.labels;
    // Health comes first, because the maximum is built from it.
    hp = Toughness::BasicHealth(data);
    maxHp = GameEffectValue(hp);
    shield = maxShield = static_cast<float>(data.shield);
    speed = GameEffectValue(data.speed);
    // Set after the speed, whose assignment replaces the whole value. With a speed of 2 and
    // leastLeft at 30 the cap is 0.6.
    speed.minimumCap = data.speed * GlobalSettingsData::Instance().entitiesSettings.leastLeft / 100;
}

// Effects that hurt everybody hurt the original too: its wounds are its own.
void CharacterEntity::CopyDataFrom(CharacterEntity& other) {
    characterData = other.characterData;
    labels = other.labels;
    maxHp = other.maxHp;
    // Has to follow the copy of maxHp, from which MaxHp() reads.
    hp = MaxHp();
    shield = other.shield;
    maxShield = other.maxShield;
    speed = other.speed;
    SetIsCamouflage(other.isCamouflage);
    EntityWithWeaponSlots::CopyDataFrom(other);
}

bool CharacterEntity::WeaponsAreReady() const {
    return std::ranges::all_of(weaponSlots, [](auto& slot) { return slot->weapon->weaponIsReady; });
}

// An Old One is to be feared most, however tame the swarm has become before him.
void CharacterEntity::ApplyTensionBonus() {
    const float perWave = GlobalSettingsData::Instance().generalSettings.tensionMultiplier;
    // Raises the base and not the final value. With a multiplier of 5 and a tension of 10 the
    // factor is 1.5, so a base of 200 becomes 300.
    if (!IsOldOne())
        maxHp.baseValue *= 1 + perWave * static_cast<float>(RunningGame::Get().hqTension()) / 100;
    // Health is filled up again, so this belongs before the unit can be hurt.
    hp = MaxHp();
}

void CharacterEntity::Initialize(std::shared_ptr<TilePath> newPath, float spawnDotIndex,
                                 GameEntity* parentEntity, int32_t index) {
    // The path has to be in place before InitializeOnPath and the effects, which read it.
    path = std::move(newPath);
    float length = static_cast<float>(path->Tiles.size());
    // Foes walk from high indices down to 0, so a smaller start index is a shorter way. On 40
    // tiles a drawn share of 0.25 starts at 30, but an unskippable minimum of 35 lifts that to 35.
    // Paths no longer than the minimum are left alone.
    if (characterData->skipsTiles && characterData->unskippablePathMinimum < length) {
        float skipped = RandomService::Range(RandomType::Generic, characterData->pathSkipPercentageLowerBound,
                                             characterData->pathSkipPercentageUpperBound);
        spawnDotIndex = std::max(length - skipped * length, characterData->unskippablePathMinimum);
    }
    // EntityAltitudeUpdate makes it targetable again when it is low enough. Until then
    // EntityUpdate takes it for falling and hardly moves it along the path.
    if (doesSkyfall) IsTargetable = false;
    InitializeOnPath(spawnDotIndex, index);
    AddEffects(characterData->defaultUpgrade.effects, characterData->defaultUpgrade);
    // Asks for Speed() at each call instead of keeping a number, so a change of speed tells from
    // the next step on.
    getVelocity = [this](double, float deltaTime) { return Speed() * deltaTime; };
    // Comes last, so that listeners find the unit on its path and with its default effects.
    OnSpawn(*this, parentEntity);
}

void CharacterEntity::SetIsCamouflage(bool value) {
    isCamouflage = value;
    OnSetCamouflage(value);
}

Transform* CharacterEntity::GetTargetCenterOfMassTransform() {
    return weaponTargetSlot ? &weaponTargetSlot->transform : &GetTransform();
}

void CharacterEntity::Allocate() {
    // Runs for each life and not just for the first, since the same object is handed out again.
    EntityInit();
    OnResetAnimation();
}

void CharacterEntity::Deallocate() {
    // There may be no manager any more when the unit goes; the clean-up is needed all the same.
    if (EntityManager* manager = EntityManager::Instance()) manager->RemoveEntity(*this);
    CleanUp();
}

// -- whom it meets -------------------------------------------------------------------

void CharacterEntity::CollisionTest() {
    // A foe looks for a building on its tile, an ally for foes. A meeting of the two is therefore
    // found from the ally's side alone and does not count twice.
    if (IsEnemy()) {
        BuildingsCollisionTest(currentTilePos);
    } else {
        CharacterCollisionTest();
    }
}

void CharacterEntity::BuildingsCollisionTest(const GlobalizedTilePos& tilePos) {
    TileBasement* tile = ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(tilePos);
    if (!tile || !tile->entity) return;
    auto* building = dynamic_cast<BuildingEntity*>(tile->entity.Get());
    // Aircraft need both consents of the building, ground units just the first.
    if (building && building->CollideWithFoes() && (!IsAircraft() || building->CollideWithAircraft()))
        CollisionWith(*building);
}

void CharacterEntity::CharacterCollisionTest() {
    // Gathered before anybody is struck: a collision can kill, and a death may change the list
    // that is being walked.
    std::vector<CharacterEntity*> met;
    for (CharacterEntity* foe : EntityManager::Instance()->EnemyCharacters()) {
        if (foe->currentTilePos == currentTilePos) met.push_back(foe);
    }
    for (CharacterEntity* foe : met) CollisionWith(*foe);
}

void CharacterEntity::CollisionHit(GameEntity& collidedEntity) {
    // It strikes with the health it has left: a unit worn down from 100 to 40 hands on 40.
    collidedEntity.ApplyDamage(hp, this, 1, true);
}

// -- damage --------------------------------------------------------------------------

static float ApplyModifier(float value, float percent) { return value * percent / 100 + value; }

float CharacterEntity::ApplyAircraftDamageModifier(float damage, GameEntity* sourceEntity) {
    // Damage without a source has no modifier to ask for and passes unchanged.
    if (IsDead || !IsAircraft() || !sourceEntity) return damage;
    auto* bullet = dynamic_cast<BulletEntity*>(sourceEntity);
    // An anti-aircraft bullet brings its own modifier, all else uses the general one of the
    // source. A modifier of -25 turns 80 into 60, and one of 50 turns it into 120.
    return ApplyModifier(damage, bullet && bullet->antiAircraft ? bullet->antiAircraftModifier
                                                                : sourceEntity->aircraftModifier);
}

float CharacterEntity::ApplyDamageOnShield(float damage, GameEntity* sourceEntity, float ratio) {
    // Zero or negative damage goes past the shield untouched.
    float rest = damage > 0 ? GameEntity::ApplyDamageOnShield(damage, sourceEntity, ratio) : damage;
    // Listeners get the damage as it came in, not the part that the shield held back, and they are
    // told even when there was none.
    OnShieldDamage(*this, sourceEntity, damage);
    return rest;
}

float CharacterEntity::ApplyArmorDamageModifier(float damage, GameEntity* sourceEntity) {
    if (IsDead || !IsArmor()) return damage;
    auto* bullet = dynamic_cast<BulletEntity*>(sourceEntity);
    // A bullet that breaks armor replaces the unit's own modifier and is not added to it. The cast
    // also takes a null source, which then meets the plain armor.
    return ApplyModifier(damage, bullet && bullet->isArmorBreak ? bullet->armorBreakModifier : armorModifier);
}

void CharacterEntity::ApplyDamageOnHealth(float damage, GameEntity* sourceEntity, float, bool fromCollision) {
    if (IsDead || isDying) {
        // Hits on the dead or dying change no health and count as overkill, unless they come from
        // a collision.
        if (damage > 0 && !fromCollision) Credit(sourceEntity, LiveStatType::DamageOverkill, damage);
        return;
    }
    auto* bullet = dynamic_cast<BulletEntity*>(sourceEntity);
    if (bullet) {
        // Pinning comes before the loss of health, so even the hit that kills can still pin.
        TryToPinned(bullet->isPinnedTrigger, bullet->pinnedSpeedModifier, bullet->pinnedTimeLength);
    } else if (auto* mine = dynamic_cast<LandMineEntity*>(sourceEntity)) {
        TryToPinned(mine->IsPinnedTrigger, mine->PinnedSpeedModifier, mine->PinnedTimeLength);
    }

    hp -= damage;
    if (hp <= 0) {
        // Health is already below zero here, and adding the damage gives back what was left. With
        // 10 health and 25 damage it stands at -15: 10 count as done and 15 as overkill.
        Credit(sourceEntity, LiveStatType::DamageDone, hp + damage);
        if (hp < 0 && !fromCollision) Credit(sourceEntity, LiveStatType::DamageOverkill, -hp);
        Dead(sourceEntity, false);
        // Set after Dead, so while the death is being told the health still shows how far it fell.
        hp = 0;
    } else if (damage > 0) {
        Credit(sourceEntity, LiveStatType::DamageDone, damage);
    }
    // Anything but a bullet, a mine too, is reported as collision damage. This also follows a
    // deadly hit, when Dead has already run.
    if (damage > 0) (bullet ? OnDamage : OnCollisionDamage)(*this, sourceEntity, damage);
}

void CharacterEntity::TryToPinned(bool isPinnedTrigger, float speedModifier, float timeLength) {
    // Unpinned, the modifier is 0, so a positive one does not take hold. While pinned at -30, one
    // of -20 is ignored, an equal one can still lengthen the time, and -50 takes over.
    if (isPinnedTrigger && !IsAntiPinned() && speedModifier <= pinnedSpeedModifier)
        Pin(speedModifier, timeLength);
}

// What an ally does counts for the building that sent it out.
void CharacterEntity::LiveStatsAdd(LiveStatType type, float value, GameEntity& reportedByThisEntity) {
    PathFollower::LiveStatsAdd(type, value, reportedByThisEntity);
    if (IsEnemy()) return;
    GameEntity* sender = &GetOriginalRootParent();
    // If the root parent is no building, the headquarters gets the credit, and if there is none
    // either, nobody does.
    if (!sender->IsBuildingEntity()) sender = EntityManager::Instance()->GetHQEntity();
    if (sender) sender->GetChildLiveStat(GetEntityType(), type).AddValue(value);
}

// -- death -----------------------------------------------------------------------------

// Others hear of it while it still counts as alive: what they do then must not kill it again.
void CharacterEntity::Dead(GameEntity* sourceEntity, bool isPathDone) {
    // The exchange sets the mark and answers its old value, so the first call goes on and a nested
    // one from a listener returns. IsDead alone would come too late for that, as it is set after
    // the signal.
    if (IsDead || std::exchange(isDying, true)) return;
    // Who dies of the headquarters itself, and not of its gun, has walked his whole path.
    isPathDone |= dynamic_cast<HQEntity*>(sourceEntity) != nullptr;
    Signal<GameplayEvent::OnCharacterKilled>::Send(this, isPathDone);
    IsDead = true;
    ClearGameEffectHandler(false);
    if (IsEnemy()) {
        GameplayUnlockMessages::EnemyDestroyed(GetEntityType());
        RunningGame::Get().foeKilled(labels);
    }
    // Without a source there is no death event, no pay and no time lying there: the unit is marked
    // for removal at once. OnDead follows either way.
    sourceEntity ? DieFrom(*sourceEntity) : DeadComplete();
    OnDead(*this, sourceEntity);
}

void CharacterEntity::DieFrom(GameEntity& sourceEntity) {
    // Mines and collisions are no shots and lead to OnCollisionDie.
    bool isShot = dynamic_cast<BulletEntity*>(&sourceEntity);
    (isShot ? OnDie : OnCollisionDie)(*this, &sourceEntity);
    if (IsEnemy()) PayForKill();
    // Nobody falls apart at the headquarters: each of them would strike again.
    if (!dynamic_cast<HQEntity*>(&sourceEntity)) {
        for (auto& effect : characterData->characterEffects) SpawnCharacterEffect(effect, nullptr, 0);
    }
    // Removal waits for dieTimeout, so the object must stay out of the pool until the callback has
    // run.
    EntityManager::Instance()->AddToDeadRoutine(*this, dieTimeout, [this] { DeadComplete(); });
}

void CharacterEntity::PayForKill() {
    float supply = GlobalSettingsData::Instance().entitiesSettings.GetSupplyPerKill(supplyValueOnKill);
    // A foe that is worth nothing neither pays nor shows a gain.
    if (supply == 0) return;
    CurrenciesService& currencies = Services::CurrenciesService();
    currencies.Add(CurrencySpace::Live, CurrencyType::Supply, supply);
    currencies.VisuallyAdd(CurrencyType::Supply, supply, 0, 0.5f);
}

void CharacterEntity::DeadComplete() {
    // Both marks also stop EntityUpdate, should another step still come.
    MarkForRemoval();
    MarkForDeletion();
}

// -- game effects ----------------------------------------------------------------------

// The dead match too: an effect on kills asks for its victim, and no other reaches them.
bool CharacterEntity::IsMatchFilter(const GameEffectFilters& filter) {
    switch (filter.filterType) {
        case GameEffectFilterType::CharactersType:
            return filter.charactersType == GetEntityType();
        case GameEffectFilterType::GameEntityName:
            // Despite its name this filter compares ids, so it picks a single entity and not all
            // of one name.
            return filter.selfId == selfId;
        default:
            return false;
    }
}

bool CharacterEntity::IsTargetByGameEffect(GameEffectTarget target, const GameEffect& effect) {
    return target == GameEffectTarget::AllCharacters || PathFollower::IsTargetByGameEffect(target, effect);
}

GameEffectTypes CharacterEntity::GetSupportedGameEffectTypes() const {
    using enum GameEffectType;
    // What the base class supports stays in, as ApplyGameEffect hands those types on to it.
    return PathFollower::GetSupportedGameEffectTypes() |
           GameEffectTypes{ShieldBonus, HpBonus, HpRepair, HpNonLethalDamage, Camouflage, CharacterSpeed};
}

// What grows with the run changes the health from which all other percentages are reckoned.
static GameEffectValue Changed(GameEffectValue maxHp, const GameEffect& effect, const CharacterData& data,
                               bool isReverted) {
    const MathEffectData* math = effect.data->MathEffect();
    if (math->equationType == EquationType::FixValue)
        return isReverted ? effect.RevertValue(maxHp) : effect.GetValue(maxHp);
    // The percentage is taken from the basic health and not from a base already raised: two
    // effects of 10 on 200 add 20 each and make 240, not 242.
    maxHp.baseValue += (isReverted ? -1 : 1) * Toughness::BasicHealth(data) * math->value / 100;
    return maxHp;
}

void CharacterEntity::ApplyGameEffect(GameEffect& effect, GameEntity* involvedEntity) {
    switch (effect.data->gameEffectType) {
        case GameEffectType::HpBonus: {
            // Has to be asked before the maximum changes, or a unit at full health would look
            // wounded.
            bool isUnhurt = hp == MaxHp();
            maxHp = Changed(maxHp, effect, *characterData, false);
            // An unhurt unit stays unhurt: 100 of 100 becomes 150 of 150. A wounded one has the
            // effect worked on the health it has.
            hp = isUnhurt ? MaxHp() : effect.GetFloatValue(hp);
            // The living keep at least 1 and at most the new maximum. The dead are left out, or
            // they would get health back.
            if (!IsDead) hp = std::min(hp > 0 ? hp : 1, MaxHp());
            break;
        }
        case GameEffectType::HpRepair:
            // The change is what the effect would do to the maximum. If it makes 220 out of 200,
            // the unit gains 20; if it makes 170, it loses 30 and may die of it.
            Repair(effect.GetValue(maxHp).Value() - MaxHp(), 0);
            break;
        case GameEffectType::HpNonLethalDamage:
            // Reckoned like a repair, but with 1 as the lower bound, so it cannot kill.
            Repair(effect.GetValue(maxHp).Value() - MaxHp(), 1);
            break;
        case GameEffectType::Camouflage:
            if (auto* character = effect.data->CharacterEffect()) SetIsCamouflage(character->isCamouflage);
            break;
        case GameEffectType::ShieldBonus:
            // Maximum and present shield are changed each for itself, so a worn shield is not
            // filled up.
            maxShield = effect.GetFloatValue(maxShield);
            shield = effect.GetFloatValue(shield);
            break;
        case GameEffectType::CharacterSpeed:
            speed = effect.GetValue(speed);
            break;
        default:
            PathFollower::ApplyGameEffect(effect, involvedEntity);
    }
}

void CharacterEntity::RevertGameEffect(GameEffect& effect, int32_t entityId) {
    switch (effect.data->gameEffectType) {
        case GameEffectType::HpBonus:
            maxHp = Changed(maxHp, effect, *characterData, true);
            // The maximum is lowered first and then caps the health. The lower bound of 1 keeps
            // the loss of a bonus from killing.
            hp = std::max(std::min(effect.RevertFloatValue(hp), MaxHp()), 1.0f);
            break;
        case GameEffectType::HpRepair:
            // Taking a repair back can kill, for its lower bound is 0. If the reverted maximum is
            // 180 instead of 200, the unit loses 20.
            Repair(effect.RevertValue(maxHp).Value() - MaxHp(), 0);
            break;
        case GameEffectType::Camouflage:
            if (auto* character = effect.data->CharacterEffect()) SetIsCamouflage(!character->isCamouflage);
            break;
        case GameEffectType::ShieldBonus:
            maxShield = effect.RevertFloatValue(maxShield);
            shield = effect.RevertFloatValue(shield);
            break;
        case GameEffectType::CharacterSpeed:
            speed = effect.RevertValue(speed);
            break;
        case GameEffectType::ExternalGameEffect:
            PathFollower::RevertGameEffect(effect, entityId);
            break;
        // Damage that does not kill ends up here, so it stays done when its effect goes.
        default:
            break;
    }
}

void CharacterEntity::Repair(float change, float least) {
    // The lower bound is applied last and wins: 5 health with a change of -20 ends at 1 or at 0,
    // depending on the caller.
    hp = std::max(std::min(hp + change, MaxHp()), least);
    // There is no source to name, so such a death brings neither pay nor a death effect. Dead
    // itself turns away a repeated call.
    if (hp <= 0) Dead(nullptr, false);
}

// Always from where it is itself.
void CharacterEntity::SpawnCharacterEffect(const CharacterEffectData& characterEffect,
                                           std::shared_ptr<TilePath>, float) {
    // The path and index of the caller are dropped. The unit's own index is a whole tile, so what
    // it spawns starts from a dot and not from between two.
    PathFollower::SpawnCharacterEffect(characterEffect, path, static_cast<float>(dotIndex));
}

}  // namespace keepfront
