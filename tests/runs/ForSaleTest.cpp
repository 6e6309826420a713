/*
 * Checks that what can do nothing more for the player is not held out to him: an upgrade turns
 * Disabled, a skill counts as in vain, or a doctrine is left out of the bundles. The tests bring
 * the board or the RunningGame hooks to the edge of a rule, ask, step over the edge and ask again.
 * A neighbouring option or skill is often asked too, so that a rule which shuts out too much fails
 * as well. Expected values lean on the game's own data, so a change of balance there can break a
 * test here.
 */
#include "game/Services.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/entities/InVain.h"
#include "game/flow/EnemySwarmService.h"
#include "game/rewards/SkillService.h"
#include "tests/runs/RichBoard.h"

namespace keepfront {
namespace {

using enum UpgradeItemState;

struct ForSale : RichBoard {
    explicit ForSale(const std::string& hero = "F2H03") : RichBoard(hero) {}

    // The states are worked out anew before the option is read, because the tests change armour,
    // doctrines or other buildings directly and then expect the answer to follow at once.
    static UpgradeItemState State(BuildingEntity& building, int32_t level, int32_t item) {
        building.UpdateUpgradeData();
        return building.Option(level, item)->upgradeState;
    }
    static bool IsInVain(const char* skill) { return AreInVain(SkillData::ResourceLoad(skill).effects); }
};

// Armour counts up to 90.
TEST_F(ForSale, NoArmourThatNobodyFeels) {
    BuildingEntity& hq = *manager.GetHQEntity();
    // One below the cap there is still a point to gain, so 89 leaves the option Unlocked. 94 lies
    // beyond 90, and more armour changes nothing.
    hq.armor = 89;
    EXPECT_EQ(State(hq, 0, 0), Unlocked);
    EXPECT_FALSE(IsInVain("D1_12"));
    hq.armor = 94;
    EXPECT_EQ(State(hq, 0, 0), Disabled);
    EXPECT_EQ(State(hq, 0, 1), Unlocked);
    EXPECT_TRUE(IsInVain("D1_12") && IsInVain("D2_14"));
}

// Nobody is slowed by more than 90 %.
TEST_F(ForSale, NoSlowingBeyondItsEnd) {
    BuildingEntity& anchor = Build("CB20");
    anchor.BuyUpgrade(0, 0);
    EXPECT_EQ(State(anchor, 1, 0), Unlocked);
    // The same doctrine is owned twice on purpose: the slowing has to add up past the cap before
    // the option closes.
    for (const char* doctrine : {"TBCB20D5", "TBCB20D3", "TBCB20D3"}) Own(doctrine);
    EXPECT_EQ(State(anchor, 1, 0), Disabled);
    EXPECT_TRUE(IsInVain("TBCB20D3"));
    EXPECT_EQ(State(anchor, 1, 1), Unlocked);
    // Level 2 waits for level 1, where the second option can still be bought. Once D3_17 closes
    // that one too, level 2 opens without a purchase on level 1.
    EXPECT_EQ(State(anchor, 2, 0), Locked);
    Own("D3_17");
    EXPECT_EQ(State(anchor, 1, 1), Disabled) << "all towers have it";
    EXPECT_EQ(State(anchor, 2, 0), Unlocked) << "the level between has nothing left to give";
}

struct ForSaleToTheGale : ForSale {
    ForSaleToTheGale() : ForSale("F3H05") {}
};

TEST_F(ForSaleToTheGale, NothingThatAnotherHelipadHasBrought) {
    BuildingEntity &first = Build("F301"), &second = Build("F301");
    // Both have to own the first level, or the second level would be Locked and say nothing about
    // the other helipad.
    for (BuildingEntity* one : {&first, &second}) one->BuyUpgrade(0, 0);
    EXPECT_EQ(State(second, 1, 1), Unlocked);
    first.BuyUpgrade(1, 1);
    EXPECT_EQ(State(second, 1, 1), Disabled);
    EXPECT_EQ(State(second, 1, 0), Unlocked);
}

// On Calm Water all ways lead to one battlefront, and who comes was drawn at the beginning.
TEST_F(ForSale, NothingAgainstNobody) {
    // One effect that meets somebody is enough to make the whole skill worth having. A skill
    // without effects would pass as well, since all_of is true of an empty list.
    auto isForNobody = [](const char* skill) {
        return std::ranges::all_of(SkillData::ResourceLoad(skill).effects,
                                   [](auto& one) { return IsForNobody(*one); });
    };
    EXPECT_TRUE(isForNobody("D1_38") && isForNobody("D2_38")) << "there is no second front";
    // This is a reference to the service's own list, so taking F08 out of it and putting it back
    // changes what the next question finds.
    auto& threats = Services::EnemySwarmService().ThreatLevels();
    EnemySwarmData skulkers;
    skulkers.characterId = std::string("F08");
    for (auto& threat : threats)
        std::erase_if(threat->predeterminedSwarms, [](auto* one) { return one->characterId == "F08"; });
    EXPECT_TRUE(isForNobody("D3_16"));
    EXPECT_FALSE(isForNobody("D2_02") || isForNobody("D1_01"));
    threats.front()->predeterminedSwarms.push_back(&skulkers);
    EXPECT_FALSE(isForNobody("D3_16"));
    EXPECT_FALSE(AreInVain(Build("CB17").Option(1, 0)->effects))
        << "a tower's own tree is the same in any run";
    // The list holds a pointer to the local skulkers, which has to be gone before the test
    // returns.
    threats.front()->predeterminedSwarms.pop_back();
}

TEST_F(ForSale, NoRepairsOfAWholeHeadquarters_AndNoIncomeThatNeverComes) {
    BuildingEntity& hq = *manager.GetHQEntity();
    hq.hp = hq.MaxHp();
    EXPECT_TRUE(IsInVain("D3_07"));
    hq.hp /= 2;
    EXPECT_FALSE(IsInVain("D3_07"));

    // Rounds count from zero: with 20 regular waves the last is 19. While nextRound is 19 income
    // still comes once, and at 20 no more.
    const int32_t last = GlobalSettingsData::Instance().runData->regularWaveCount - 1;
    RunningGame::Get().roundIndex = [=] { return last; };
    RunningGame::Get().nextRound = [=] { return last; };
    EXPECT_FALSE(IsInVain("D2_07") || IsInVain("D2_08")) << "it comes once more";
    RunningGame::Get().nextRound = [=] { return last + 1; };
    EXPECT_TRUE(IsInVain("D2_07") && IsInVain("D2_08"));
    EXPECT_EQ(State(Build("SB06"), 0, 0), Disabled);
}

// More in crates that don't come is no reason for dearer blueprints, and nobody lends what the run forgives.
TEST_F(ForSale, NothingThatOnlyTakes_AndNothingThatTakesNothing) {
    RunningGame& game = RunningGame::Get();
    game.isSkillUnlocked = [](auto&) { return true; };
    // The round is captured by value, since both hooks keep the lambda after this call has
    // returned. They are set alike, so a skill is judged by the same round whichever of the two is
    // asked.
    auto isOffered = [&](const char* id, int32_t round) {
        game.roundIndex = game.nextRound = [=] { return round; };
        const SkillData& data = SkillData::ResourceLoad(id);
        return Services::SkillService().IsAvailableInBundle(data, data.skillType);
    };
    const int32_t last = GlobalSettingsData::Instance().runData->regularWaveCount - 1;
    for (const char* id : {"D3_10", "ND01", "ND07"}) {
        EXPECT_TRUE(isOffered(id, 5)) << id;
        EXPECT_FALSE(isOffered(id, last)) << id;
    }
    EXPECT_TRUE(isOffered("D3_04", last)) << "more damage, less speed";

    for (const SkillData* skill : Database::All<SkillData>()) {
        if (skill->skillType != SkillType::Negative || !skill->availableInBundles) continue;
        const auto drawbacks =
            std::ranges::count_if(skill->effects, [](auto& effect) { return IsDrawback(*effect); });
        // A skill with three effects must have one or two drawbacks. None would make it a gift,
        // three a mere punishment, and a skill without effects fails too.
        EXPECT_TRUE(drawbacks > 0 && drawbacks < std::ssize(skill->effects)) << skill->name;
    }
}

TEST_F(ForSale, NoFavourForWhatNobodyHasUnlocked) {
    auto offered = [] {
        return Services::SkillService().GetDoctrinesAvailableInBundleCount(SkillType::Regular);
    };
    // Counted before the hook is replaced, as the test compares the two numbers. Opening all
    // buildings may add exactly one doctrine.
    const int32_t toNewcomers = offered();
    RunningGame::Get().isBuildingUnlocked = [](auto&) { return true; };
    EXPECT_EQ(offered(), toNewcomers + 1) << "Top Drawer";
}

}  // namespace
}  // namespace keepfront
