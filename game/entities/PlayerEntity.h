#pragma once

#include "game/data/effects/GameEffectValue.h"
#include "game/data/effects/PriceOf.h"
#include "game/data/player/CurrencyData.h"
#include "game/entities/EntityWithBasicStuff.h"

namespace keepfront {

// The player, for effects that change the run rather than something on the board: money, income, the price of
// another zone. It lives as long as the run.
class PlayerEntity final : public EntityWithBasicStuff {
public:
    static constexpr float MINIMUM_ZONE_REROLL_COST = 5;

    static PlayerEntity& GetInstance();  // makes it when there is none
    static void RemoveInstance();

    // At the beginning of a run: from now on effects reach it.
    void Initialization();

    CurrencyData ZoneRerollCost() const {
        return {zoneRerollCostType, static_cast<float>(PriceOf(zoneRerollCostValue))};
    }

    // All that he would get with such an event now: his income, that of the run, and what effects give.
    int64_t GetIncome(GameplayEvent gameplayEvent, CurrencyType type, const RunAhead& run) const;

    const std::string& GetEntityType() const override;
    bool IsMatchFilter(const GameEffectFilters&) override { return false; }
    bool IsTargetByGameEffect(GameEffectTarget target, const GameEffect& effect) override;
    GameEffectTypes GetSupportedGameEffectTypes() const override;
    bool WouldFeel(const GameEffect& effect) const override;
    void ApplyGameEffect(GameEffect& effect, GameEntity* involvedEntity) override;
    void RevertGameEffect(GameEffect& effect, int32_t entityId) override;

private:
    CurrencyType zoneRerollCostType = CurrencyType::Reconnaissance;
    GameEffectValue zoneRerollCostValue;
    std::map<CurrencyType, float> incomePercent;  // that effects add to each income, also to a later one

    std::vector<RecurringTransaction*> IncomesOf(CurrencyType type) const;
    void LiftIncomes(CurrencyType type, float percent);
    void ApplyDirectTransactionEffect(CurrencyType type, const GameEffect& effect);
    void RevertDirectTransactionEffect(CurrencyType type, const GameEffect& effect);
    void ApplyRecurringTransactionEffect(CurrencyType type, const GameEffect& effect);
    void RevertRecurringTransactionEffect(CurrencyType type, const GameEffect& effect);
};

}  // namespace keepfront
