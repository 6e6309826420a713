/*
 * Fights the eighth wave twice after the same preparations, once in short frames and once in
 * frames five times as long, and compares the damage done. Each fight has a stage of its own and
 * ends as one line of text, so the two lines can simply be compared.
 */
#include "engine/core/Time.h"
#include "game/Services.h"
#include "game/data/player/BlueprintData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/GameRoundService.h"
#include "game/rules/CurrenciesService.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"
#include "tools/ScriptedHands.h"

namespace keepfront {

// What a wave has done: to the headquarters, and by whom to the foes.
static std::string FightAtDoubleSpeed(float secondsPerPicture) {
    Stage stage;
    RunPlayer player("GREENS");
    for (int wave = 1; wave <= 7; wave++) {
        player.Prepare();
        player.SkipWave();
    }
    player.Prepare();
    Services::CurrenciesService().Set(CurrencyType::Supply, 1e6f);
    for (const char* card : {"BPCB01", "BPCB04", "BPCB06", "BPCB02", "BPCB13"}) {
        const auto& blueprint = Database::Get<BlueprintData>(card);
        for (const GlobalizedTilePos& place : player.BestPlaces(blueprint.GetBuildingData())) {
            if (player.Build(blueprint, place)) break;
        }
    }
    EntityManager& entities = *EntityManager::Instance();
    HQEntity& hq = *entities.GetHQEntity();
    // Far more than a wave should take, and the loss below is counted from the same number.
    hq.OverrideHP(1e6f, GameEffectValue(1e6f));
    entities.SetSpeedMultiplier(1);
    player.frame = secondsPerPicture;
    player.Game().SendWave();
    // The start is awaited first, or the wait for the end could be over at once.
    player.WaitUntil([] { return Services::GameRoundService().isWaveInProgress; });
    player.WaitUntil([] { return !Services::GameRoundService().isWaveInProgress; });
    std::string outcome = fmt::format("lost {}", 1e6f - hq.hp);
    for (BuildingEntity* one : entities.Buildings())
        outcome += fmt::format(", {} {}", one->buildingType, one->GetDamageDoneThisWave());
    return outcome;
}

// Where pictures take five times as long, just as many frames are played.
TEST(SlowMachine, FightsTheSameWave) {
    // 7/256 is 0.02734375 and five times that is 35/256, both exact in binary.
    constexpr float Quick = 7.0f / 256;  // no sum of them is rounded
    const std::string outcome = FightAtDoubleSpeed(Quick);
    EXPECT_EQ(outcome, FightAtDoubleSpeed(5 * Quick));
    // If nothing had reached the headquarters, equal lines would prove little.
    EXPECT_FALSE(outcome.starts_with("lost 0,")) << outcome;
}

}  // namespace keepfront
