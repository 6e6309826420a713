/*
 * Stands between the effect system and a single upgrade option: the handler takes part for it, and
 * the overrides steer effects to the option's cost.
 */
#pragma once

#include "game/data/fighters/BuildingUpgradeItemData.h"
#include "game/rules/GameEffectHandler.h"

namespace keepfront {

// Lets game effects change what an upgrade of a building costs.
class UpgradePrice final : public IGameEffectHandlable {
public:
    UpgradePrice(GameEntity& building, BuildingUpgradeItemData& option);

    GameEffectHandler handler;

    int32_t GetSelfId() const override;
    // Effects of other types do not touch a price.
    GameEffectTypes GetSupportedGameEffectTypes() const override { return {GameEffectType::UpgradeCost}; }
    bool IsTargettedByGameEffect(const GameEffect& effect, GameEntity* involvedEntity) override;
    void OnGameEffectApply(GameEffect& effect, GameEntity* involvedEntity) override;
    void OnGameEffectRevert(GameEffect& effect, int32_t entityId) override;
    int32_t GetGameEffectScaleValue(const GameEffect& effect, const RunAhead& run) override;
    std::vector<GameEntity*> GetGameEffectScaleEntities(const GameEffect& effect) override;

private:
    // Both are held by reference, so the building and the option have to outlive this object.
    GameEntity& building;
    BuildingUpgradeItemData& option;
};

}  // namespace keepfront
