/*
 * Turns a blueprint's base cost into the price the player pays, and lets game effects change it.
 * The constructor takes the cost from the data and registers with the effect handler. Applying or
 * reverting an effect works on the current cost and goes through SetCost, which tells the
 * listeners.
 */
#include "game/rewards/BlueprintCard.h"

#include "game/Services.h"
#include "game/entities/GameEntity.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffect.h"

namespace keepfront {

// A cost of -30 in the data becomes 30. The data is held by reference and must outlive the card.
BlueprintCard::BlueprintCard(const BlueprintData& data)
    : data(data), cost(std::abs(static_cast<float>(data.cost))) {
    name = data.name;
    gameEffectHandler.RegisterModifier(true);
}

bool BlueprintCard::IsAffordable() const {
    float owned = Services::CurrenciesService().Get(CurrencySpace::Live, data.costCurrencyType);
    // Fractions of the currency don't count: 49.8 can't pay a price of 50.
    return std::floor(owned) >= static_cast<float>(Cost());
}

bool BlueprintCard::IsTargettedByGameEffect(const GameEffect& effect, GameEntity* involvedEntity) {
    const GameEffectData& wanted = *effect.data;
    bool isTarget = wanted.gameEffectTarget == GameEffectTarget::Player ||
                    wanted.gameEffectTarget == GameEffectTarget::AllBuildings;
    auto matches = [this](const GameEffectFilters& filter) { return IsMatchFilter(filter); };
    // An empty include list admits every card, otherwise one match is enough; a single exclude
    // match turns the card away.
    return isTarget && GameEntity::IsGameEffectGameplayEventFiltered(effect, involvedEntity) &&
           (wanted.includeFilters.empty() || std::ranges::any_of(wanted.includeFilters, matches)) &&
           std::ranges::none_of(wanted.excludeFilters, matches);
}

bool BlueprintCard::IsMatchFilter(const GameEffectFilters& filter) const {
    // A filter of another kind than TowersType matches every card.
    return filter.filterType != GameEffectFilterType::TowersType || filter.towersType == data.towersType ||
           std::ranges::count(data.VariantOfTowerTypes(), filter.towersType) > 0;
}

void BlueprintCard::OnGameEffectApply(GameEffect& effect, GameEntity*) { SetCost(effect.GetValue(cost)); }
void BlueprintCard::OnGameEffectRevert(GameEffect& effect, int32_t) { SetCost(effect.RevertValue(cost)); }

void BlueprintCard::SetCost(const GameEffectValue& value) {
    cost = value;
    OnUpdate();
}

int32_t BlueprintCard::GetGameEffectScaleValue(const GameEffect& effect, const RunAhead& run) {
    return GameEntity::GetGameEffectScaleValueForOthers(effect, run);
}

}  // namespace keepfront
