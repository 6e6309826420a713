#pragma once

#include "framework/messaging/MessageRelay.h"
#include "framework/services/IService.h"

namespace keepfront {

// Decides what attacks: the threats of the run, and the swarms that each wave buys with its invasion score.
class EnemySwarmService final : public IService, public IMessageObserver {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

    void EvaluateThreatLevels(int32_t roundIndex);
    Routine SendEnemySwarms(int32_t invasionScore);
    bool IsEnemySwarmInProgress();

    void Pause();
    void Resume();
    void CleanUp();
};

}  // namespace keepfront
