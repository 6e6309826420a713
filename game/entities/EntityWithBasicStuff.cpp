/*
 * Gives an entity recurring income, effects that it passes on, and characters that it sends out.
 * ApplyGameEffect and RevertGameEffect sort by type: money is refused, spawning and external
 * effects are handled here, and the rest goes to GameEntity. An external effect creates child
 * effects that carry the selfId of their receiver and are entered in the GameEffectsService; their
 * externalScaleValue counts how often a scaled effect was applied, so that reverting can undo it
 * step by step. Spawning picks a path, a place and a delay for each character and leaves the rest
 * to the EntityManager.
 */
#include "game/entities/EntityWithBasicStuff.h"

#include "framework/logging/LoggingExtensions.h"
#include "game/Services.h"
#include "game/board/paths/PathsManager.h"
#include "game/data/ids/EnemyCharactersType.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/rules/GameEffect.h"
#include "game/rules/GameEffectsService.h"
#include "game/rules/RandomService.h"
#include "game/rules/RecurringTransaction.h"

namespace keepfront {

// Only the player receives these.
static const GameEffectTypes& Money() {
    using enum GameEffectType;
    static const GameEffectTypes money{SupplyProduction,
                                       ReconnaissanceProduction,
                                       TechProduction,
                                       GrenadierProduction,
                                       CompanyStandardProduction,
                                       CompanyBuglerProduction,
                                       ChaplainProduction,
                                       FieldMedicProduction,
                                       CompanyLieutenantProduction,
                                       QuarterMasterProduction,
                                       CommissarAnysiaProduction,
                                       SupplyGain,
                                       ReconnaissanceGain,
                                       TechGain,
                                       BundleSupplyGainModifier,
                                       BundleReconnaissanceGainModifier,
                                       BlueprintWeightGainTier1,
                                       BlueprintWeightGainTier2,
                                       BlueprintWeightGainTier3,
                                       DoctrineWeightGainTier1,
                                       DoctrineWeightGainTier2,
                                       DoctrineWeightGainTier3};
    return money;
}

EntityWithBasicStuff::EntityWithBasicStuff() = default;
EntityWithBasicStuff::~EntityWithBasicStuff() = default;

void EntityWithBasicStuff::CleanUp() {
    // The transactions go first, so whoever asks for production while the entity leaves the world
    // no longer finds any.
    recurringTransactions.clear();
    EntityRemovedFromWorld();
    GameEntity::CleanUp();
}

int64_t EntityWithBasicStuff::GetProductions(GameplayEvent gameplayEvent, CurrencyType type,
                                             const RunAhead& run) const {
    // Fractions are added up before rounding: two transactions of 0.5 make 1, where rounding each
    // would leave 0. floor also takes a negative sum downwards, -0.5 to -1, which the cast alone
    // would turn into 0.
    float sum = 0;
    for (auto& transaction : recurringTransactions) sum += transaction->AmountOn(gameplayEvent, type, run);
    return static_cast<int64_t>(std::floor(Settled(sum)));
}

// -- game effects ------------------------------------------------------------------

GameEffectTypes EntityWithBasicStuff::GetSupportedGameEffectTypes() const {
    return GameEntity::GetSupportedGameEffectTypes() | Money() |
           GameEffectTypes{GameEffectType::SpawnCharacters, GameEffectType::ExternalGameEffect};
}

bool EntityWithBasicStuff::IsTargetByGameEffect(GameEffectTarget target, const GameEffect& effect) {
    if (GameEntity::IsTargetByGameEffect(target, effect)) return true;
    // What is not a target itself may be one through its parent: for an effect on children of
    // another building the parent is asked the same question. Without a parent the answer is no.
    return parent && effect.data->gameEffectTarget == GameEffectTarget::ChildOfAnotherBuilding &&
           IsChildOfAnotherBuilding() && parent->IsTargetByGameEffect(target, effect);
}

void EntityWithBasicStuff::ApplyGameEffect(GameEffect& effect, GameEntity* involvedEntity) {
    GameEffectType type = effect.data->gameEffectType;
    // GetSupportedGameEffectTypes names the money types too, so a class that takes them has to
    // deal with them in its own override before it calls this one.
    if (Money().Contains(type)) {
        LogError(*this, "{} is not a valid target for {} GameEffect", GetFullName(), effect.data->name);
    } else if (type == GameEffectType::SpawnCharacters) {
        // No path is given here. SamePosition and RangeOnSamePath therefore yield none, and such
        // characters do not come; the other position types find a path by themselves.
        if (auto* characters = effect.data->CharacterEffect()) SpawnCharacterEffect(*characters, nullptr, 0);
    } else if (type == GameEffectType::ExternalGameEffect) {
        ApplyExternalGameEffects(effect, involvedEntity);
    } else {
        GameEntity::ApplyGameEffect(effect, involvedEntity);
    }
}

void EntityWithBasicStuff::RevertGameEffect(GameEffect& effect, int32_t entityId) {
    GameEffectType type = effect.data->gameEffectType;
    if (Money().Contains(type)) {
        LogError(*this, "{} is not a valid target for {} GameEffect", GetFullName(), effect.data->name);
    } else if (type == GameEffectType::SpawnCharacters) {
        // Characters once sent out are not called back, so there is nothing to undo.
        LogError(*this, "GameEffectType.SpawnCharacters cannot be revert");
    } else if (type == GameEffectType::ExternalGameEffect) {
        RevertExternalGameEffects(effect, entityId);
    } else {
        GameEntity::RevertGameEffect(effect, entityId);
    }
}

// -- effects that it hands on ------------------------------------------------------

// Whether another application makes the effects of the first one stronger, instead of bringing its own.
static bool IsCounted(const GameEffect& effect) {
    using enum ScaleType;
    for (ScaleType type : {ByElevation, ByWave, ByIntensity, ByBlueprintOwned, ByDistinctPathFromHQ}) {
        if (effect.IsScaledBy(type)) return true;
    }
    return false;
}

static std::vector<std::shared_ptr<GameEffect>> HandedOnFor(const GameEffect& effect, int32_t entityId) {
    // Children that the service no longer holds are passed over. For a counted effect this means
    // that the next application creates new ones instead of raising a value nobody uses.
    std::vector<std::shared_ptr<GameEffect>> found;
    for (auto& child : effect.externalGameEffects) {
        if (child->SelfId == entityId && GameEffectsService::IsEffectAdded(*child)) found.push_back(child);
    }
    return found;
}

void EntityWithBasicStuff::ApplyExternalGameEffects(GameEffect& effect, GameEntity* involvedEntity) {
    GameEffectsService& service = Services::GameEffectsService();
    // The receiver is the involved entity only if the effect works by building and one was given;
    // in all other cases it is this entity.
    int32_t receiver = effect.IsExternalByBuilding() && involvedEntity ? involvedEntity->selfId : selfId;
    bool isCounted = IsCounted(effect);
    // A counted effect creates its children once per receiver, and each further application raises
    // their value by 1, say from 2 to 3. An effect that is not counted creates children at every
    // application, with the value 1.
    if (!isCounted || HandedOnFor(effect, receiver).empty()) effect.CreateExternalEffect(receiver);

    // A copy, so that the loop does not depend on what the service does to the list in the
    // meantime.
    for (auto& child : std::vector(effect.externalGameEffects)) {
        if (child->SelfId != receiver) continue;
        child->externalScaleValue = isCounted ? child->externalScaleValue + 1 : 1;
        service.AddEffect(child);
        // An OnDemand child has the new value applied right here; for the others only the value is
        // set.
        if (child->data->gameplayEventTarget == GameplayEvent::OnDemand) service.ApplyScaleUpdate(*child);
    }
}

void EntityWithBasicStuff::RevertExternalGameEffects(GameEffect& effect, int32_t entityId) {
    if (effect.IsExternalByBuilding()) return effect.RemoveExternalEffects(entityId);
    bool isCounted = IsCounted(effect);
    // Looks under the own selfId, as ApplyExternalGameEffects did for effects that do not work by
    // building; entityId matters only for those above.
    for (auto& child : HandedOnFor(effect, selfId)) {
        // A counted child at 3 goes down to 2 and stays, weaker than before; at 1 it reaches 0 and
        // is removed. If the effect is not counted, the value is not touched and the child goes at
        // once.
        if (isCounted && --child->externalScaleValue > 0) {
            if (child->data->gameplayEventTarget == GameplayEvent::OnDemand)
                Services::GameEffectsService().ApplyScaleUpdate(*child);
        } else {
            Services::GameEffectsService().RemoveEffect(*child);
            std::erase(effect.externalGameEffects, child);
        }
    }
}

// -- characters that it sends out --------------------------------------------------

static std::shared_ptr<TilePath> PathFor(const CharacterEffectData& wanted,
                                         std::shared_ptr<TilePath> sourcePath) {
    PathsManager& paths = *PathsManager::Instance();
    // Called anew for each character, so those on random paths may spread over several. The result
    // can be null, as it is when the source path is wanted and there is none.
    switch (wanted.characterSpawnPositionType) {
        case CharacterSpawnPositionType::SamePosition:
        case CharacterSpawnPositionType::RangeOnSamePath:
            return sourcePath;
        case CharacterSpawnPositionType::RangeOnRandomPath:
            return paths.GetRandomPathWithFoes(EntityManager::Instance()->PathsWithFoes());
        case CharacterSpawnPositionType::RangeOnLongestPath:
            return paths.GetLongestPath();
        case CharacterSpawnPositionType::RangeOnShortestPath:
            return paths.GetShortestPath();
        case CharacterSpawnPositionType::RangeOnShortestPathWithFoes:
            return paths.GetShortestPathWithFoes(EntityManager::Instance()->PathsWithFoes());
        default:
            LogError(paths, "CharacterSpawnPositionType.{} not implemented",
                     NameOf(wanted.characterSpawnPositionType));
            return sourcePath;
    }
}

void EntityWithBasicStuff::SpawnCharacterEffect(const CharacterEffectData& characterEffect,
                                                std::shared_ptr<TilePath> sourcePath, float sourceDotIndex) {
    if (characterEffect.population <= 0) return;
    OnSpawnCharactersEvent(*this);

    bool isEnemy = std::ranges::count(EnemyCharactersType::Keys, characterEffect.characterType) > 0;
    // delay adds up over the loop, so they come one after another: with 0.5 s between them at
    // 0.51, 1.01 and 1.51. nearest keeps allies from starting inside the headquarters, while foes
    // may be placed down to step 0.
    float delay = 0.01f, nearest = isEnemy ? 0 : HQEntity::FirstStepOutside;
    for (int32_t i = 0; i < characterEffect.population; i++) {
        std::shared_ptr<TilePath> path = PathFor(characterEffect, sourcePath);
        // This character is left out without adding to the delay; the next one may still find a
        // path.
        if (!path) continue;
        float position = RandomService::Range(RandomType::Generic, characterEffect.positionRange);
        float end = static_cast<float>(path->Tiles.size() - 1);
        // position has two meanings. For SamePosition it is a number of steps added to the source.
        // Otherwise it is a percentage of the way from the far end to the headquarters: on a path
        // of 21 tiles end is 20, so 25 gives 20 - 5 = 15, and 100 gives 0, which is then raised to
        // nearest.
        float dotIndex =
            characterEffect.characterSpawnPositionType == CharacterSpawnPositionType::SamePosition
                ? sourceDotIndex + position
                : end - position / 100 * end;
        delay += RandomService::Range(RandomType::Generic, characterEffect.delayBetweenEachSpawn);
        EntityManager::Instance()->SpawnCharacter({.characterId = characterEffect.characterType,
                                                   .path = path,
                                                   .dotIndex = std::max(dotIndex, nearest),
                                                   .parentEntity = this,
                                                   .delay = delay,
                                                   .index = i,
                                                   .isEnemy = isEnemy});
    }
}

}  // namespace keepfront
