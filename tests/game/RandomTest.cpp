/*
 * Checks the random numbers of the game: separate streams for each purpose, saving and restoring
 * them, ids made from the clock, and the limits of ranges, shuffles and weighted picks. The seeds
 * or the clock are fixed first, so the results repeat from run to run.
 */
#include "engine/core/Json.h"
#include "engine/core/Time.h"
#include "framework/util/CustomTextNumberConverter.h"
#include "game/rules/RandomService.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

// Takes five numbers for each type, in the order given. The wide range makes it unlikely that two
// different streams look equal.
std::vector<int32_t> Draw(std::initializer_list<RandomType> types) {
    std::vector<int32_t> draws;
    for (RandomType type : types) {
        for (int i = 0; i < 5; i++) draws.push_back(RandomService::Range(type, 0, 1'000'000));
    }
    return draws;
}

TEST(RandomService, GoesOnAfterARunIsContinued) {
    using enum RandomType;
    Stage stage;
    RandomService::SetEncodedSeed("ZK3PA9");
    std::vector<int32_t> threats = Draw({Threats});
    Draw({Generic, Zone, Bundle, Swarm});
    std::string saved = WriteText(RandomService::CurrentSeeds());
    std::vector<int32_t> after = Draw({Generic, Zone, Bundle, Swarm});

    stage.Restart();
    RandomService::SetEncodedSeed("ZK3PA9");
    OrderedMap<RandomType, int32_t> states;
    ReadText(saved, states);
    // The saved states are laid over the freshly set seed. The four drawn streams go on where they
    // stood, while Threats begins again from the seed, although five numbers had been taken from
    // it before saving.
    RandomService::RestoreSavedSeeds(states);
    EXPECT_EQ(Draw({Generic, Zone, Bundle, Swarm}), after);
    EXPECT_EQ(Draw({Threats}), threats) << "threats are drawn anew, with the same outcome";

    // One purpose never disturbs another.
    RandomService::SetEncodedSeed("ZK3PA9");
    Draw({Generic, Bundle});
    EXPECT_EQ(Draw({Threats}), threats);
}

TEST(RandomService, MakesGameIdsOfTheMoment) {
    Stage stage;
    Time::Hold(DateTime::Parse("2026-03-31T23:59:59.999"));
    std::string id = RandomService::GenerateSeeds();
    // 1000 x 60 x 60 x 24 x 31, wrapped to 32 bits.
    EXPECT_EQ(CustomTextNumberConverter::DecodeStringToInt(id), 1616567296);
    EXPECT_EQ(RandomService::GetEncodedSeed(), id);
}

struct Ware : IRandomRarityItem {
    float rarity;
    explicit Ware(float rarity) : rarity(rarity) {}
    float GetRarity() override { return rarity; }
};

TEST(RandomService, DrawsWithinItsRanges) {
    Stage stage;
    RandomService::SetSeed(7);
    std::set<int32_t> faces;
    for (int i = 0; i < 200; i++) faces.insert(RandomService::Range(RandomType::Generic, 0, 3));
    // Both ends belong to the range, so 0 to 3 has four outcomes and 5 to 5 has one.
    EXPECT_EQ(faces, (std::set{0, 1, 2, 3}));
    EXPECT_EQ(RandomService::Range(RandomType::Generic, 5, 5), 5);

    std::vector<int> cards{1, 2, 3, 4, 5};
    EXPECT_THAT(RandomService::Shuffle(RandomType::Zone, cards), testing::UnorderedElementsAreArray(cards));
    // A count cuts the shuffled list short, and no card is drawn twice.
    auto two = RandomService::Shuffle(RandomType::Zone, cards, 2);
    EXPECT_EQ(two.size(), 2u);
    EXPECT_NE(two[0], two[1]);

    Ware never(0), seldom(1), often(3);
    std::map<IRandomRarityItem*, int> picked;
    for (int i = 0; i < 4000; i++) {
        picked[RandomService::SelectByRarities(RandomType::Bundle,
                                               std::array<IRandomRarityItem*, 3>{&never, &seldom, &often})]++;
    }
    EXPECT_EQ(picked[&never], 0);
    // The weights are 0, 1 and 3, so the second ware gets a quarter of 4000 picks and the first
    // none.
    EXPECT_NEAR(picked[&seldom], 1000, 100);
    EXPECT_EQ(RandomService::SelectByRarities(RandomType::Bundle, {}), nullptr);
}

}  // namespace
}  // namespace keepfront
