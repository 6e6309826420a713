#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Routine.h"
#include "framework/services/IService.h"
#include "game/data/zones/ZonePathType.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/rules/RecurringTransaction.h"

#include <memory>
#include <string>
#include <vector>

namespace keepfront {

class HeroData;
class RunData;

// The run in progress: its round, its hero, its headquarters; and the course of a wave.
class GameRoundService final : public IService {
public:
    static constexpr int32_t EXTENTED_PLAY_ROUND = 36;

    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override;

    int32_t roundIndex = 0;   // from 0: in it wave roundIndex + 1 is fought
    int32_t begunRound = -1;  // the last that has brought its income
    bool isWaveInProgress = false, isEndlessMode = false, automaticNextWave = false;
    std::vector<std::string> nextNestZoneTypes;  // to be placed in the next rounds
    int32_t hqTension = 0;                       // makes foes tougher
    bool PutCurrentIndexToLastIndex = false;     // after this wave the run is over

    const keepfront::RunData& RunData() const;
    bool IsExtendedPlay() const { return isEndlessMode && roundIndex >= EXTENTED_PLAY_ROUND; }
    bool IsZonePlaceRound() const;
    bool IsNestZonePlaceRound() const { return !nextNestZoneTypes.empty(); }

    // -- the run ---------------------------------------------------------------------

    void StartNewGame(int32_t startingRoundIndex);
    // Leaves the run, also in the middle of a wave.
    void Reset();
    void GameOver();

    std::string currentHeroType, currentFactionType;
    ZonePathType currentHQPathType = ZonePathType::Random;
    void SetCurrentHeroType(const HeroData& hero);
    void EnableHeroAndFactionDoctrines();
    // A skill that holds for the rest of the run, unless it has expired in it already.
    void AddPublicSkill(const SkillData& skill);

    Ref<BuildingEntity> hq;
    bool isHQDestroyed = false;
    void SetHQ(GameEntity& building);
    bool IsHQDead() const { return !hq || hq->IsDead; }

    // -- its rounds --------------------------------------------------------------------

    bool StartNewRound() const;  // whether there is another one
    Routine StartNewWave();
    void EndWave();
    void ReloadHqTension();
    // Passes over a round without playing it.
    void CheatEndOfWave();
    void SetRound(int32_t round);
    void ApplyAutomaticNextWave(bool isAutomatic);

private:
    std::vector<std::unique_ptr<RecurringTransaction>> recurringTransactions;
    DateTime previousTimeStamp;
    RoutineHandle wave, eachSecond;

    Routine Wave();
    Routine EachSecondUpdate();
    void StopWave();
    void SaveGameTime();  // that has passed since it was last saved
};

}  // namespace keepfront
