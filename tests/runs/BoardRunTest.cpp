/*
 * Lays boards by script and checks that their paths fit together, that a run which was closed goes
 * on unchanged, and that a run leaves nothing to the one after it. WaitForZone brings the game to
 * the next zone, Place lays it in a spot that depends on the round, and State writes the board,
 * its paths and the zone in hand as text. The tests compare such texts, so everything rests on the
 * same id and the same steps giving the same board.
 */
#include "engine/core/Random.h"
#include "game/Services.h"
#include "game/board/ZoneFactory.h"
#include "game/board/ZoneManager.h"
#include "game/board/inhand/ZonePreviewScreen.h"
#include "game/board/paths/PathsManager.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/GameRoundService.h"
#include "game/meta/ProgressDataService.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"
#include "tools/ScriptedHands.h"

namespace keepfront {
namespace {

// Somebody who only lays the land, with a headquarters that is open on all sides.
class BoardPlayer {
public:
    explicit BoardPlayer(const std::string& gameId) : gameId(gameId) { Begin(); }

    // The headquarters falls in the next wave, and another run begins.
    void Lose(const std::string& nextGameId) {
        player->Prepare();
        // Set before the loss, because the next run begins with it in the same player and on the
        // same stage.
        RunPlayer::SetGameId(nextGameId);
        player->Lose();
    }

    void Continue() {
        // The stage is restarted first. Begin then makes a new player and fetches the board again,
        // as the old pointer belongs to the time before.
        stage.Restart();
        Begin();
    }

    // Up to the next zone in hand, or the moment before it is dealt.
    void WaitForZone() {
        // A game that is preparing has no zone to place, so waves are skipped until that changes.
        player->WaitForTurn();
        while (player->Game().IsPreparing()) player->SkipWave();
    }

    // Anywhere, but always on the same place of the same board.
    void Place() {
        std::vector<ZoneBasement*> cells = RunPlayer::Cells();
        // Its own generator, seeded with the round, keeps the choice apart from the random numbers
        // of the game. The same round with the same cells gives the same order, also after a
        // restart.
        Random random(Services::GameRoundService().roundIndex);
        // A full shuffle: the cell at i changes places with one from 0 to i. With three cells, the
        // second picks among two and the third among three.
        for (size_t i = 1; i < cells.size(); i++)
            std::swap(cells[i], cells[random.Integer(static_cast<int32_t>(i + 1))]);
        player->PlaceZone(cells);
    }

    // All that a player could notice.
    std::string State() {
        const ScriptedHands& game = player->Game();
        std::string state;
        // The order of zones and paths goes into the text as well, so two boards with the same
        // content in another order count as different.
        for (const Zone* zone : board->GetAllZones()) {
            state += fmt::format("{} {} at {} {}\n", zone->id.ToString(), zone->Angle(),
                                 zone->basement->zonePos.X, zone->basement->zonePos.Y);
        }
        for (const auto& path : PathsManager::Instance()->Paths) {
            for (const TilePathDot& dot : path->Tiles) state += dot.Pos.ToString();
            state += path->NestZoneName + "\n";
        }
        if (game.IsPlacingZone()) {
            state += fmt::format("in hand {} {}\n", game.Hand().ZoneToPlace->id.ToString(),
                                 game.Hand().ZoneToPlace->Angle());
        }
        return state;
    }

    // Declared before the player, which lives on this stage and has to be destroyed before it.
    Stage stage;
    std::optional<RunPlayer> player;
    ZoneManager* board = nullptr;

private:
    static constexpr int32_t Expert = 6;
    std::string gameId;

    void Begin() {
        player.emplace(gameId, Expert);
        board = ZoneManager::Instance();
    }
};

static void ExpectSoundBoard(ZoneManager& board) {
    for (const Zone* zone : board.GetAllZones()) {
        NormalizedZonePos pos = zone->basement->zonePos;
        // East and south are enough: the other two borders are checked when the loop comes to the
        // neighbour on that side. A missing neighbour is no fault here.
        const Zone* east = board.GetZoneByNormalizedPos(pos.Next(PathDirection::east));
        const Zone* south = board.GetZoneByNormalizedPos(pos.Next(PathDirection::south));
        EXPECT_TRUE(!east || zone->IsPathToEast() == east->IsPathToWest())
            << "east of " << pos.X << " " << pos.Y;
        EXPECT_TRUE(!south || zone->IsPathToSouth() == south->IsPathToNorth())
            << "south of " << pos.X << " " << pos.Y;
    }
    PathsManager& paths = *PathsManager::Instance();
    EXPECT_TRUE(paths.ValidatePaths());

    std::set<std::pair<int32_t, PathDirection>> walked;
    std::set<int32_t> ends;
    for (const auto& path : paths.Paths) {
        for (const TilePathDot& dot : path->Tiles) {
            NormalizedTilePos tile = dot.Pos.ConvertToNormalizedTilePos();
            // A zone reaches from -2 to 2 around its centre, so these are the tiles on its border.
            // Each is kept with the direction in which it is walked.
            if (std::abs(tile.X) == 2 || std::abs(tile.Y) == 2) walked.emplace(dot.Pos.Key(), dot.Direction);
        }
        if (path->LeadsOut()) ends.insert(path->LastDot().Pos.Key());
    }
    for (auto [tile, direction] : walked) {
        // Paths may share a border tile, but no two of them may cross it in opposite directions.
        EXPECT_FALSE(walked.contains({tile, Opposite(direction)})) << GlobalizedTilePos(tile).ToString();
    }
    for (const Zone* zone : board.GetAllZones()) {
        GlobalizedTilePos center =
            NormalizedTilePos{0, 0, zone->basement->zonePos}.ConvertToGlobalizedTilePos();
        for (GlobalizedTilePos side : {GlobalizedTilePos(0, 1), {0, -1}, {1, 0}, {-1, 0}}) {
            // The middle of one side of the zone; one step further lies the neighbour. With the
            // centre at (10, 5) and the side (1, 0) this is (12, 5), and (13, 5) would be the next
            // zone.
            GlobalizedTilePos end = center + side * GlobalizedTilePos(2, 2);
            // Only a path that runs out into empty land needs somebody who comes from there.
            if (!board.IsPathHere(end) || board.IsZoneHere(center + side * GlobalizedTilePos(3, 3))) continue;
            EXPECT_TRUE(ends.contains(end.Key())) << "nobody comes from " << end.ToString();
        }
    }
}

// The same run once more, closed after each zone, or with each zone in hand, or some frames after each was
// placed. What a placement has begun then begins anew.
enum Closed { BeforeDeal, InHand, WhilePlacing };
class ClosedRun : public testing::TestWithParam<Closed> {};
INSTANTIATE_TEST_SUITE_P(When, ClosedRun, testing::Values(BeforeDeal, InHand, WhilePlacing));

TEST_P(ClosedRun, GoesOnAsItWasSaved) {
    std::vector<std::string> states;
    // The first time nothing is closed and the states are written down. The second time the run is
    // closed at the chosen moment, and each state must equal the one with the same number.
    for (bool isClosed : {false, true}) {
        BoardPlayer run("GREENS");
        for (int zone = 0; zone < 25; zone++) {
            run.WaitForZone();
            if (isClosed && GetParam() == WhilePlacing) {
                run.Place();
                // From 0 to 5 frames, so the run is closed at different moments of the placement.
                run.stage.Frames(zone % 6);
            }
            if (isClosed && GetParam() != BeforeDeal) {
                run.Continue();
                run.WaitForZone();
            }
            if (!isClosed) {
                ExpectSoundBoard(*run.board);
                states.push_back(run.State());
            }
            // Stops at the first difference, since the zones after it would differ too. In the
            // first pass it compares the state with itself, asked for a second time.
            ASSERT_EQ(run.State(), states[zone]) << "zone " << zone;
            run.Place();
            if (isClosed && GetParam() == BeforeDeal) {
                // The placement has to be finished before the run is closed, or this would be the
                // case of WhilePlacing.
                run.player->WaitForTurn();
                run.Continue();
            }
        }
    }
}

TEST(BoardRun, LeftWithAZoneInHandLeavesNoneToTheNextOne) {
    BoardPlayer game("GREENS");
    game.WaitForZone();
    const std::string first = game.State();
    // A zone that was left in the preview would show up as one child more.
    const size_t kept = ZonePreviewScreen::Instance()->GetTransform().ChildCount();
    for (int run = 0; run < 3; run++) {
        Services::ProgressDataService().Clean();
        // The way back is a routine, and it is the waiting in the next line that drives it on.
        // Each time the same first board must come up.
        Routines::Start(Services::GamePlayContextService().ReturnToMainMenu(false));
        game.WaitForZone();
        EXPECT_EQ(game.State(), first);
        EXPECT_EQ(ZonePreviewScreen::Instance()->GetTransform().ChildCount(), kept);
    }
}

TEST(BoardRun, LiesOnTheGroundOfItsFaction) {
    Stage stage;
    // The second time shows that the ground is also right after a restart.
    for (int i = 0; i < 2; i++) {
        RunPlayer player("GREENS");
        player.Game().heroType = "F3H01";
        player.Prepare();
        EXPECT_EQ(ZoneFactory::Instance().CurrentBiome().name, "Faction3");
        stage.Restart();
    }
}

static std::string LayBoard(BoardPlayer& run) {
    for (int zone = 0; zone < 25; zone++) {
        run.WaitForZone();
        ExpectSoundBoard(*run.board);
        run.Place();
    }
    // Waits once more, so that the last of the 25 zones has been laid when the state is taken.
    run.WaitForZone();
    return run.State();
}

// A hundred ids in ten parts, which can run side by side.
class BoardRuns : public testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(Ids, BoardRuns, testing::Range(0, 10));

// No run leaves anything to the next: the first id gives the same board again at the end.
TEST_P(BoardRuns, EndWellOneAfterAnother) {
    std::string code = "AAAAAA";
    // Part 3 turns the fifth letter into D: it begins with AAAADA, goes on from AAAADB to AAAADJ,
    // and ends with AAAADA again.
    code[4] += static_cast<char>(GetParam());
    BoardPlayer run(code);
    std::string first = LayBoard(run), last;
    for (char letter : std::string("BCDEFGHIJA")) {
        code[5] = letter;
        SCOPED_TRACE(code);
        // There is no restart between the runs, so anything that one of them left behind would
        // reach the next.
        run.Lose(code);
        last = LayBoard(run);
    }
    EXPECT_EQ(last, first);
}

}  // namespace
}  // namespace keepfront
