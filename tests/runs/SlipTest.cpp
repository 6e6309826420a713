/*
 * Taps quickly at fixed points of the screen, some of them beside the key that was meant, and
 * checks that nothing is built or sent by mistake. Each test runs twice, once by mouse and once by
 * finger, from a run whose first zone is still in hand.
 */
#include "engine/input/Input.h"
#include "game/Services.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/placing/BlueprintHand.h"
#include "tests/Stage.h"
#include "tools/FingerPlayer.h"
#include "tools/GameStart.h"
#include "tools/RunPlayer.h"

namespace keepfront {
namespace {

using Player = FingerPlayer;

// Somebody whose hand is quicker than his eye, by mouse or by finger.
struct Slip : testing::TestWithParam<bool> {
    Stage stage;

    Slip() {
        StartAfterLessons();
        RunPlayer::SetGameId("GREENS");
        Player::BeginRun();
        while (!Player::CanPress("Decide/Ftue_Btn_Confirm")) Player::Press("Decide/Ftue_Btn_Rotate");
    }

    // Goes to a point and not to a named key, so it hits whatever has come to lie there by then.
    // The parameter picks the finger if true, the mouse if false.
    static void Tap(const Vector2& at) {
        if (GetParam()) {
            for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) Input::TellTouch(0, phase, at);
        } else {
            Input::TellMouse(at);
            for (bool isDown : {true, false}) Input::TellMouseButton(0, isDown);
        }
        Player::Wait(0.2f);
    }
    static SceneObject& FirstCard() { return Player::Find("GameHUD/Hand")->transform.Children()[0]->object; }
    // One of his taps on the key that turns goes beside it.
    static void TurnAndSlip(const char* turn, const char* slip) {
        // Both points are measured before the first tap and stay the same, even if the slip makes
        // the keys move or vanish.
        const Vector2 meant = Player::MiddleOf(*Player::Find(turn)),
                      missed = Player::MiddleOf(*Player::Find(slip));
        for (int tap = 0; tap < 4; tap++) Tap(meant);
        Tap(missed);
        for (int tap = 0; tap < 4; tap++) Tap(meant);
        EXPECT_FALSE(Services::GameRoundService().isWaveInProgress) << slip;
    }
};
INSTANTIATE_TEST_SUITE_P(By, Slip, testing::Bool());

TEST_P(Slip, FromTheKeyThatTurnsSendsNoWave) {
    TurnAndSlip("Decide/Ftue_Btn_Rotate", "Decide/Ftue_Btn_Confirm");
    for (const char* slip : {"Keep/Confirm", "Keep/Cancel"}) {
        Player::WaitFor("SendWaveView/Send");
        Player::Wait(2);
        Player::Press(FirstCard());
        Player::Wait(1);
        TurnAndSlip("Turn/Slide/Key", slip);
    }
    Player::Wait(2);
    Tap(Player::MiddleOf(*Player::Find("SendWaveView/Send")));
    EXPECT_TRUE(Services::GameRoundService().isWaveInProgress);
}

// "Place" comes to where cards lay.
TEST_P(Slip, FromOneCardToTheNextBuildsNothing) {
    Player::PlaceZone();
    Player::WaitFor("SendWaveView/Send");
    Player::Wait(2);
    Player::Press(FirstCard());
    Player::Wait(0.1f);
    const Vector2 place = Player::MiddleOf(*Player::Find("Keep/Confirm"));
    for (int tap = 0; tap < 2; tap++) {
        // These taps come about 0.1 and 0.3 seconds after the card was pressed and must do
        // nothing. The one further down comes after about 1.2 seconds and builds.
        Tap(place);
        EXPECT_TRUE(BlueprintHand::Instance()->SelectedBlueprint());
    }
    Player::Wait(0.7f);
    Tap(place);
    EXPECT_FALSE(BlueprintHand::Instance()->SelectedBlueprint()) << "it is built";
}

}  // namespace
}  // namespace keepfront
