// What game effects ask of every entity.

#include "framework/logging/LoggingExtensions.h"
#include "game/Services.h"
#include "game/board/TileBasement.h"
#include "game/board/ZoneManager.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/rules/GameEffect.h"
#include "game/rules/GameEffectHandler.h"
#include "game/rules/GameEffectsService.h"

namespace keepfront {

// -- its handler -------------------------------------------------------------------

void GameEntity::GameEffectInitialize(GameEntity* other) {
    // A second call changes nothing, even with a different other: the first handler stays until
    // ClearGameEffectHandler drops it.
    if (effectHandler) return;
    // The new handler is built from the other entity's, which is dereferenced unchecked. The other
    // entity must therefore have been initialized first.
    effectHandler = other ? std::make_unique<GameEffectHandler>(*this, *other->effectHandler)
                          : std::make_unique<GameEffectHandler>(*this);
    effectHandler->RegisterModifier(!other);
}

void GameEntity::ClearGameEffectHandler(bool nullifyAlso) {
    if (!effectHandler) return;
    // Runs while the handler still exists and before it is emptied.
    RemoveAllEffectCreated();
    effectHandler->Clear();
    // Without nullifyAlso the emptied handler stays, and a later GameEffectInitialize returns at
    // once. With it, that call builds a new one.
    if (nullifyAlso) effectHandler = nullptr;
}

void GameEntity::AddEffects(const GameEffectList& effects, const IGameEffectParent& source) {
    for (auto& definition : effects) {
        auto effect = std::make_shared<GameEffect>(this, &source, definition);
        // Must be set before the hand-over, which moves the pointer away. Targets, filters and
        // scales later find the effect's carrier by this id.
        effect->SelfId = selfId;
        AddEffectToTheService(std::move(effect));
    }
}

GameEntity::Effects GameEntity::GetAppliedGameEffects(bool onlyConfirmedEffect) {
    if (effectHandler) return effectHandler->GetAppliedGameEffects(onlyConfirmedEffect);
    LogError(*this,
             "EffectHandler not initialized for {} instanceID {}.\n Meaning, a SetData was not fully "
             "executed or a "
             "Ipoolable was Recycle.",
             GetFullName(), selfId);
    return {};
}

void GameEntity::VisitEffectHandlers(bool, const HandlerVisit& visit) {
    // The cleanup and update steps and the complete lists reach handlers through here. Without a
    // handler they simply find nothing, where GetAppliedGameEffects would log an error.
    if (effectHandler) visit(*effectHandler);
}

GameEntity::Effects GameEntity::GetCompleteListOfAppliedGameEffects(bool onlyConfirmedEffect) {
    Effects all;
    VisitEffectHandlers(onlyConfirmedEffect, [&](GameEffectHandler& handler) {
        std::ranges::move(handler.GetAppliedGameEffects(onlyConfirmedEffect), std::back_inserter(all));
    });
    return all;
}

std::vector<const IGameEffectParent*> GameEntity::GetCompleteListOfAppliedGameEffectSources() {
    std::vector<const IGameEffectParent*> sources;
    for (auto& effect : GetCompleteListOfAppliedGameEffects(true)) {
        // A source with several effects is listed once, at the place of its first effect.
        if (!std::ranges::count(sources, effect->skillParent.Get())) sources.push_back(effect->skillParent);
    }
    return sources;
}

void GameEntity::RecalculateAllGameEffectsCleanUpStep() {
    VisitEffectHandlers(false, [](GameEffectHandler& handler) { handler.RecalculateCleanUpStep(); });
}

void GameEntity::RecalculeAllGameEffectsUpdateStep() {
    VisitEffectHandlers(false, [](GameEffectHandler& handler) { handler.RecalculateUpdateStep(); });
}

void GameEntity::UpdateChildOfanotherBuildingEffect() {
    VisitEffectHandlers(false,
                        [](GameEffectHandler& handler) { handler.UpdateChildOfanotherBuildingEffect(); });
}

void GameEntity::UpdateAllScalableGameEffects(ScaleType type) {
    // Asks this entity's handler directly, not by way of VisitEffectHandlers as the steps above
    // do.
    if (effectHandler) effectHandler->UpdateAllScalableGameEffects(type);
}

// -- who is meant ------------------------------------------------------------------

int32_t GameEntity::GetSelfId() const {
    // This is the id of the closest relevant parent, so it can differ from the field selfId of the
    // same entity. The cast is needed because the search for that parent isn't const.
    return const_cast<GameEntity*>(this)->GetClosestRelevantParent().selfId;
}

bool GameEntity::IsTargettedByGameEffect(const GameEffect& effect, GameEntity* involvedEntity) {
    const GameEffectData& data = *effect.data;
    return IsMeant(effect, data.gameEffectTarget, data.gameEffectTargetByLabels, data.includeFilters,
                   data.excludeFilters) &&
           IsGameEffectGameplayEventFiltered(effect, involvedEntity);
}

bool GameEntity::IsGameEffectGameplayEventFiltered(const GameEffect& effect, GameEntity* involvedEntity) {
    // With nobody involved, or no filter for the event, there is nothing to hold against the
    // effect, so it passes.
    if (!involvedEntity || effect.data->gameplayEventFilters.empty()) return true;
    const GameEffectEventFilterData& event = effect.data->gameplayEventFilters.front();
    return involvedEntity->IsMeant(effect, event.target, event.targetByLabels, event.includeFilters,
                                   event.excludeFilters);
}

bool GameEntity::IsMeant(const GameEffect& effect, GameEffectTarget target,
                         const std::vector<EntityLabel>& byLabels,
                         const std::vector<GameEffectFilters>& include,
                         const std::vector<GameEffectFilters>& exclude) {
    // An empty list of filters matches everyone. That is right for include, but an empty exclude
    // would shut everyone out, hence the extra check before it is asked.
    return IsTargetByGameEffect(target, effect) && IsTargetByLabels(byLabels) &&
           IsMatchFilters(include, effect) && (exclude.empty() || !IsMatchFilters(exclude, effect));
}

bool GameEntity::IsChildOfAnotherBuilding() {
    GameEntity& owner = GetClosestRelevantParent();
    // Compares relevant owners, not direct parents. A part inside a building first resolves to
    // that building, so being a part doesn't make it a child; only a building whose own parent
    // belongs to a different one counts.
    return owner.parent && &owner.parent->GetClosestRelevantParent() != &owner;
}

bool GameEntity::IsTargetByGameEffect(GameEffectTarget target, const GameEffect& effect) {
    bool isChild = IsChildOfAnotherBuilding();
    // The effect must come from the root parent. This answer is final: the search doesn't climb to
    // the parent as it does for other targets.
    if (target == GameEffectTarget::ChildOfAnotherBuilding)
        return isChild && effect.SelfId == GetRootParent().selfId;
    // If this entity isn't the carrier, the question goes on to the parent below, so a part can be
    // meant through the building it belongs to.
    if (target == GameEffectTarget::Self &&
        IsMatchFilter({.filterType = GameEffectFilterType::GameEntityName, .selfId = effect.SelfId}))
        return true;
    // Reads the effect's own target, which can differ from the one asked about:
    // IsGameEffectGameplayEventFiltered passes the target of an event filter.
    bool isForChildren = effect.data->gameEffectTarget == GameEffectTarget::ChildOfAnotherBuilding;
    // The climb goes on only while both sides agree. An ordinary effect doesn't pass from a
    // building to what stands on it, because there isChild is true and isForChildren false.
    // Without a parent the answer is no.
    return parent && isForChildren == isChild && parent->IsTargetByGameEffect(target, effect);
}

bool GameEntity::IsTargetByLabels(const std::vector<EntityLabel>& wanted) const {
    // Each wanted label must be found, but not all on the same entity: one may be on a part and
    // another on its parent. An empty list is met by everyone.
    return std::ranges::all_of(wanted, [&](EntityLabel label) {
        for (const GameEntity* one = this; one; one = one->parent) {
            if (std::ranges::count(one->labels, label)) return true;
        }
        return false;
    });
}

bool GameEntity::IsMatchFilters(const std::vector<GameEffectFilters>& filters, const GameEffect& effect) {
    if (filters.empty()) return true;
    GameEntity* tested = this;
    // What stands on another building is known by that one.
    if (effect.data->gameEffectTarget == GameEffectTarget::ChildOfAnotherBuilding) {
        if (!IsChildOfAnotherBuilding()) return false;
        // Can't be null here, since IsChildOfAnotherBuilding has just found this same parent.
        tested = GetClosestRelevantParent().parent;
        if (tested->GetSelfId() == effect.SelfId) return true;
    }
    // One matching filter is enough, whereas IsTargetByLabels wants all of its labels.
    return std::ranges::any_of(filters, [&](auto& filter) { return tested->IsMatchFilter(filter); });
}

// -- what they change --------------------------------------------------------------

void GameEntity::OnGameEffectApply(GameEffect& effect, GameEntity* involvedEntity) {
    // An effect that comes before the data is in is not kept for later by this method.
    if (dataInitialized) ApplyGameEffect(effect, involvedEntity);
}

// The number that an effect of this type changes.
float* GameEntity::FieldOf(GameEffectType type) {
    switch (type) {
        case GameEffectType::AirModifier:
            return &aircraftModifier;
        case GameEffectType::AntiAirModifier:
            return &antiAircraftModifier;
        case GameEffectType::AntiShieldModifier:
            return &antiShieldModifier;
        case GameEffectType::ShieldModifier:
            return &shieldModifier;
        case GameEffectType::HpBonus:
        case GameEffectType::HpRepair:
        case GameEffectType::HpNonLethalDamage:
            return &hp;
        case GameEffectType::ShieldBonus:
            return &shield;
        default:
            // Null means that this type has no number here. ApplyGameEffect reports that as an
            // error, while RevertGameEffect passes over it in silence.
            return nullptr;
    }
}

static bool IsModifier(GameEffectType type) {
    using enum GameEffectType;
    return type == AirModifier || type == AntiAirModifier || type == AntiShieldModifier ||
           type == ShieldModifier;
}

void GameEntity::ApplyGameEffect(GameEffect& effect, GameEntity*) {
    const GameEffectData& data = *effect.data;
    // Has to come before FieldOf, which knows no number for Destroy and would lead to the error
    // below.
    if (data.gameEffectType == GameEffectType::Destroy) return Dead(nullptr, false);
    // The new value is worked out from the old one and written back to the same place. A
    // percentage on a modifier is only reported below; it is applied all the same.
    float* field = FieldOf(data.gameEffectType);
    if (!field) return LogError(*this, "GameEffectType {} not implemented", NameOf(data.gameEffectType));
    // A percentage of a percentage is hardly what the designer meant.
    if (IsModifier(data.gameEffectType) && data.IsMathEffect() &&
        data.MathEffect()->modificationType == ModificationType::percentage)
        LogError(*this, "Invalid modificationType (percentage) for GameEffectType.{} in {}",
                 NameOf(data.gameEffectType), data.name);
    *field = effect.GetFloatValue(*field);
}

void GameEntity::RevertGameEffect(GameEffect& effect, int32_t) {
    // Works back from the present value, not from a stored original, so the field isn't simply
    // reset to what it was before this effect.
    if (float* field = FieldOf(effect.data->gameEffectType)) *field = effect.RevertFloatValue(*field);
}

bool GameEntity::RemainingFlag(const GameEffect& reverted, bool inData, bool WeaponEffectData::*value,
                               int32_t slotId) {
    // Several effects may set the same flag, so it can't just be switched off when one of them
    // goes. It starts again from the value in the data, and each confirmed effect of the same type
    // that is still listed has its say. The reverted one counts too if it is still in that list.
    bool flag = inData;
    for (const auto& effect : GetAppliedGameEffects(true)) {
        if (effect->data->gameEffectType == reverted.data->gameEffectType)
            effect->data->SetWeaponFlag(flag, value, slotId);
    }
    return flag;
}

// -- how often they apply ----------------------------------------------------------

int32_t GameEntity::GetGameEffectScaleValue(const GameEffect& effect, const RunAhead& run) {
    const ScaleEffectData* scale = effect.data->ScaleEffect();
    // An effect without a scale applies exactly once.
    if (!scale) return 1;
    switch (scale->scaleType) {
        case ScaleType::ByElevation: {
            if (!RootTileBasement()) return 0;
            GameEntity* measured =
                effect.SelfId == 0 ? this : EntityManager::Instance()->GetEntityBySelfId(effect.SelfId);
            if (!measured) return 0;
            return scale->GetValidScaleValue(
                ZoneManager::Instance()->GetTileHeight(measured->GetRootGlobalizedTilePos()));
        }
        case ScaleType::ByBuildingEntity:
            return scale->GetValidScaleValue(static_cast<int32_t>(GetGameEffectScaleEntities(effect).size()));
        case ScaleType::ByIntensity:
            return scale->GetValidScaleValue(intensity);
        default:
            return IGameEffectHandlable::GetGameEffectScaleValue(effect, run);
    }
}

int32_t GameEntity::GetGameEffectScaleValueForOthers(const GameEffect& effect, const RunAhead& run) {
    // Elevation and intensity are not worked out for others; the effect counts once.
    if (effect.IsScaledBy(ScaleType::ByElevation) || effect.IsScaledBy(ScaleType::ByIntensity)) return 1;
    if (effect.IsScaledBy(ScaleType::ByBuildingEntity)) {
        // The buildings are counted by the carrier, so that distances are measured from it and not
        // from the entity that asked. If it is gone, the effect counts zero times.
        GameEntity* owner = EntityManager::Instance()->GetEntityBySelfId(effect.SelfId);
        return owner ? owner->GetGameEffectScaleValue(effect, run) : 0;
    }
    return Services::GameEffectsService().GetGenericGameEffectScaleValue(effect, run);
}

std::vector<GameEntity*> GameEntity::GetGameEffectScaleEntities(const GameEffect& effect) {
    const EntityManager* manager = EntityManager::Instance();
    // This check also protects the loop and GetBuildingsInDistanceRange, both of which dereference
    // the scale data without asking.
    if (!effect.IsScaledBy(ScaleType::ByBuildingEntity) || !manager) return {};
    Buildings counted;
    for (BuildingEntity* building : manager->Buildings()) {
        if (building->IsMatchFilters(effect.data->ScaleEffect()->includeFilters, effect))
            counted.push_back(building);
    }
    counted = GetBuildingsInDistanceRange(std::move(counted), effect);
    return {counted.begin(), counted.end()};
}

GameEntity::Buildings GameEntity::GetBuildingsInDistanceRange(Buildings buildings, const GameEffect& effect) {
    const ScaleEffectData& scale = *effect.data->ScaleEffect();
    if (scale.distanceType == DistanceType::TilePos) {
        Buildings around = GetClosestRelevantParent().GetBuildingsAround(scale.distanceRange);
        // Erasing from the candidates does two jobs. A building that didn't pass the filters isn't
        // among them, so 0 is erased and it drops out. One found on four tiles is erased at the
        // first, which keeps it, and yields 0 for the other three, so it counts once.
        std::erase_if(around, [&](BuildingEntity* one) { return std::erase(buildings, one) == 0; });
        return around;
    }
    if (scale.distanceType == DistanceType::ZonePos) {
        auto zoneOf = [](GameEntity& entity) {
            return *entity.GetRootGlobalizedTilePos().ConvertToNormalizedTilePos().ZonePos;
        };
        NormalizedZonePos own = zoneOf(*this);
        // The bounds are passed squared: a range from 1 to 3 becomes 1 and 9.
        float min = scale.distanceRange.Min(), max = scale.distanceRange.Max();
        std::erase_if(buildings, [&](BuildingEntity* one) {
            return !own.IsInsideDistanceRange(zoneOf(*one), min * min, max * max);
        });
    }
    return buildings;
}

GameEntity::Buildings GameEntity::GetBuildingsAround(const RangeFloat& distance) {
    // Cuts off the fraction: a maximum of 2.5 searches 2 tiles out.
    int32_t reach = static_cast<int32_t>(distance.Max());
    GlobalizedTilePos start = GetRootStartTilePos(), end = GetRootEndTilePos();
    Buildings found;
    // The search covers the footprint widened by the reach on every side. A building on rows 4 to
    // 5 with a reach of 2 looks at rows 2 to 7.
    for (int32_t y = start.Y - reach; y <= end.Y + reach; y++) {
        for (int32_t x = start.X - reach; x <= end.X + reach; x++) {
            bool isCorner =
                (x == start.X - reach || x == end.X + reach) && (y == start.Y - reach || y == end.Y + reach);
            // Drops the four outermost corners of that rectangle. For a single tile at 0, 0 with a
            // reach of 2, these are the tiles at 2 or -2 in both directions.
            if (isCorner) continue;
            TileBasement* tile = ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos({x, y});
            auto* there = tile ? dynamic_cast<BuildingEntity*>(tile->entity.Get()) : nullptr;
            // The rectangle is only a first choice; IsAround decides on the distance. A building
            // is added once for each of its tiles that passes, so whoever counts the result must
            // remove the repeats, as GetBuildingsInDistanceRange does.
            if (there && there != this && IsAround({x, y}, distance)) found.push_back(there);
        }
    }
    return found;
}

}  // namespace keepfront
