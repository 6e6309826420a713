#pragma once

#include "engine/core/Event.h"
#include "engine/core/Object.h"
#include "game/data/effects/GameEffectData.h"
#include "game/data/effects/PriceOf.h"
#include "game/data/player/BlueprintData.h"
#include "game/rules/GameEffectHandler.h"

namespace keepfront {

// A card in the player's hand, and how many there are of it. Game effects change its price.
class BlueprintCard final : public Object, public IGameEffectHandlable {
public:
    explicit BlueprintCard(const BlueprintData& data);

    const BlueprintData& data;
    Event<> OnUpdate;  // its price or its number: for whoever shows it

    int32_t Count() const { return count; }
    int32_t Cost() const { return PriceOf(cost); }
    bool IsAffordable() const;

    GameEffectTypes GetSupportedGameEffectTypes() const override { return {GameEffectType::BlueprintCost}; }
    bool IsTargettedByGameEffect(const GameEffect& effect, GameEntity* involvedEntity) override;
    void OnGameEffectApply(GameEffect& effect, GameEntity* involvedEntity) override;
    void OnGameEffectRevert(GameEffect& effect, int32_t entityId) override;
    int32_t GetGameEffectScaleValue(const GameEffect& effect, const RunAhead& run) override;

private:
    friend class BlueprintsService;
    int32_t count = 1;
    GameEffectValue cost;
    GameEffectHandler gameEffectHandler{*this};

    void SetCost(const GameEffectValue& value);
    bool IsMatchFilter(const GameEffectFilters& filter) const;
};

}  // namespace keepfront
