/*
 * Plays the game through simulated keys, mouse and touch and checks when the view turns or comes
 * nearer by itself. The tests share one pattern: lay a board or continue a run, let time pass,
 * then compare heading or zoom with a value read before or with a limit. Some want the view to
 * move; others want it to stand while the player's hand is busy.
 */
#include "game/Services.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/GameRoundService.h"
#include "game/meta/ProgressDataService.h"
#include "tests/runs/BoardViewRun.h"
#include "ui/hud/BuildingRanking.h"

namespace keepfront {
namespace {

using Player = FingerPlayer;

// Whoever looks away for longer has to look for his towers.
TEST_F(BoardViewRun, TurnsOnceInARoundByHalfAQuarterAtMostAndOnlyForAThird) {
    ContinueOnALongBoard();
    // Half the width that the view shows at distance one, so the quotient of two such widths tells
    // how much larger the board has become on the screen.
    auto width = [] { return std::tan(Zoom() * DegreesToRadians / 2); };
    auto look = [] {
        Rest();
        Rest();
    };
    int turns = 0;
    for (float side = 5; side < 360; side += 30) {
        SCOPED_TRACE(side);
        LayLand(side);
        Player::Type(static_cast<int>(Key::F));
        look();
        const float before = width();
        LayLand(side);
        look();
        // The remainder folds the difference into half a circle: from side 335 to heading 2 it is
        // -333, which becomes a turn of 27.
        const float found = Heading(), turn = std::abs(std::remainder(found - side, 360.0f));
        EXPECT_LT(turn, 45.1f);
        if (turn > 1) {
            turns++;
            EXPECT_GT(before / width(), 1.3f);
            EXPECT_GT(std::abs(std::remainder(found, 90)), 9) << "along the tiles it looks flat";
        }
        MessageRelay::Dispatch(GameplayEvent::PreparationPhaseBegin);
        look();
        EXPECT_EQ(Heading(), found) << "he has gone on with this round";
    }
    // A side from which the view stays where it is passes the loop as well, so this keeps the test
    // from succeeding with a view that hardly turns at all.
    EXPECT_GT(turns, 2);
    LayLand(PoorSide);
    look();
    const float found = Heading();
    Services::ProgressDataService().Save();
    Player::Wait(2);
    Continue({1280, 720});
    look();
    EXPECT_NEAR(Heading(), found, 0.01f) << "he has come back to this round";
}

TEST_F(BoardViewRun, StopsTurningWhenTheWaveBegins) {
    ContinueOnALongBoard();
    LayLand(PoorSide);
    // Up to ten seconds for the turn to start, then half a second more, so that Space comes after
    // the view has left its side.
    for (int i = 0; i < 100 && Heading() == PoorSide; i++) Player::Wait(0.1f);
    Player::Wait(0.5f);
    Player::Type(static_cast<int>(Key::Space));
    ASSERT_TRUE(Services::GameRoundService().isWaveInProgress);
    const float begun = Heading();
    EXPECT_NE(begun, PoorSide);
    Rest();
    EXPECT_EQ(Heading(), begun);
}

// So slowly that one's towers stay in sight, and only while one has nothing else to do.
TEST_F(BoardViewRun, TurnsAtEaseAndStandsAtOnceForThePlayersHand) {
    ContinueOnALongBoard();
    auto takeCard = [] { Player::Press(Player::Find("GameHUD/Hand")->transform.Children()[0]->object); };
    const std::pair<const char*, std::function<void()>> hands[] = {
        {"no hand", nullptr},
        {"points at something", [] { Input::TellMouse(Vector2(400, 300)); }},
        {"takes a card", takeCard},
        {"looks round", [] { Input::Tell(Key::D, true); }},
        {"goes near", [] { Input::TellWheel(1); }},
        {"wants to see the whole board", [] { Player::Type(static_cast<int>(Key::F)); }}};
    for (const auto& [name, act] : hands) {
        SCOPED_TRACE(name);
        Player::Type(static_cast<int>(Key::F));
        Rest();
        Player::Wait(4);
        LayLand(PoorSide);
        float fastest = 0;
        // Without a hand the whole six seconds are watched for speed; otherwise the loop ends once
        // the view is five degrees off, so that the hand comes in the middle of the turn.
        for (int i = 0; i < 60 && (!act || std::abs(Heading() - PoorSide) < 5); i++) {
            const float before = Heading();
            Player::Wait(0.1f);
            fastest = std::max(fastest, std::abs(Heading() - before) / 0.1f);
        }
        const float turned = Heading();
        EXPECT_GT(std::abs(turned - PoorSide), 4);
        EXPECT_LT(fastest, 45) << "degrees a second";
        if (!act) continue;
        act();
        // At 45 degrees a second the view could go 18 degrees in this time; only 4 are granted.
        Player::Wait(0.4f);
        EXPECT_NEAR(Heading(), turned, 4);
        // The key held by one of the hands, and a card still being placed, would otherwise reach
        // into the next pass.
        Input::Tell(Key::D, false);
        if (Services::GamePlayContextService().IsPlaceBuildingActive())
            Player::Type(static_cast<int>(Key::Escape));
    }
}

TEST_F(BoardViewRun, ComesNearerInAWaveAlsoAfterALookAtTheDamageList) {
    Grow("GREENS", 5, {0, 0}, 1);
    Continue({1280, 720});
    BuildOnEachZone();
    const float before = Zoom();
    Player::Press("SendWaveView/Send");
    Player::Press("Paths/Damage");
    Player::Press(World::Find<BuildingRankingUI>()->GetObject());
    Rest();
    Player::Press("Paths/Damage");
    Rest();
    EXPECT_LT(Zoom(), before - 0.5f);
}

// Who has just placed his last building may be about to press another one.
TEST_F(BoardViewRun, StandsWhileThePointerMoves) {
    Grow("GREENS", 5, {0, 0}, 1);
    Continue({1280, 720});
    const Vector4 before = View();
    Player::Press("SendWaveView/Send");
    // The pointer goes from 640 to 830 in two seconds, and the view is checked at each step, not
    // just at the end.
    for (int i = 0; i < 20; i++) {
        Input::TellMouse({640 + 10 * i, 360});
        Player::Wait(0.1f);
        ASSERT_LT(glm::distance(View(), before), 0.01f);
    }
    Rest();
    EXPECT_LT(Zoom(), before.w - 0.5f);
}

// A click meets what the player saw, and leaves the view to the game, also when it slips.
TEST_F(BoardViewRun, StandsWhileThePlayerPresses) {
    Grow("GREENS", 5, {0, 0}, 1);
    Continue({1280, 720});
    const float before = Zoom();
    Player::Press("SendWaveView/Send");
    Player::Wait(0.4f);
    for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Moved, TouchPhase::Ended}) {
        Input::TellTouch(1, phase, {phase == TouchPhase::Began ? 900 : 907, 250});
        Player::Wait(0.05f);
    }
    Input::TellMouse({900, 250});
    Input::TellMouseButton(0, true);
    for (int slip : {0, 9, 13}) {
        Input::TellMouse({900 + slip, 250});
        Player::Wait(0.05f);
    }
    // Read after the mouse has slipped by up to 13 pixels with its button still down; until the
    // release the zoom may not change at all.
    const float pressed = Zoom();
    Player::Wait(1);
    EXPECT_EQ(Zoom(), pressed);
    Input::TellMouseButton(0, false);
    Player::Wait(1.5f);
    EXPECT_LT(Zoom(), before - 0.5f);
}

}  // namespace
}  // namespace keepfront
