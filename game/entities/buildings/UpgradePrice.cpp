/*
 * Puts the effective cost of one upgrade option within reach of game effects.
 * IsTargettedByGameEffect decides whether an effect concerns this option, and apply and revert
 * then rewrite its cost in place. Identity, filters and scaling are answered by the building, so
 * the price counts as a part of it.
 */
#include "game/entities/buildings/UpgradePrice.h"

#include "game/entities/buildings/HQEntity.h"
#include "game/rules/GameEffect.h"

namespace keepfront {

UpgradePrice::UpgradePrice(GameEntity& building, BuildingUpgradeItemData& option)
    : handler(*this), building(building), option(option) {
    // The handler is built before the two references are bound, so registering waits for the body,
    // where the checks can already use them.
    handler.RegisterModifier(true);
}

int32_t UpgradePrice::GetSelfId() const { return building.selfId; }

bool UpgradePrice::IsTargettedByGameEffect(const GameEffect& effect, GameEntity* involvedEntity) {
    const GameEffectData& data = *effect.data;
    // An empty currency list lets all currencies through; otherwise the option's own must be in
    // it.
    if (!data.costCurrencyTypes.empty() &&
        !std::ranges::count(data.costCurrencyTypes, option.costCurrencyType))
        return false;
    switch (data.gameEffectTarget) {
        case GameEffectTarget::Self:
            if (effect.SelfId != building.selfId) return false;
            break;
        case GameEffectTarget::HQ:
            if (!dynamic_cast<HQEntity*>(&building)) return false;
            break;
        case GameEffectTarget::Player:
        case GameEffectTarget::AllBuildings:
            break;
        default:
            return false;
    }
    // Empty exclude filters are skipped, since a match on them would rule the option out.
    return GameEntity::IsGameEffectGameplayEventFiltered(effect, involvedEntity) &&
           building.IsMatchFilters(data.includeFilters, effect) &&
           (data.excludeFilters.empty() || !building.IsMatchFilters(data.excludeFilters, effect));
}

void UpgradePrice::OnGameEffectApply(GameEffect& effect, GameEntity*) {
    option.EffectiveCost() = effect.GetValue(option.EffectiveCost());
}

void UpgradePrice::OnGameEffectRevert(GameEffect& effect, int32_t) {
    // Works on the cost as it stands, for no earlier one is kept here.
    option.EffectiveCost() = effect.RevertValue(option.EffectiveCost());
}

int32_t UpgradePrice::GetGameEffectScaleValue(const GameEffect& effect, const RunAhead& run) {
    return building.GetGameEffectScaleValue(effect, run);
}

std::vector<GameEntity*> UpgradePrice::GetGameEffectScaleEntities(const GameEffect& effect) {
    return building.GetGameEffectScaleEntities(effect);
}

}  // namespace keepfront
