/*
 * Holds a zone over the board and checks how it is shown, turned and laid. The fixture brings a
 * zone into the hand and notes how many are laid already; its tests then move it with the pointer
 * or the scripted hands and look at the board again. A separate test plays two runs of different
 * difficulty: whenever a turn offers a zone, it notes the outlook told beforehand, lays the zone
 * and compares that with the outlook the game then reports.
 */
#include "engine/input/Input.h"
#include "engine/render/Properties.h"
#include "game/board/ZoneAnimation.h"
#include "game/board/pointer/ZoneBasementCollider.h"
#include "game/data/signals/RunningGame.h"
#include "game/flow/placing/PlaceTheNewZoneContext.h"
#include "tests/Stage.h"
#include "tools/PointerPlayer.h"
#include "tools/ScriptedHands.h"
#include "ui/parts/kit/CurrencyTexts.h"

namespace keepfront {
namespace {

struct ZoneInHand : testing::Test {
    // Comes before the player and the references, as members are built in this order and torn down
    // in reverse.
    Stage stage;
    PointerPlayer player{"GREENS"};
    ZoneManager& board = *ZoneManager::Instance();
    ScriptedHands& game = player.run.Game();
    size_t before = 0;

    void SetUp() override {
        player.HoldZone();
        stage.Run(0.5f);  // the view comes to it
        player.HoldZone();
        before = board.GetAllZones().size();
    }
};

TEST_F(ZoneInHand, StaysInTheHandWhenTheClickHitsNoPlaceForIt) {
    const Zone* hand = game.Hand().ZoneToPlace;
    const ZoneBasement* cell = hand->basement;
    int closing = 0;
    board.onClickEmptiness.Add([&] { closing++; });
    // Cells lie 5 units apart, so a depth of 30 is six cells from the middle and 500 is a hundred.
    for (Vector3 beside : {Vector3(0, 0, 0), Vector3(1, 0.25f, 1), Vector3(0, 0, 30), Vector3(0, 0, 500)}) {
        player.PointAt(beside);
        player.Click(0);
        player.Click(1);
        EXPECT_EQ(board.GetAllZones().size(), before);
        EXPECT_EQ(hand->basement, cell);
    }
    EXPECT_GT(closing, 0) << "on the open sea";
}

TEST_F(ZoneInHand, IsLaidByItsKeyAlone) {
    const Zone* hand = game.Hand().ZoneToPlace;
    for (ZoneBasement* cell : RunPlayer::Cells()) {
        // Cell (2, -1) lies at x 10 and z -5.
        player.PointAt(Vector3(5 * cell->zonePos.X, 0, 5 * cell->zonePos.Y));
        for (int click = 0; click < 3; click++) {
            player.Click(0);
            EXPECT_EQ(board.GetAllZones().size(), before);
        }
    }
    player.HoldZone();
    EXPECT_TRUE(hand->basement);
    game.Place();
    EXPECT_EQ(board.GetAllZones().size(), before + 1);
}

TEST_F(ZoneInHand, FitsWhereItIsMovedAndIsTurnedOnlyForThat) {
    player.PlaceUntil(before + 3);
    player.HoldZone();
    const Zone& hand = *game.Hand().ZoneToPlace;
    std::vector<ZoneBasement*> cells = RunPlayer::Cells();
    std::erase_if(cells, [](ZoneBasement* cell) { return !cell->collider->IsOpen(); });
    ASSERT_GT(cells.size(), 1u);
    bool isDangerous;
    std::set<std::pair<ZoneBasement*, float>> fitting;
    for (ZoneBasement* cell : cells) {
        game.Show(*cell);
        for (int turn = 0; turn < 4; turn++, game.Turn()) {
            if (cell->isPreviewPlacementValid(isDangerous)) fitting.emplace(cell, hand.Angle());
        }
    }
    // If the zone fitted everywhere, the comparisons below would not tell a needed turn from a
    // needless one.
    EXPECT_LT(fitting.size(), 4 * cells.size());
    // Goes through each cell at each quarter turn. With three cells, i = 7 starts on cell 1 at 180
    // degrees and moves on to cell 2.
    for (size_t i = 0; i < 4 * cells.size(); i++) {
        ZoneBasement& next = *cells[(i + 1) % cells.size()];
        game.Show(*cells[i % cells.size()]);
        while (hand.Angle() != 90.0f * static_cast<float>(i / cells.size())) game.Turn();
        const float before = hand.Angle();
        game.Show(next);
        EXPECT_TRUE(next.isPreviewPlacementValid(isDangerous));
        // The angle may stay only if it fits the next cell, and has to change if it does not.
        EXPECT_EQ(hand.Angle() == before, fitting.contains({&next, before}));
        game.Show(*cells[i % cells.size()]);
        EXPECT_EQ(hand.Angle() == before, fitting.contains({cells[i % cells.size()], before}))
            << "as he has turned it, also after another place";
    }
}

// Entry points, battlefronts, and the income of the next round.
struct Outlook {
    // Read from the running game as the object is made, so a plain Outlook() is the state at that
    // moment.
    int32_t entries = RunningGame::Get().exitPoints(), fronts = RunningGame::Get().distinctPaths();
    std::string supply = CurrencyTexts::Production(CurrencyType::Supply),
                recon = CurrencyTexts::Production(CurrencyType::Reconnaissance);

    bool operator==(const Outlook&) const = default;
    friend void PrintTo(const Outlook& one, std::ostream* out) {
        *out << one.entries << " entries, " << one.fronts << " fronts, " << one.supply << one.recon;
    }
};

static Outlook Lay(ScriptedHands& game) {
    for (ZoneBasement* cell : RunPlayer::Cells()) {
        game.Show(*cell);
        for (int turn = 0; turn < 4; turn++) {
            bool isDangerous;
            if (cell->isPreviewPlacementValid(isDangerous)) {
                // Made before the zone is laid: entries and fronts are the present numbers plus
                // the foretold change, while the income texts are taken as they stand with the
                // zone shown.
                Outlook told;
                told.entries += PlaceTheNewZoneContext::Instance()->NewEntryPoints();
                told.fronts += PlaceTheNewZoneContext::Instance()->NewBattlefronts();
                game.Place();
                return told;
            }
            game.Turn();
        }
    }
    throw std::runtime_error("no place for it");
}

TEST(LandInHand, TellsWhatItWillChange) {
    std::set<int32_t> fronts;
    for (int32_t difficulty : {1, 6}) {
        Stage stage;
        RunPlayer player("GREENS", difficulty);
        // 12 waves on difficulty 1 and 27 on difficulty 6.
        for (int wave = 1; wave <= 9 + 3 * difficulty; wave++) {
            player.WaitForTurn();
            // With no zone to lay, nothing may change, so the present outlook is what is expected.
            Outlook told = ScriptedHands::IsPlacingZone() ? Lay(player.Game()) : Outlook();
            player.Prepare();
            EXPECT_EQ(Outlook(), told) << "wave " << wave;
            fronts.insert(told.fronts);
            player.SkipWave();
        }
        EXPECT_GE(ZoneManager::Instance()->GetAllZones().size(), 8u);
    }
    EXPECT_GT(fronts.size(), 2u) << "some ways have met";
}

TEST_F(ZoneInHand, StaysAsItWasPlacedWhileItRises) {
    const Zone* zone = game.Hand().ZoneToPlace;
    float angle = zone->Angle();
    EXPECT_EQ(Globals().GetVector("_FogShade").z, 1);
    game.Place();
    stage.Frames(2);
    EXPECT_EQ(Globals().GetVector("_FogShade").z, 0);
    ASSERT_EQ(board.GetAllZones().size(), before + 1);
    EXPECT_LT(zone->zoneAnimation->zoneTransform->transform.LocalScale().y, 1);
    // The new zone comes last, so its index is the old count: with four zones laid before, it is
    // at 4.
    EXPECT_LT(Globals().GetVectors("_ZonePositions").at(before).w, 1);
    for (int i = 0; i < 3; i++) {
        player.Click(0);
        player.Click(1);
    }
    stage.Run(1);
    EXPECT_EQ(zone->Angle(), angle);
    EXPECT_EQ(zone->zoneAnimation->zoneTransform->transform.LocalScale(), Vector3(1));
    EXPECT_EQ(zone->zoneAnimation->zoneTransform->transform.LocalPosition(), Vector3(0));
    EXPECT_EQ(Globals().GetVectors("_ZonePositions").at(before).w, 1);
    EXPECT_EQ(board.GetAllZones().size(), before + 1);
}

}  // namespace
}  // namespace keepfront
