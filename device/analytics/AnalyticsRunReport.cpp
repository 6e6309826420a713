// What the journal tells of a wave and of a whole run.

#include "device/analytics/AnalyticsManager.h"
#include "game/Services.h"
#include "game/board/paths/PathsManager.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/ThreatLevel.h"
#include "game/meta/ProgressDataService.h"
#include "game/rewards/SkillService.h"
#include "game/rules/CurrenciesService.h"

namespace keepfront {

std::string AnalyticsManager::GetCurrentGameSeed() {
    return Services::ProgressDataService().ProgressSaveData().EncodedSeed;
}

// Those of the threats that have opened by now.
void AnalyticsManager::UpdateCurrentEnemiesThreat(int32_t roundIndex) {
    // Starts anew each time, so the text holds the threats of one round, and EndOfWave tells those
    // of the latest evaluation.
    currentEnemySwarms.clear();
    for (auto& level : Services::EnemySwarmService().ThreatLevels()) {
        // With a roundIndex of 3, levels with an Availability up to 4 are told, and one with 5 is
        // passed over.
        if (level->data.Availability() > roundIndex + 1) continue;
        for (const EnemySwarmData* swarm : level->availableSwarms)
            currentEnemySwarms += swarm->characterId + ", ";
    }
    // Closes the list even when no level is open: the text is then "; " alone.
    currentEnemySwarms += "; ";
}

// A comma and a space follow each name, the last one too, whereas FrontierSkills puts a comma only
// between names.
static std::string ActiveDoctrines() {
    std::string text;
    for (auto& skill : Services::SkillService().OwnedDoctrines()) text += skill->data.name + ", ";
    return text;
}

static std::string FrontierSkills() {
    std::string text;
    for (const SkillData* skill : Services::SkillService().OwnedExpertSkillDatas)
        text += (text.empty() ? "" : ",") + skill->name;
    return text;
}

// Gathers what the events for a wave and for a run share. isOver chooses the sums of the whole run
// over those of the wave, and the caller adds its own parameters after these.
AnalyticsManager::Parameters AnalyticsManager::DescribeRun(bool isOver) {
    const GameRoundService& run = Services::GameRoundService();
    Parameters parameters{{"GameSeed", GetCurrentGameSeed()},
                          {"DifficultyLevel", GlobalSettingsData::Instance().difficultyLevel},
                          {"CurrentWave", run.roundIndex},
                          {"HeroType", run.currentHeroType},
                          {"GameTowerInformation", towers.OfThisGame()},
                          {"ActiveDoctrines", ActiveDoctrines()},
                          {"NumberOfPaths", PathsManager::Instance()->DistinctPathCountFromHQ()}};
    // Each currency gives three parameters whose names are joined from two parts: "Supply" gives
    // SupplyAmount, SupplyEarned and SupplySpent.
    for (auto [type, name] :
         {std::pair(CurrencyType::Supply, "Supply"), std::pair(CurrencyType::Reconnaissance, "Recon"),
          std::pair(CurrencyType::Tech, "Tech")}) {
        const auto& values = Services::CurrenciesService().GetCurrency(type)[CurrencySpace::Live];
        // The name becomes a string because two plain character pointers can't be joined with +.
        // Fractions are cut: 12.9 is told as 12.
        auto tell = [&, name = std::string(name)](const char* what, float value) {
            parameters.emplace_back(name + what, static_cast<int32_t>(value));
        };
        tell("Amount", values.currentValue);
        tell("Earned", isOver ? values.earnedTotal : values.earnedOnWave);
        tell("Spent", isOver ? values.spentTotal : values.spentOnWave);
    }
    return parameters;
}

// The playtime comes first, for it refreshes the figures that Record copies into the event.
void AnalyticsManager::DispatchEndOfWaveEvent() {
    UpdateTotalPlayTime();
    const EnemySwarmService& swarms = Services::EnemySwarmService();
    Parameters parameters = DescribeRun(false);
    // Asking empties the list of the wave's towers, so it is done once for each event; a second
    // call would give an empty text.
    parameters.emplace_back("WaveTowerInformation", towers.OfThisWave());
    parameters.emplace_back("FoesThisWave", currentEnemySwarms);
    parameters.emplace_back("InvasionScoreAsked", swarms.LastInvasionScoreAsked);
    parameters.emplace_back("InvasionScoreLost", swarms.LastInvasionScoreLost);
    Record("EndOfWave", std::move(parameters));
}

void AnalyticsManager::DispatchEndOfGameEvent() {
    UpdateTotalPlayTime();
    Parameters parameters = DescribeRun(true);
    // A run counts as won when it ends with the HQ still alive; no other sign of victory is asked
    // for here.
    parameters.emplace_back("HasWon", !Services::GameRoundService().IsHQDead());
    parameters.emplace_back("FrontierScore", Services::SkillService().ExpertScore);
    parameters.emplace_back("FrontierSkills", FrontierSkills());
    Record("EndOfGame", std::move(parameters));
}

}  // namespace keepfront
