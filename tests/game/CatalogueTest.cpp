/*
 * Pins down the order of the id lists and the way ids compare, partly at compile time. A place is
 * the index in Keys, and an id that is not there gets the size of the list.
 */
#include "dormant/data/SteamAchievementNames.h"
#include "game/data/ids/BaseId.h"
#include "game/data/ids/BulletsType.h"
#include "game/data/ids/CharactersType.h"
#include "game/data/ids/SkillsType.h"
#include "game/data/ids/TowersType.h"

#include <gtest/gtest.h>

namespace keepfront {

TEST(Catalogues, KeepTheirOrder) {
    auto place = [](const std::vector<std::string>& keys, std::string_view id) {
        return std::ranges::find(keys, id) - keys.begin();
    };
    // The order ignores case here: by character code the M of GM8 would come before the l of
    // GlorySeeker.
    EXPECT_LT(place(BulletsType::Keys, "GlorySeeker_missile"), place(BulletsType::Keys, "GM8_bomb"));
    EXPECT_TRUE(std::ranges::is_sorted(CharactersType::Keys));

    auto& skills = SkillsType::Keys;
    EXPECT_EQ(std::set(skills.begin(), skills.end()).size(), skills.size());
    // Neighbours, not just in order: nothing may stand between the last of one group and the first
    // of the next.
    EXPECT_EQ(place(skills, "D1_43") + 1, place(skills, "D2_01"));
    EXPECT_EQ(place(skills, "F1H10S02") + 1, place(skills, "F2H01S01"));
    EXPECT_EQ(place(skills, "TBCB21D7") + 1, place(skills, "TBF101D1"));
    EXPECT_EQ(skills.back(), "XXCheat");
}

// Ids of different kinds cannot even be compared.
template <class A, class B>
concept Comparable = requires(A a, B b) {
    a == b;
};
static_assert(Comparable<ZoneId, ZoneId> && !Comparable<ZoneId, HQId> && !Comparable<HQId, UnchartedId>);

TEST(Catalogues, IdsAreToldApartByCase) {
    EXPECT_EQ(ZoneId("ZoneC1_001"), ZoneId("ZoneC1_001"));
    EXPECT_NE(ZoneId("ZoneC1_001"), ZoneId("zoneC1_001"));
    EXPECT_EQ(HQId::CreateId("HQ01_N"), HQId("HQ01_N"));
    EXPECT_EQ(SteamAchievementNames::HeroStringToAchievement("F2H01"), "RUN_COMPLETED_F2H01_NAME");
}

}  // namespace keepfront
