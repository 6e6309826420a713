#include "game/flow/WaveScoreService.h"

#include "framework/save/SaveSystem.h"
#include "game/Services.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/flow/GameRoundService.h"
#include "game/meta/ProgressDataService.h"
#include "game/meta/WaveScoreSaveComponent.h"

namespace keepfront {

Routine WaveScoreService::Initialize(const Dependencies&) {
    save = SaveSystem::GetComponent<WaveScoreSaveComponent>();
    killed = RunningGame::Get().foeKilled.Add([this](auto& labels) { RegisterEnemyKilled(labels); });
    RunningGame::Get().scoreWave = [this] {
        InitializePresaveScore();
        RequestScoreCalculation();
    };
    co_await NextFrame{};
}

void WaveScoreService::Dispose() { RunningGame::Get().foeKilled.Remove(killed); }

void WaveScoreService::RequestSave() {
    if (Services::ProgressDataService().ProgressSaveData().IsSaveAllowed) save->SetDirty();
}

void WaveScoreService::OnStartNewGame() {
    save->SaveData().Clean();
    currentWaveEnemiesKilledPerTier = {};
    CurrentWaveScore = PreviousTotalScore = 0;
    hasForfeited = false;
    RequestSave();
}

void WaveScoreService::OnWaveRoundStart() {
    if (BuildingEntity* hq = Services::GameRoundService().hq) hQHpOnStart = hq->hp;
    hQDamageReceived = 0;
    currentWaveEnemiesKilledPerTier = {};
    InitializePresaveScore();
}

void WaveScoreService::InitializePresaveScore() { PreviousTotalScore = save->SaveData().TotalScore; }

void WaveScoreService::RegisterEnemyKilled(const std::vector<EntityLabel>& labels) {
    using enum EntityLabel;
    constexpr std::array tiers{FoeTier0, FoeTier1, FoeTier2, FoeTier3, FoeTier4, FoeTier5, FoeTier6};
    for (EntityLabel label : labels) {
        auto tier = std::ranges::find(tiers, label);
        if (tier == tiers.end()) continue;
        currentWaveEnemiesKilledPerTier[tier - tiers.begin()]++;
        return;
    }
}

void WaveScoreService::OnWaveRoundEnd() {
    WrapCalculation();
    RequestSave();
}

void WaveScoreService::WrapCalculation() {
    auto& total = save->SaveData().EnemiesKilledPerTier;
    for (size_t tier = 0; tier < total.size(); tier++) total[tier] += currentWaveEnemiesKilledPerTier[tier];
    if (BuildingEntity* hq = Services::GameRoundService().hq)
        hQDamageReceived = hq->IsDead ? hq->MaxHp() : hQHpOnStart - hq->hp;
}

void WaveScoreService::RequestScoreCalculation() {
    const GeneralSettingsData& settings = GlobalSettingsData::Instance().generalSettings;
    FoesKilledScore = TotalDamageDone = HQDamageReceivedValue = 0;
    if (!hasForfeited) {
        for (int32_t tier = 0; tier < 7; tier++)
            FoesKilledScore += settings.GetValueForEnemyTier(tier) * currentWaveEnemiesKilledPerTier[tier];
        for (BuildingEntity* building : EntityManager::Instance()->Buildings()) {
            if (building->Kind() != BuildingType::Neutral)
                TotalDamageDone += building->GetDamageDoneThisWave();
        }
        TotalDamageDone *= settings.damageDoneValue;
        HQDamageReceivedValue = settings.damageDoneToHQValue * hQDamageReceived;
    }
    int32_t round = Services::GameRoundService().roundIndex;
    WaveFactorValue = settings.waveStartvalue + settings.waveMultiplierValue * static_cast<float>(round - 1);
    CurrentWaveScore = WaveFactorValue * (FoesKilledScore + TotalDamageDone - HQDamageReceivedValue);
}

void WaveScoreService::SaveTotalScore() {
    save->SaveData().TotalScore = CurrentWaveScore + PreviousTotalScore;
    RequestSave();
}

}  // namespace keepfront
