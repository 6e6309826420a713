/*
 * Carries what entities on the board have in common: the chain of parents, the way from being made
 * to being deleted, damage, and the counting of what was done. Damage runs through aircraft,
 * shield and armour to the health, and Dead then marks the entity for EntityManager. What a target
 * loses is credited to the source and climbs from there through its parents, while the root also
 * counts it by entity type. Pooled entities run through EntityInit and CleanUp again and again, so
 * the two must leave no state of the last life behind.
 */
#include "game/entities/GameEntity.h"

#include "game/board/TileBasement.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/rules/GameEffectHandler.h"

namespace keepfront {

GameEntity::GameEntity()
    : liveStats(std::make_shared<LiveStats>()), childLiveStats(std::make_shared<ChildLiveStats>()) {}
// Defined here, where GameEffectHandler is a complete type; the header only declares it, and
// unique_ptr needs the whole type to delete it.
GameEntity::~GameEntity() = default;

// -- who and where it is -----------------------------------------------------------

void GameEntity::SetParent(GameEntity* newParent) {
    parent = newParent;
    // Only the first parent is kept, so SetParent(nullptr) detaches the entity but leaves this
    // link for GetOriginalRootParent.
    if (!originalParent) originalParent = newParent;
}

GameEntity& GameEntity::GetRootParent() { return parent ? parent->GetRootParent() : *this; }

GameEntity& GameEntity::GetOriginalRootParent() {
    // Chosen anew at each level, so the climb gets past a detached entity anywhere in the chain.
    GameEntity* above = parent ? parent : originalParent;
    return above ? above->GetOriginalRootParent() : *this;
}

GameEntity& GameEntity::GetClosestRelevantParent() {
    return parent ? parent->GetClosestRelevantParent() : *this;
}

std::string GameEntity::GetFullName() const {
    return parent ? parent->GetFullName() + "." + GetObject().name : GetObject().name;
}

TileBasement* GameEntity::RootTileBasement() { return GetClosestRelevantParent().rootTileBasement; }

// What is dropped in a wave stands elsewhere than who sent it.
GlobalizedTilePos GameEntity::GetRootGlobalizedTilePos() {
    if (const TileBasement* tile = RootTileBasement()) return tile->globalizedTilePos;
    return GlobalizedTilePos::ConvertFromWorldPos(GetRootParent().GetTransform().Position());
}

GlobalizedTilePos GameEntity::GetRootStartTilePos() {
    // The root answers for all below it. By default start and end are the same tile; an entity
    // that covers more has to override both.
    return parent ? parent->GetRootStartTilePos() : GetRootGlobalizedTilePos();
}

GlobalizedTilePos GameEntity::GetRootEndTilePos() {
    return parent ? parent->GetRootEndTilePos() : GetRootGlobalizedTilePos();
}

// -- its life ----------------------------------------------------------------------

void GameEntity::EntityInit() {
    savedDataId = 0;
    shield = 0;
    aircraftModifier = antiAircraftModifier = armorModifier = armorBreakModifier = 0;
    shieldModifier = antiShieldModifier = 0;
    // The marks must be cleared, or MarkForRemoval, MarkForDeletion and Dead would take the next
    // life's calls for repeats and do nothing.
    dataInitialized = markForRemoval = markForDeletion = IsDead = false;
    IsTargetable = true;
    intensity = 1;
    *liveStats = LiveStats();
    childLiveStats->clear();
}

void GameEntity::CleanUp() {
    ClearGameEffectHandler(true);
    // Lets the next SetParent count as the first again when the entity comes back from its pool.
    originalParent = nullptr;
    IsDead = true;
}

// At the end of the program nobody is left to whom it would matter.
void GameEntity::OnDestroy() {
    if (Application::IsQuitting()) return;
    CleanUp();
    if (!EntityManager::IsInstanceNull()) EntityManager::Instance()->Forget(*this);
}

void GameEntity::EntityUpdateManagement(float timeSpent) {
    GetLiveStats().TimeSpent(timeSpent);
    // Time goes straight to the root's count for this type, not through the parents between them,
    // which count their own.
    if (parent && !GetEntityType().empty())
        (*GetRootParent().childLiveStats)[GetEntityType()].TimeSpent(timeSpent);
    EntityUpdate(timeSpent);
}

void GameEntity::MarkForRemoval() {
    if (std::exchange(markForRemoval, true)) return;
    if (EntityManager* manager = EntityManager::Instance()) manager->MarkForRemoval(*this);
}

void GameEntity::MarkForDeletion(bool alreadyDestroyed) {
    // Set before the event goes out, so a listener that marks the entity again does not set it off
    // twice.
    if (std::exchange(markForDeletion, true)) return;
    OnDestroyEvent(*this);
    // Listeners have been told, but an object already destroyed must not be queued for deletion.
    if (alreadyDestroyed) return;
    if (EntityManager* manager = EntityManager::Instance()) manager->MarkForDeletion(*this);
}

// -- damage ------------------------------------------------------------------------

void GameEntity::SetDefaultModifiers() {
    const EntitiesSettingsData& settings = GlobalSettingsData::Instance().entitiesSettings;
    aircraftModifier = settings.airModifier;
    antiAircraftModifier = settings.antiAirModifier;
    armorModifier = settings.armorModifier;
    armorBreakModifier = settings.armorBreakModifier;
    antiShieldModifier = settings.antiShieldModifier;
}

void GameEntity::CopyModifiers(const GameEntity& other) {
    aircraftModifier = other.aircraftModifier;
    antiAircraftModifier = other.antiAircraftModifier;
    armorModifier = other.armorModifier;
    armorBreakModifier = other.armorBreakModifier;
    shieldModifier = other.shieldModifier;
    antiShieldModifier = other.antiShieldModifier;
}

void GameEntity::ApplyDamage(float rawDamage, GameEntity* sourceEntity, float ratio, bool fromCollision) {
    float damage = ApplyAircraftDamageModifier(rawDamage, sourceEntity);
    float pastShield = ApplyDamageOnShield(damage, sourceEntity, ratio);
    float pastArmor = ApplyArmorDamageModifier(pastShield, sourceEntity);
    ApplyDamageOnHealth(pastArmor, sourceEntity, ratio, fromCollision);
    // Looks at the damage before the shield, so a hit that the shield swallows whole is closed as
    // a hit too.
    if (damage <= 0 || !sourceEntity) return;
    sourceEntity->LiveStatsIncreaseCounters(LiveStatType::DamageDone);
    sourceEntity->LiveStatsIncreaseCounters(LiveStatType::DamageOverkill);
}

float GameEntity::ApplyDamageOnShield(float damage, GameEntity* sourceEntity, float ratio) {
    if (shield <= 0) return damage;
    float factor = 1;
    if (auto* bullet = dynamic_cast<BulletEntity*>(sourceEntity))
        factor += (bullet->IsAntiShield() ? bullet->antiShieldModifier : bullet->shieldModifier) / 100;

    float loss = damage * ratio * factor;
    // A loss of 0, as from a ratio of 0, ends here too, so the divisions below never meet a zero
    // factor or ratio.
    if (loss < shield) {
        shield -= loss;
        Credit(sourceEntity, LiveStatType::DamageDone, loss);
        return 0;
    }
    float left = std::exchange(shield, 0.0f);
    Credit(sourceEntity, LiveStatType::DamageDone, left);
    // Turns the rest back into plain damage. Damage 20, ratio 0.5 and a modifier of 50 make a loss
    // of 15; a shield of 6 leaves 9, and 9 / 1.5 / 0.5 = 12 goes on.
    return (loss - left) / factor / ratio;
}

void GameEntity::ApplyDamageOnHealth(float damage, GameEntity* sourceEntity, float, bool fromCollision) {
    // Damage of 0 still goes on when hp is already 0 or less, so that such an entity dies.
    if (IsDead || (damage <= 0 && hp > 0)) return;
    damage = std::max(damage, 0.0f);
    hp -= damage;
    if (hp > 0) return Credit(sourceEntity, LiveStatType::DamageDone, damage);
    // hp + damage is the health before the hit: 30 hp and 50 damage give hp -20, so 30 count as
    // done and 20 as overkill.
    Credit(sourceEntity, LiveStatType::DamageDone, hp + damage);
    if (hp < 0 && !fromCollision) Credit(sourceEntity, LiveStatType::DamageOverkill, -hp);
    hp = 0;
    Dead(sourceEntity, false);
}

void GameEntity::Credit(GameEntity* sourceEntity, LiveStatType type, float value) {
    if (sourceEntity && sourceEntity != this) sourceEntity->LiveStatsAdd(type, value, *this);
}

void GameEntity::Dead(GameEntity*, bool) {
    // After CleanUp this is set as well, so an entity that has gone cannot die once more.
    if (std::exchange(IsDead, true)) return;
    MarkForRemoval();
    MarkForDeletion();
}

void GameEntity::CollisionWith(GameEntity& collidedEntity) {
    if (std::ranges::count(alreadyCollidedWith, collidedEntity.selfId)) return;
    alreadyCollidedWith.push_back(collidedEntity.selfId);
    if (collidedEntity.IsDead) return;

    float before = hp;
    collidedEntity.CollisionHit(*this);
    // Puts the old health back for the return strike. If the first strike takes hp from 50 to 20,
    // this one strikes with 50 and ends with 20. CollisionHit may change only the other's health,
    // as a change to its own is overwritten below.
    float after = std::exchange(hp, before);
    CollisionHit(collidedEntity);
    hp = after;
}

// -- what it has done --------------------------------------------------------------

void GameEntity::SetStats(std::shared_ptr<LiveStats> stats, std::shared_ptr<ChildLiveStats> childStats) {
    // Takes the given objects themselves, not copies, so further counting goes into them. Null
    // gives fresh ones, as the pointers are used unchecked elsewhere.
    liveStats = stats ? std::move(stats) : std::make_shared<LiveStats>();
    childLiveStats = childStats ? std::move(childStats) : std::make_shared<ChildLiveStats>();
}

void GameEntity::LiveStatsAdd(LiveStatType type, float value, GameEntity&) {
    GetLiveStats().AddValue(type, value);
    if (!parent) return;
    // Each level adds the value to its own stats and, unless it is the root, under its type at the
    // root. 10 from a bullet count for bullet, weapon and tower, and at the tower under both types
    // if both have a name.
    parent->LiveStatsAdd(type, value, *this);
    if (!GetEntityType().empty()) GetRootParent().GetChildLiveStat(GetEntityType(), type).AddValue(value);
}

void GameEntity::LiveStatsIncreaseCounters(LiveStatType type) {
    GetLiveStats().IncreaseCounters(type);
    if (!parent) return;
    // Climbs the same way as LiveStatsAdd, so that a hit is closed wherever its value was added.
    parent->LiveStatsIncreaseCounters(type);
    if (!GetEntityType().empty()) GetRootParent().GetChildLiveStat(GetEntityType(), type).IncreaseCounters();
}

void GameEntity::OnWaveBeginMessage() {
    GetLiveStats().StartNewWave();
    for (auto& [_, stats] : *childLiveStats) stats.StartNewWave();
    if (parent && !GetEntityType().empty()) (*GetRootParent().childLiveStats)[GetEntityType()].StartNewWave();
}

LiveStat& GameEntity::GetChildLiveStat(const std::string& entityType, LiveStatType type) {
    return (*childLiveStats)[entityType].GetLiveStatByType(type);
}

float GameEntity::GetAllChildLiveStatsThisWave(LiveStatType type,
                                               const std::vector<std::string>& excludeFilter) const {
    float sum = 0;
    for (auto& [entityType, stats] : *childLiveStats) {
        // One hit can stand under several types, one for each level below the root; the filter
        // lets the caller leave some out of the sum.
        if (!std::ranges::count(excludeFilter, entityType))
            sum += stats.GetLiveStatByType(type).valueThisWave;
    }
    return sum;
}

float GameEntity::GetAllChildLiveStatsThisGame(LiveStatType type) const {
    float sum = 0;
    for (auto& [_, stats] : *childLiveStats) sum += stats.GetLiveStatByType(type).valueThisGame;
    return sum;
}

}  // namespace keepfront
