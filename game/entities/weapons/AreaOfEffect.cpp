/*
 * Deals the damage of one hit, first to the entity it was meant for and then to foes within its
 * radius. It needs its figures, its source with an optional target, and its position before
 * InitializeAndProcessEffect, which does everything in one go and marks the area for removal. Game
 * effects change the figures in between, so they count only if applied before that call. Burst
 * goes through these steps for an area from the pool, and CleanUp drops its links before it is
 * used again.
 */
#include "game/entities/weapons/AreaOfEffect.h"

#include "framework/audio/AudioManager.h"
#include "framework/logging/LoggingExtensions.h"
#include "framework/pool/PoolManager.h"
#include "game/data/effects/EffectTexts.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/rules/GameEffect.h"
#include "game/rules/RandomService.h"
#include "game/saved/BulletSavedData.h"

namespace keepfront {

COMPONENT(AreaOfEffect)

void AreaOfEffect::Burst(GameEntity& source, AreaOfEffectPoolDataId poolId,
                         std::function<void(AreaOfEffect&)> prepare) {
    PoolManager::Acquire<AreaOfEffect>(
        poolId, [from = Ref<GameEntity>(&source), prepare = std::move(prepare)](AreaOfEffect* area) {
            // The source is held as a Ref and may be gone when the area is handed over; the area
            // then goes back unused.
            if (!from) return area->Recycle();
            area->SetIntensity(from->intensity);
            // Foes are searched for around the area's own position, so it must be moved before the
            // effect is processed.
            area->GetTransform().SetPosition(from->GetTransform().Position());
            prepare(*area);
            EntityManager::Instance()->AddEntity(*area);
            area->InitializeAndProcessEffect();
        });
}

// -- set-up --------------------------------------------------------------------------

void AreaOfEffect::SetSourceEntity(GameEntity& source, GameEntity* entity,
                                   std::optional<TargetTransform> place) {
    sourceEntity = &source;
    targetedEntity = entity;
    targetTransform = std::move(place);
}

void AreaOfEffect::SetData(const AreaOfEffectData& newData) {
    // The figures come first, since setting them later would overwrite what effects have changed.
    SetFigures(newData);
    GameEffectInitialize();
}

void AreaOfEffect::SetFigures(const AreaOfEffectData& newData) {
    data = &newData;
    size = GameEffectValue(data->size);
    damage = GameEffectValue(data->damage);
    damageRate = GameEffectValue(data->damageRate);
    maxTarget = data->maxTarget;
    // A count, not a flag: effects that give an area add to it and take their share back, and
    // Radius is 0 while it is 0.
    areas = data->size > 0 ? 1 : 0;
    dataInitialized = true;
}

void AreaOfEffect::CopyDataFrom(const AreaOfEffect& other) {
    data = other.data;
    // The other's present size becomes the starting value here, while damage and rate are copied
    // along with their modifiers.
    size = GameEffectValue(other.size.Value());
    damage = other.damage;
    damageRate = other.damageRate;
    maxTarget = other.maxTarget;
    areas = other.areas;
    dataInitialized = true;
}

void AreaOfEffect::SetCopyCount(int32_t count) {
    // With base 10, modifier 2 and 3 shots the modifier grows by 12 * 2 to 26, so the sum is 36,
    // three times 12. A count of 1 changes nothing, and a second call would multiply again.
    damage.rawModifier += (damage.baseValue + damage.rawModifier) * static_cast<float>(count - 1);
}

void AreaOfEffect::CleanUp() {
    // The figures themselves stay as they were until SetFigures or CopyDataFrom replaces them.
    parent = sourceEntity = targetedEntity = nullptr;
    targetTransform.reset();
    data = nullptr;
    dataInitialized = false;
    GameEntity::CleanUp();
}

// -- the hits ------------------------------------------------------------------------

void AreaOfEffect::InitializeAndProcessEffect() {
    ApplyDamages(GetActualDamage());
    ITargetTransform* target = targetedEntity;
    // An entity goes before a place; with neither, the listeners get null.
    if (!target && targetTransform) target = &*targetTransform;
    OnSpawn(target, sourceEntity);
    PlaySound(bulletImpactSoundEventId, &GetTransform());
    MarkForRemoval();
    MarkForDeletion();
}

// The closest relevant parent decides which general modifier counts, not the source. An owner that
// is neither a building nor an ally does the plain damage.
float AreaOfEffect::GetActualDamage() {
    const EntitiesSettingsData& settings = GlobalSettingsData::Instance().entitiesSettings;
    GameEntity& owner = GetClosestRelevantParent();
    if (owner.IsBuildingEntity()) return damage.Value() * settings.TowersDamageModifier();
    if (owner.IsAllyCharacter()) return damage.Value() * settings.AlliesDamageModifier();
    return damage.Value();
}

float AreaOfEffect::Radius() const { return areas > 0 ? size.Value() : 0; }

void AreaOfEffect::ApplyDamages(float amount) {
    // The entity it is meant for is hit whatever the radius and maxTarget are.
    if (targetedEntity) ApplyDamageTo(*targetedEntity, amount);
    if (Radius() <= 0) return;

    // A place counts as a target too.
    int32_t left = maxTarget - (targetedEntity || targetTransform ? 1 : 0);
    // With maxTarget 3 and a target, 2 hits are left for the area. With 1 none is left, and with 0
    // it comes to -1, so maxTarget itself is tested to tell this from "without limit".
    if (left <= 0 && maxTarget >= 0) return;
    std::vector<Ref<CharacterEntity>> foes = GetAffectedEntities();
    // Chance matters only if there are more foes than hits left; otherwise all of them are hit.
    if (left > 0 && static_cast<int32_t>(foes.size()) > left)
        foes = RandomService::Shuffle(RandomType::Generic, foes, maxTarget);
    for (const Ref<CharacterEntity>& foe : foes) {
        if (foe) ApplyDamageTo(*foe, amount);
        // Without a limit `left` starts below 0 and only falls, so it never gets to 0 and the loop
        // runs to the end.
        if (--left == 0) return;
    }
}

std::vector<Ref<CharacterEntity>> AreaOfEffect::GetAffectedEntities() const {
    GlobalizedTilePos center = GlobalizedTilePos::ConvertFromWorldPos(GetTransform().Position());
    float radius = Radius() + 0.0001f;  // sums of fractions may come out a hair short
    std::vector<Ref<CharacterEntity>> found;
    for (CharacterEntity* foe : EntityManager::Instance()->EnemyCharacters()) {
        // The limits are squares: a radius of 1.5 gives about 2.25, so a foe one tile off on both
        // axes, at 2, is still hit. The targeted entity is left out because it has had its damage
        // already.
        if (foe->currentTilePos.IsInsideDistanceRange(center, 0, radius * radius) && !foe->IsDead &&
            foe != targetedEntity.Get())
            found.emplace_back(foe);
    }
    return found;
}

void AreaOfEffect::ApplyDamageTo(GameEntity& entity, float amount) {
    entity.ApplyDamage(amount, sourceEntity, 1, false);
    // Listeners are told the amount that was dealt out, whatever the entity made of it.
    OnDamage(entity, amount, sourceEntity);
}

// -- as an entity --------------------------------------------------------------------

const std::string& AreaOfEffect::GetEntityType() const {
    static const std::string none;
    return none;
}

bool AreaOfEffect::IsMatchFilter(const GameEffectFilters& filter) {
    // The source answers for its area; without one no filter matches.
    if (sourceEntity) return sourceEntity->IsMatchFilter(filter);
    LogWarning(*this, "Possible problem with AOE {}. No sourceEntity defined", GetFullName());
    return false;
}

// Its source is asked, since not every burst has a parent. What lets all towers do more damage lets the
// troops do more, too, unless it depends on a tower's place.
bool AreaOfEffect::IsTargetByGameEffect(GameEffectTarget target, const GameEffect& effect) {
    const bool isForTroops = target == GameEffectTarget::AllBuildings &&
                             effect.data->gameEffectType == GameEffectType::Damage &&
                             !IsOfPlace(*effect.data);
    return (isForTroops && GetClosestRelevantParent().IsAllyCharacter()) ||
           (sourceEntity && sourceEntity->IsTargetByGameEffect(target, effect)) ||
           GameEntity::IsTargetByGameEffect(target, effect);
}

GameEffectTypes AreaOfEffect::GetSupportedGameEffectTypes() const {
    using enum GameEffectType;
    // The same three types have a branch in ApplyGameEffect and in RevertGameEffect; another type
    // would need one in both.
    return {Damage, AreaOfEffectSize, AreaOfEffectMaxTarget};
}

// What is meant for all towers widens an area, and gives none to those that hit a single foe.
static bool GivesAnArea(const GameEffectData& effect) {
    // A size effect for AllBuildings gives an area only if it has includeFilters; one for any
    // other target always does.
    return effect.gameEffectType == GameEffectType::AreaOfEffectSize &&
           (effect.gameEffectTarget != GameEffectTarget::AllBuildings || !effect.includeFilters.empty());
}

void AreaOfEffect::ApplyGameEffect(GameEffect& effect, GameEntity*) {
    if (effect.data->gameEffectType == GameEffectType::Damage) {
        damage = effect.GetValue(damage);
        damageRate = effect.GetValue(damageRate);
    } else if (effect.data->gameEffectType == GameEffectType::AreaOfEffectSize) {
        // The size changes even where there is no area; Radius keeps it without effect until
        // something gives one.
        size = effect.GetValue(size);
        areas += GivesAnArea(*effect.data) ? 1 : 0;
    } else if (effect.data->gameEffectType == GameEffectType::AreaOfEffectMaxTarget) {
        maxTarget = effect.GetIntValue(maxTarget);
    }
}

void AreaOfEffect::RevertGameEffect(GameEffect& effect, int32_t) {
    if (effect.data->gameEffectType == GameEffectType::Damage) {
        damage = effect.RevertValue(damage);
        damageRate = effect.RevertValue(damageRate);
    } else if (effect.data->gameEffectType == GameEffectType::AreaOfEffectSize) {
        size = effect.RevertValue(size);
        // This must use the same test as ApplyGameEffect, or the count would no longer return to
        // where it was.
        areas -= GivesAnArea(*effect.data) ? 1 : 0;
    } else if (effect.data->gameEffectType == GameEffectType::AreaOfEffectMaxTarget) {
        maxTarget = effect.RevertIntValue(maxTarget);
    }
}

// -- the save ------------------------------------------------------------------------

AreaOfEffectSavedData AreaOfEffect::GenerateSavedData() const {
    // Needs data, so it can't be called after CleanUp.
    return {.EntityID = std::string(NameOf(data->aoEPoolDataId)),
            .Damage = damage,
            .SizeValue = size,
            .MaxTarget = maxTarget};
}

void AreaOfEffect::RestoreSavedData(const AreaOfEffectSavedData& saved) {
    // The damage rate, the data and the number of areas aren't in the save. They have to be set
    // before this, as SetFigures would overwrite the restored values.
    damage = saved.Damage;
    // A save without SizeValue falls back on its plain Size.
    size = saved.SizeValue.value_or(GameEffectValue(saved.Size));
    maxTarget = saved.MaxTarget;
}

}  // namespace keepfront
