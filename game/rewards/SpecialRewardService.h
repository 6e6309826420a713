#pragma once

#include "engine/core/Routine.h"
#include "framework/services/IService.h"
#include "game/rewards/SpecialRewardData.h"

#include <deque>

namespace keepfront {

// Some doctrines and threats offer a pack of their own. They wait here, and are shown one after another.
class SpecialRewardService final : public IService, public IGameEffectHandlable {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override;

    // Lets the player choose from the pack and grants his choice. The flow of the run says how, once.
    std::function<Routine(const SpecialRewardData&)> ShowReward = [](auto&) { return Routine(); };

    void AddReward(SpecialRewardData reward);
    // Until nothing is left to choose from, or the headquarters has fallen.
    Routine WaitForRewards();
    // The run is left: what still waits is dropped.
    void CancelProcessRewards();

    GameEffectTypes GetSupportedGameEffectTypes() const override { return {GameEffectType::SpecialReward}; }
    bool IsTargettedByGameEffect(const GameEffect& effect, GameEntity* involvedEntity) override;
    void OnGameEffectApply(GameEffect& effect, GameEntity* involvedEntity) override;
    void OnGameEffectRevert(GameEffect& effect, int32_t entityId) override;

private:
    std::deque<SpecialRewardData> specialRewards;
    RoutineHandle processing;
    std::unique_ptr<GameEffectHandler> gameEffectHandler;

    Routine ProcessRewards();
};

}  // namespace keepfront
