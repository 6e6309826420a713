/*
 * Counts what happens in a wave and turns it into a score. Kills are counted as they are reported,
 * and HQ damage is taken over when the wave ends. The total is always the previous total plus the
 * current wave's score, so OnWaveRoundStart has to move the old total over before a new wave
 * counts. isWon freezes the score between a won wave and the next start.
 */
#include "game/flow/WaveScoreService.h"

#include "framework/save/SaveSystem.h"
#include "framework/services/ServiceHub.h"
#include "game/Services.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunOrders.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/flow/Breakthroughs.h"
#include "game/flow/GameRoundService.h"
#include "game/meta/WaveScoreSaveComponent.h"

#include <cmath>

namespace keepfront {

Routine WaveScoreService::Initialize(const Dependencies&) {
    save = SaveSystem::GetComponent<WaveScoreSaveComponent>();
    // The handle is kept so that Dispose can take the callback off again.
    killed = RunningGame::Get().foeKilled.Add([this](auto& labels) { RegisterEnemyKilled(labels); });
    co_await NextFrame{};
}

void RunOrders::ScoreWave() {
    // Does nothing while the service is not there.
    if (auto* scores = ServiceHub::FindService<WaveScoreService>()) scores->RequestScoreCalculation();
}

void WaveScoreService::Dispose() { RunningGame::Get().foeKilled.Remove(killed); }

void WaveScoreService::OnStartNewGame() {
    save->SaveData().Clean();
    CurrentWaveScore = 0;
    isWon = false;
}

void WaveScoreService::OnRunContinued() { isWon = false; }

void WaveScoreService::OnWaveRoundStart() {
    isWon = false;
    save->SaveData().HQDamageThisWave = 0;
    save->SaveData().EnemiesKilledThisWave = {};
    InitializePresaveScore();
}

// Older saves hold fractions.
void WaveScoreService::InitializePresaveScore() {
    save->SaveData().PreviousTotalScore = std::round(save->SaveData().TotalScore);
}

// Only a wave that was held off moves the run on.
int32_t WaveScoreService::Wave() {
    // With roundIndex 4 this gives 5 while the wave runs or once the HQ is dead, and 4 otherwise.
    const GameRoundService& run = Services::GameRoundService();
    const bool isLost = run.hq && run.hq->IsDead;
    return run.roundIndex + (run.isWaveInProgress || isLost ? 1 : 0);
}

float WaveScoreService::PreviousTotalScore() const { return save->SaveData().PreviousTotalScore; }
float WaveScoreService::TotalScore() const { return save->SaveData().TotalScore; }
float WaveScoreService::HQDamage() const { return save->SaveData().HQDamageThisWave; }
std::optional<HighScore>& WaveScoreService::OwnHighscore() { return save->SaveData().OwnHighscore; }
bool& WaveScoreService::IsRewardDue() { return save->SaveData().IsRewardDue; }

void WaveScoreService::RegisterEnemyKilled(const std::vector<EntityLabel>& labels) {
    using enum EntityLabel;
    constexpr std::array Tiers{FoeTier0, FoeTier1, FoeTier2, FoeTier3, FoeTier4, FoeTier5, FoeTier6};
    for (EntityLabel label : labels) {
        auto tier = std::ranges::find(Tiers, label);
        if (tier == Tiers.end()) continue;
        // The place in the list is the tier, so FoeTier3 raises counter 3. Returning here counts a
        // foe once, and one without a tier label not at all.
        save->SaveData().EnemiesKilledThisWave[tier - Tiers.begin()]++;
        return;
    }
}

// Whoever gives up after a wave that he has won gives up the next one.
void WaveScoreService::DetectForfeit() {
    // The totals differ once the won wave's score has been added. Its counters are then cleared,
    // so that the forfeit does not touch that score.
    if (TotalScore() != PreviousTotalScore()) OnWaveRoundStart();
    save->SaveData().HasForfeited = true;
}

void WaveScoreService::OnWaveRoundEnd() {
    WrapCalculation();
    RequestScoreCalculation();
    SaveTotalScore();
    // Has to come last, because RequestScoreCalculation returns early once this is set.
    isWon = true;
}

void WaveScoreService::OnGameCompleted() {
    // A won wave has been wrapped up by OnWaveRoundEnd already; doing it again would count its
    // kills twice.
    if (Services::GameRoundService().IsHQDead()) WrapCalculation();
}

// Adds the wave's kills to those of the run, so it may run only once for each wave. A dead HQ
// counts as damaged by its full health.
void WaveScoreService::WrapCalculation() {
    WaveScoreSaveData& run = save->SaveData();
    for (size_t tier = 0; tier < run.EnemiesKilledPerTier.size(); tier++)
        run.EnemiesKilledPerTier[tier] += run.EnemiesKilledThisWave[tier];
    if (BuildingEntity* hq = Services::GameRoundService().hq)
        run.HQDamageThisWave = hq->IsDead ? hq->MaxHp() : Breakthroughs::DamageOfWave();
}

// The player reads whole numbers, and adds them up.
void WaveScoreService::RequestScoreCalculation() {
    if (isWon) return;
    const GeneralSettingsData& settings = GlobalSettingsData::Instance().generalSettings;
    FoesKilledScore = TotalDamageDone = HQDamageReceivedValue = 0;
    // After a forfeit all three parts stay 0, and so does the wave's score.
    if (!save->SaveData().HasForfeited) {
        for (int32_t tier = 0; tier < 7; tier++)
            FoesKilledScore +=
                settings.GetValueForEnemyTier(tier) * save->SaveData().EnemiesKilledThisWave[tier];
        for (BuildingEntity* building : EntityManager::Instance()->Buildings()) {
            if (building->Kind() != BuildingType::Neutral)
                TotalDamageDone += building->GetDamageDoneThisWave();
        }
        TotalDamageDone = std::round(TotalDamageDone * settings.damageDoneValue);
        HQDamageReceivedValue = std::round(settings.damageDoneToHQValue * save->SaveData().HQDamageThisWave);
    }
    // Wave 1 gets the start value alone. With a start of 1 and a multiplier of 0.5, wave 3 gets 2.
    WaveFactorValue = settings.waveStartvalue + settings.waveMultiplierValue * static_cast<float>(Wave() - 1);
    // With factor 2, 100 for foes, 50 for damage and 30 lost at the HQ, the score is 2 * (100 + 50
    // - 30) = 240.
    CurrentWaveScore =
        std::round(WaveFactorValue * (FoesKilledScore + TotalDamageDone - HQDamageReceivedValue));
}

void WaveScoreService::SaveTotalScore() {
    // Built on the previous total and not on the current one, so saving twice in a wave adds its
    // score only once.
    save->SaveData().TotalScore = CurrentWaveScore + PreviousTotalScore();
}

}  // namespace keepfront
