/*
 * Turns the landing of a bullet into a mine that waits for a foe. LandMineSpawner silences the
 * bullet's own area, creates the mine and has it copy the bullet's values, so the bullet is not
 * needed afterwards. EntityInit starts Activate, which arms the mine after a delay, looks for a
 * victim frame by frame, bursts once and marks the mine for removal.
 */
#include "game/entities/weapons/LandMineEntity.h"

#include "game/data/effects/EffectTexts.h"
#include "game/entities/EntityManager.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/weapons/AreaOfEffect.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/rules/GameEffect.h"

namespace keepfront {

COMPONENT(LandMineEntity)
COMPONENT(LandMineSpawner)

void LandMineSpawner::SpawnTheLandMine() {
    BulletEntity& bullet = *Get<BulletEntity>();
    // Must happen before BulletEntity::Hit reads the flag, so this action belongs on an event that
    // is raised ahead of that check.
    bullet.DisableAoe();
    SceneObject* object = landMine->Instantiate();
    object->transform.SetPosition(GetTransform().Position());
    auto& mine = *object->Get<LandMineEntity>();
    mine.SetParent(bullet.parent);
    mine.SetData(bullet);
    // Added last, when place, parent and values are complete.
    EntityManager::Instance()->AddEntity(mine);
}

void LandMineEntity::SetData(const BulletEntity& bullet) {
    entityType = bullet.GetEntityType();
    areaOfEffectData = &bullet.bulletData->areaOfEffectData;
    IsPinnedTrigger = bullet.isPinnedTrigger;
    PinnedSpeedModifier = bullet.pinnedSpeedModifier;
    PinnedTimeLength = bullet.pinnedTimeLength;
    hp = 1;
    CopyModifiers(bullet);
    dataInitialized = true;
    // Follows the copying, so that effects on the mine change the copied values instead of being
    // overwritten.
    GameEffectInitialize();
}

void LandMineEntity::EntityInit() {
    GameEntity::EntityInit();
    Start(Activate());
}

Routine LandMineEntity::Activate() {
    Routine arming = EntityManager::Instance()->WaitForGameTime(activationDelay);
    co_await std::move(arming);
    if (particleSystem) particleSystem->Play();
    CharacterEntity* victim = FindVictim();
    // The first search comes before the loop, so a foe already in reach sets the mine off without
    // another frame of waiting.
    for (; !victim; victim = FindVictim()) co_await NextFrame();
    SpawnAreaOfEffect(*victim);
    MarkForRemoval();
    MarkForDeletion();
}

CharacterEntity* LandMineEntity::FindVictim() const {
    // No victim is found during a pause, which keeps the mine from bursting while the game stands
    // still.
    if (EntityManager::Instance()->IsPaused()) return nullptr;
    Vector3 here = GetTransform().Position();
    GlobalizedTilePos tile = GlobalizedTilePos::ConvertFromWorldPos(here);
    for (auto& foe : EntityManager::Instance()->EnemyCharactersSortByDotIndex()) {
        // The tile test sorts out distant foes before the exact distance is measured. With a
        // radius of 0.6, a foe at 0.5 triggers the mine and one at 0.7 does not. The first match
        // in the manager's order is taken, not the nearest.
        if (foe.tile.IsInsideDistanceRange(tile, 0, 2) && !foe.character->IsDead &&
            glm::distance(foe.character->GetTransform().Position(), here) <= triggerRadius)
            return foe.character;
    }
    return nullptr;
}

// A mine is as strong as any other, whatever its launcher has become, and who stands beside that. But what is
// meant for all towers is meant for their mines.
bool LandMineEntity::IsTargetByGameEffect(GameEffectTarget target, const GameEffect& effect) {
    return target == GameEffectTarget::AllBuildings && !IsOfPlace(*effect.data);
}

void LandMineEntity::SpawnAreaOfEffect(CharacterEntity& victim) {
    TargetTransform under(victim.GetTransform());
    // The place is captured by value, as the local variable may be gone when the callback runs.
    AreaOfEffect::Burst(*this, areaOfEffectData->aoEPoolDataId, [this, under](AreaOfEffect& area) {
        area.SetSourceEntity(*this, nullptr, under);
        area.SetData(*areaOfEffectData);
    });
}

void LandMineEntity::LiveStatsAdd(LiveStatType type, float value, GameEntity&) {
    GetLiveStats().AddValue(type, value);
    // Counted for the mine first, then for its parent, if that still exists, with the mine as the
    // reporter.
    if (parent) parent->LiveStatsAdd(type, value, *this);
}

}  // namespace keepfront
