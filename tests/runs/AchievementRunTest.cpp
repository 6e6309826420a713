#include "framework/services/ServiceHub.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/HeroData.h"
#include "game/data/player/SkillData.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/GameRoundService.h"
#include "game/meta/SettingsDataService.h"
#include "game/meta/achievements/AchievementsService.h"
#include "game/rewards/SkillService.h"
#include "game/rules/CurrenciesService.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"
#include "tools/ScriptedHands.h"

namespace keepfront {
namespace {

using Tell = GameplayUnlockMessages;

// A player who gets all that the rules give: what he can't reach, nobody can.
struct LuckyRun {
    Stage stage;
    RunPlayer player;

    explicit LuckyRun(const std::string& hero, int32_t level) : player("GREENS", level) {
        player.Game().heroType = hero;
        player.WaitForTurn();
    }

    static bool HasReached(const std::string& achievement) {
        return ServiceHub::GetService<AchievementsService>().GetAchievementFromId(achievement)->IsComplete();
    }
    static void HaveMoney() {
        for (CurrencyType type : {CurrencyType::Supply, CurrencyType::Reconnaissance, CurrencyType::Tech})
            Services::CurrenciesService().Set(type, 3000);
    }

    // Every doctrine that is offered to him, as often as it may be taken. Those that take something stay.
    void LearnEverything() {
        for (const SkillData* skill : Database::All<SkillData>()) {
            bool isOffered =
                skill->skillType == SkillType::Regular && skill->availableInBundles && skill->IsAvailable();
            for (int32_t copy = 0; isOffered && copy < skill->copyAllowed; copy++)
                Services::SkillService().GainDoctrine(*skill);
        }
        stage.Frames(2);
    }
    void Improve(BuildingEntity& building) {
        for (int32_t level = 0; level < static_cast<int32_t>(building.upgrades.size()); level++) {
            for (int32_t item : {1, 0}) {
                HaveMoney();
                building.BuyUpgrade(level, item);
            }
        }
        stage.Frames(2);
    }
    // How many of them found no place.
    int32_t Build(
        const std::string& blueprint, int32_t count,
        const std::function<bool(const TileBasement&)>& fits = [](auto&) { return true; }) {
        const BlueprintData& card = *Database::Find<BlueprintData>(blueprint);
        for (const GlobalizedTilePos& place : player.BestPlaces(card.GetBuildingData())) {
            if (count == 0) break;
            HaveMoney();
            if (fits(*ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(place)) &&
                player.Build(card, place))
                count--;
        }
        return count;
    }
};

// What designers ask for, the rules give. The headquarters of each faction can grow so strong.
TEST(EachAchievement, OfStrengthIsWithinReach) {
    std::set<std::string> open{"WellSupplied", "ThirtyMeetings", "NotAWordIn", "SavingForLater"};
    for (const char* hero : {"F1H02", "F2H02", "F3H04"}) {
        LuckyRun run(hero, 1);
        run.player.Prepare();
        ASSERT_EQ(run.Build("BPCB02", 1), 0);
        run.LearnEverything();
        for (BuildingEntity* building : EntityManager::Instance()->Buildings()) run.Improve(*building);
        run.player.SkipWave();
        EXPECT_TRUE(LuckyRun::HasReached("BuiltLikeALighthouse")) << hero;
        std::erase_if(open, LuckyRun::HasReached);
    }
    EXPECT_THAT(open, testing::IsEmpty());
}

}  // namespace
}  // namespace keepfront
