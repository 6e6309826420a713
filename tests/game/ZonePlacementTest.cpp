/*
 * Plays zone placement on a small board: which turns of a zone fit a cell, which shapes can be
 * placed, what is dealt next, and how odds and warnings change. Tests set up the land with
 * stage.Place and call FindPaths before they ask the board, because the answers depend on where
 * roads lead. Fits tries a zone as a preview and takes it away again; Shapes begins a round first.
 * The round number comes from the fixture, so a test moves time on by assigning it.
 */
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunningGame.h"
#include "game/rules/GameEffect.h"
#include "game/rules/GameEffectsService.h"
#include "game/rules/RandomService.h"
#include "tests/game/BoardStage.h"

namespace keepfront {
namespace {

// A board on which somebody has a zone in hand.
class Placing : public testing::Test {
protected:
    using enum ZoneShape;
    // Members are initialised in this order, so the stage stands before the board's instance is
    // fetched.
    BoardStage stage;
    ZoneManager& board = *ZoneManager::Instance();
    int32_t round = 0;

    void SetUp() override {
        // Reads the member at each call, so a later change of round takes effect at once.
        RunningGame::Get().roundIndex = [this] { return round; };
    }

    // On which sides its roads may lie: "NE NS" for a bend that fits in two ways.
    std::string Fits(const std::string& id, int32_t x, int32_t y, std::vector<bool>* dangerous = nullptr) {
        Zone* zone = ZoneFactory::Instance().InstantiateZone(ZoneId(id));
        ZoneBasement& cell = board.GetZoneBasementByNormalizedPos({x, y});
        cell.AddZonePreview(*zone);
        std::string fits;
        // Four quarter turns bring the zone back to its first angle. A zone that looks the same
        // after a half turn is listed twice, as in "EW EW".
        for (int turn = 0; turn < 4; turn++) {
            bool isDangerous;
            if (cell.isPreviewPlacementValid(isDangerous)) {
                if (!fits.empty()) fits += " ";
                if (zone->IsPathToNorth()) fits += "N";
                if (zone->IsPathToEast()) fits += "E";
                if (zone->IsPathToSouth()) fits += "S";
                if (zone->IsPathToWest()) fits += "W";
                if (dangerous) dangerous->push_back(isDangerous);
            }
            zone->RotateToRight();
        }
        // Leaves the cell free, so that the next call can try another zone there.
        cell.RemoveZonePreview();
        return fits;
    }

    auto Shapes() {
        // The round has to begin first, so that the shapes belong to the present board and round.
        board.RoundBegin();
        const OrderedSet<ZoneShape>& shapes = board.GetAllPlaceableShape();
        return std::vector<ZoneShape>(shapes.begin(), shapes.end());
    }
};

TEST_F(Placing, ZonesGoOnWithTheRoadsAroundThem) {
    stage.Place("HQ01_N", 0, 0, "N");
    stage.Place("ZoneT1_001", 0, -1, "SEW");
    stage.FindPaths();
    // North is towards negative y. The T at (0, -1) has a road east, so a zone at (1, -1) needs
    // one to the west. Ids and shapes use different letters: ZoneL1 is the straight road, ZoneC1
    // the bend, whose shape is L.
    EXPECT_EQ(Fits("ZoneL1_001", 1, -1), "EW EW");
    EXPECT_EQ(Fits("ZoneC1_001", 1, -1), "NW SW");
    EXPECT_EQ(Fits("ZoneT1_001", 1, 0), "");  // no road leads there
    EXPECT_EQ(Fits("ZoneX1_001", 1, -1), "NESW NESW NESW NESW");
    EXPECT_EQ(Fits("ZoneL1_001", 3, 3), "");

    // Flat land joins raised land, and closes no road.
    std::vector<bool> ways;
    // A zone without roads adds no letters, so Fits returns an empty string whether it fits or
    // not. The number of entries in ways tells the two apart: four turns here, none where a road
    // would be closed.
    Fits("ZoneP1_001", 0, -2, &ways);
    EXPECT_EQ(ways.size(), 4u);
    ways.clear();
    Fits("ZoneP1_001", 1, -1, &ways);
    EXPECT_TRUE(ways.empty());
}

TEST_F(Placing, NoZoneClosesTheLastWayOut) {
    // Both gates' roads come round to the same cell.
    stage.Place("HQ01_NS", 0, 0, "NS");
    // The north road turns east and then south, the south road east and then north, so both enter
    // (1, 0). A straight zone there would join them into a loop without an exit. The T can open
    // only to the east, since the HQ in the west has no road on that side.
    stage.Place("ZoneC1_001", 0, -1, "ES");
    stage.Place("ZoneC1_001", 1, -1, "SW");
    stage.Place("ZoneC1_001", 1, 1, "NW");
    Zone& south = stage.Place("ZoneC1_001", 0, 1, "NE");
    stage.FindPaths();
    ZoneBasement* closed = nullptr;
    // The event may come with a null cell, which must not wipe out the one already noted.
    board.onZonePlacementInvalidNoExit.Add([&](ZoneBasement* cell) { closed = cell ? cell : closed; });
    EXPECT_EQ(Fits("ZoneL1_001", 1, 0), "");
    EXPECT_EQ(closed, &board.GetZoneBasementByNormalizedPos({1, 0}));
    EXPECT_EQ(Fits("ZoneT1_001", 1, 0), "NES");
    EXPECT_THAT(Shapes(), testing::ElementsAre(T));

    // With one more way out it may be closed. That is dangerous: one gate's ways now lead through the
    // other's.
    south.basement->UnregisterZone(true);
    // Its west road leads to (-1, 1), a second open cell where a cross, a bend or a straight road
    // fits too.
    stage.Place("ZoneT1_001", 0, 1, "NEW");
    stage.FindPaths();
    std::vector<bool> dangerous;
    EXPECT_EQ(Fits("ZoneL1_001", 1, 0, &dangerous), "NS NS");
    EXPECT_THAT(dangerous, testing::Each(true));
    EXPECT_THAT(Shapes(), testing::UnorderedElementsAre(X, T, L, StraigthLine));
    round = 3;
    EXPECT_EQ(Shapes().size(), 4u);
    // Rounds count from 0, so index 4 is the fifth round.
    round = 4;
    EXPECT_EQ(Shapes().size(), 5u);  // flat zones from the fifth round on
}

TEST_F(Placing, DealsWhatCanBePlaced) {
    stage.Place("HQ01_NS", 0, 0, "NS");
    stage.FindPaths();
    PlaceZoneContextData first = board.InstantiateNewPlaceZoneContextData(false);
    EXPECT_NE(first.ZoneToPlace->Shape(), NoPath);
    EXPECT_EQ(first.ZonePreview->Angle(), first.ZoneToPlace->Angle());

    // What was dealt comes again, without a draw.
    ProgressSaveData& run = Services::ProgressDataService().ProgressSaveData();
    // Equal seeds after the second deal prove that it drew no random number.
    auto streams = RandomService::CurrentSeeds();
    PlaceZoneContextData again = board.InstantiateNewPlaceZoneContextData(false);
    EXPECT_EQ(again.ZoneToPlace->id, first.ZoneToPlace->id);
    EXPECT_EQ(again.ZoneToPlace->Angle(), first.ZoneToPlace->Angle());
    EXPECT_EQ(RandomService::CurrentSeeds(), streams);

    // The next one is another, of another shape.
    for (int i = 0; i < 20; i++) {
        // An empty saved id makes the board draw anew instead of repeating the saved zone.
        run.ZoneToPlace.ZoneId.clear();
        PlaceZoneContextData next = board.InstantiateNewPlaceZoneContextData(true);
        EXPECT_NE(next.ZoneToPlace->Shape(), again.ZoneToPlace->Shape());
        EXPECT_EQ(next.ZoneToPlace->id.ToString(), run.ZoneToPlace.ZoneId);
        Destroy(&again.ZoneToPlace->GetObject());
        again = next;
    }

    // Where nothing fits, the deal ends with an error.
    stage.Place("ZoneP1_001", 0, -1, "");
    stage.Place("ZoneP1_001", 0, 1, "");
    stage.FindPaths();
    board.RoundBegin();
    stage.errors.clear();
    run.ZoneToPlace.ZoneId.clear();
    board.InstantiateNewPlaceZoneContextData(false);
    EXPECT_THAT(stage.errors, testing::Contains(testing::HasSubstr("Impossible to place any zone")));
}

TEST_F(Placing, FindsNeutralBuildingsTheMoreOftenTheLongerItTook) {
    // The odds grow by each zone without one, and fall back behind each find.
    GeneralSettingsData& settings = GlobalSettingsData::Instance().generalSettings;
    settings.neutralStartingOdds = 15;
    settings.neutralIncrementOdds = 5;
    settings.neutralResetOddsPct = 50;
    // Comes after the settings, so that counting starts from these numbers.
    board.Reset();
    int since = 0, found = 0;
    for (int zone = 0; zone < 2000; zone++) {
        bool isFound = board.IsNeutralBuildingToPlace();
        since = isFound ? 0 : since + 1;
        found += isFound;
        // After 20 misses the odds are 2.5 + 5 * 20 = 102.5, above 100, so a longer run of misses
        // would mean they don't grow as they should.
        EXPECT_LE(since, 21);
    }
    EXPECT_GT(found, 200);
    float odds = Services::ProgressDataService().ProgressSaveData().CurrentNeutralOdds;
    EXPECT_FLOAT_EQ(odds, 2.5f + 5 * static_cast<float>(since));
}

// Somebody who has game effects.
struct Owner : Object, IGameEffectOwner {
    std::string GetGameEffectOwnerId() const override { return "owner"; }
};

TEST_F(Placing, GameEffectsChangeOddsAndWarnings) {
    int32_t warned = board.roundsBeforeThreatWarning;
    Owner owner;
    auto effect = [&](GameEffectType type, float value) {
        auto data = std::make_shared<GameEffectData>();
        data->gameEffectType = type;
        data->gameEffectTarget = GameEffectTarget::Player;
        data->mathEffects = {{.modificationType = ModificationType::raw, .value = value}};
        auto made = std::make_shared<GameEffect>(&owner, nullptr, data);
        Services::GameEffectsService().AddEffect(made);
        return made;
    };
    auto warnings = effect(GameEffectType::RoundsBeforeNewThreatWarning, 3);
    auto discovery = effect(GameEffectType::NeutralIncrementOdds, 1000);
    EXPECT_EQ(board.roundsBeforeThreatWarning, warned + 3);
    // This result is left to chance, but the call raises the odds by the enlarged step, so the
    // next one must find a building.
    board.IsNeutralBuildingToPlace();
    EXPECT_TRUE(board.IsNeutralBuildingToPlace());

    // Removal alone has to restore the old number, without a new round or a reset.
    Services::GameEffectsService().RemoveEffect(*warnings);
    EXPECT_EQ(board.roundsBeforeThreatWarning, warned);
}

}  // namespace
}  // namespace keepfront
