#pragma once

#include "framework/services/IService.h"
#include "game/data/ZonePathType.h"
#include "game/entities/BuildingEntity.h"

namespace keepfront {

// The run in progress: its round, its hero, its headquarters; and the course of a wave.
class GameRoundService final : public IService {
public:
    static constexpr int32_t EXTENTED_PLAY_ROUND = 36;

    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override;

    int32_t roundIndex = 0;  // from 0: in it wave roundIndex + 1 is fought
    std::string currentHeroType, currentFactionType;
    bool isWaveInProgress = false, isEndlessMode = false;
    std::vector<std::string> nextNestZoneTypes;  // to be placed in the next rounds
    int32_t hqTension = 0;                       // makes foes tougher

    Ref<BuildingEntity> hq;
    void SetHQ(GameEntity& building);
    bool IsHQDead() const { return !hq || hq->IsDead; }
    void HqHit();  // a foe has reached it in this wave

    void StartNewGame(int32_t startingRoundIndex);
    bool StartNewRound() const;  // whether there is another one
    Routine StartNewWave();
    void EndWave();
};

}  // namespace keepfront
