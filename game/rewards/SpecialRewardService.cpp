/*
 * Queues the packs that game effects offer and shows them one at a time. OnGameEffectApply makes a
 * reward of each pack an effect names, and AddReward queues it and starts ProcessRewards unless
 * that is already running. The routine waits for ShowReward before it takes the next pack, while
 * WaitForRewards watches the same handle.
 */
#include "game/rewards/SpecialRewardService.h"

#include "framework/logging/LoggingExtensions.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/GameEntity.h"
#include "game/rules/GameEffect.h"

namespace keepfront {

Routine SpecialRewardService::Initialize(const Dependencies&) {
    gameEffectHandler = std::make_unique<GameEffectHandler>(*this);
    gameEffectHandler->RegisterModifier(true);
    co_await NextFrame{};
}

void SpecialRewardService::Dispose() {
    CancelProcessRewards();
    gameEffectHandler.reset();
}

void SpecialRewardService::AddReward(SpecialRewardData reward) {
    specialRewards.push_back(std::move(reward));
    if (processing.IsRunning()) return;
    // The handle is stored before the routine runs, so code reached from its first step already
    // finds it in `processing`.
    processing = Routines::Prepare(ProcessRewards());
    Routines::Run(processing);
}

Routine SpecialRewardService::ProcessRewards() {
    while (!specialRewards.empty()) {
        // ShowReward gets a reference, so the reward is moved into this routine first. There it
        // outlasts any change to the queue during the wait.
        SpecialRewardData reward = std::move(specialRewards.front());
        specialRewards.pop_front();
        co_await ShowReward(reward);
        co_await Seconds(0.25f);
    }
}

Routine SpecialRewardService::WaitForRewards() {
    while (processing.IsRunning() && !EntityManager::Instance()->IsHQDead()) co_await PhysicsStep{};
}

void SpecialRewardService::CancelProcessRewards() {
    // Stopped before the queue is cleared, so the loop can't go on to another pack.
    std::exchange(processing, {}).Stop();
    specialRewards.clear();
}

bool SpecialRewardService::IsTargettedByGameEffect(const GameEffect& effect, GameEntity* involvedEntity) {
    GameEffectTarget target = effect.data->gameEffectTarget;
    return (target == GameEffectTarget::Self || target == GameEffectTarget::Player) &&
           GameEntity::IsGameEffectGameplayEventFiltered(effect, involvedEntity);
}

// A saved run had its rewards when it was played.
void SpecialRewardService::OnGameEffectApply(GameEffect& effect, GameEntity*) {
    if (RunningGame::Get().isLoading()) return;
    for (const std::string& pack : effect.data->specialRewardEffects)
        AddReward(SpecialRewardData(SpecialRewardStaticData::Get(pack), effect.skillParent));
}

void SpecialRewardService::OnGameEffectRevert(GameEffect&, int32_t) {
    LogNormal(*this, "SpecialReward effect cannot be reverted");
}

}  // namespace keepfront
