/*
 * Tests the points a wave earns and the list of best results. A kill passes through
 * WaveScoreService into the wave's figure, which is added to a running total that has to survive a
 * reopened stage. The order of calls matters: kills count between the start and the end of a
 * round, and the calculation follows the end.
 */
#include "game/Services.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/WaveScoreService.h"
#include "game/meta/HighscoreService.h"
#include "game/meta/WaveScoreSaveComponent.h"
#include "tests/game/BoardStage.h"

namespace keepfront {
namespace {

TEST(WaveScore, CountsTiersAndGrowsWithTheRound) {
    BoardStage stage;
    GeneralSettingsData& settings = GlobalSettingsData::Instance().generalSettings;
    settings.valuesForEnemyTier = {1, 2, 3, 5, 8, 13, 21};
    settings.waveStartvalue = 1;
    settings.waveMultiplierValue = 0.1f;
    WaveScoreService& score = Services::WaveScoreService();
    Services::GameRoundService().roundIndex = 11;
    using enum EntityLabel;

    score.OnStartNewGame();
    EXPECT_EQ(SaveSystem::GetComponent<WaveScoreSaveComponent>()->SaveData().Version, 1u);
    score.OnWaveRoundStart();
    CharacterData foe;
    foe.isEnemy = true;
    // The tier values 1, 1 and 21 add up to 23, and the troop has no tier to add. The expected 46
    // is twice that, as 1 + 0.1 * 10 gives in round 11.
    for (auto& labels : {std::vector{FoeTier0}, {Foes, FoeTier0}, {FoeTier6}, {Troop}}) {
        foe.labels = labels;
        CharacterEntity& victim = *stage.Add<CharacterEntity>();
        victim.SetData(foe);
        victim.Dead(nullptr, false);
    }
    score.OnWaveRoundEnd();
    // This kill comes after the round's end and has to be left out; with it the sum would be 24
    // instead of 23.
    score.RegisterEnemyKilled({FoeTier0});
    score.RequestScoreCalculation();
    EXPECT_FLOAT_EQ(score.CurrentWaveScore, 46) << "what was added is what the recap tells";
    Services::ProgressDataService().Save();

    stage.Reopen();
    Services::WaveScoreService().OnWaveRoundStart();
    EXPECT_FLOAT_EQ(Services::WaveScoreService().PreviousTotalScore(), 46)
        << "a continued run keeps its score";
    Services::WaveScoreService().CurrentWaveScore = 10;
    // Saving moves the 10 into the total, 46 + 10 = 56. The forfeit that follows clears the wave's
    // score but must not take back the total.
    Services::WaveScoreService().SaveTotalScore();
    Services::WaveScoreService().DetectForfeit();
    Services::WaveScoreService().RequestScoreCalculation();
    EXPECT_EQ(Services::WaveScoreService().CurrentWaveScore, 0);
    EXPECT_FLOAT_EQ(Services::WaveScoreService().PreviousTotalScore(), 56)
        << "given up after a wave that was won";
}

TEST(Highscore, KeepsTheBestThirtyTheEarlierAheadOfItsEquals) {
    BoardStage stage;
    HighscoreService& scores = Services::HighscoreService();
    EXPECT_FALSE(scores.HasAtleastOneHighscore());
    for (int i = 0; i < 30; i++)
        scores.RegisterHighscore(2, {.HeroId = "first", .Score = 100.0f + static_cast<float>(i)});
    // 128.5 is stored as 128 and goes behind the 128 that came first. That makes 31 entries, so
    // the lowest, 100, drops out and 101 closes the list.
    scores.RegisterHighscore(2, {.HeroId = "second", .Score = 128.5f});
    auto best = scores.GetHighscoreForDifficulty(2);
    ASSERT_EQ(best.size(), 30u);
    EXPECT_EQ(best[1].HeroId, "first");
    EXPECT_EQ(best[2].HeroId, "second");
    EXPECT_EQ(best[2].Score, 128) << "halves go to the even neighbour";
    EXPECT_EQ(best.back().Score, 101);
    EXPECT_TRUE(scores.GetHighscoreForDifficulty(3).empty());
}

}  // namespace
}  // namespace keepfront
