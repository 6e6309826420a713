#include "game/Services.h"
#include "game/entities/InVain.h"
#include "game/rewards/SkillService.h"
#include "tests/runs/RichBoard.h"

namespace keepfront {
namespace {

using enum UpgradeItemState;

struct ForSale : RichBoard {
    explicit ForSale(const std::string& hero = "F2H03") : RichBoard(hero) {}

    static UpgradeItemState State(BuildingEntity& building, int32_t level, int32_t item) {
        building.UpdateUpgradeData();
        return building.Option(level, item)->upgradeState;
    }
    static bool IsInVain(const char* skill) { return AreInVain(SkillData::ResourceLoad(skill).effects); }
};

// Armour counts up to 90.
TEST_F(ForSale, NoArmourThatNobodyFeels) {
    BuildingEntity& hq = *manager.GetHQEntity();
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
    Own("TBCB20D5");
    EXPECT_EQ(State(anchor, 1, 0), Disabled);
    EXPECT_TRUE(IsInVain("TBCB20D3"));
    EXPECT_EQ(State(anchor, 1, 1), Unlocked);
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
    for (BuildingEntity* one : {&first, &second}) one->BuyUpgrade(0, 0);
    EXPECT_EQ(State(second, 1, 1), Unlocked);
    first.BuyUpgrade(1, 1);
    EXPECT_EQ(State(second, 1, 1), Disabled);
    EXPECT_EQ(State(second, 1, 0), Unlocked);
}

TEST_F(ForSale, NoFavourForWhatNobodyHasUnlocked) {
    auto offered = [] {
        return Services::SkillService().GetDoctrinesAvailableInBundleCount(SkillType::Regular);
    };
    const int32_t toNewcomers = offered();
    RunningGame::Get().isBuildingUnlocked = [](auto&) { return true; };
    EXPECT_EQ(offered(), toNewcomers + 1) << "Top Drawer";
}

}  // namespace
}  // namespace keepfront
