/*
 * Plays with presses and keys as a player would and checks where the camera comes to rest and what
 * Return and Space do. The fixture begins a run with the lessons behind it. The helpers wait after
 * each input so that the view can settle before the next look at it, the buildings or the wave.
 */
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "game/Services.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/GameRoundService.h"
#include "tests/Stage.h"
#include "tools/FingerPlayer.h"
#include "tools/GameStart.h"
#include "tools/RunPlayer.h"

namespace keepfront {
namespace {

using Player = FingerPlayer;

// Somebody who plays by hand and watches how the view moves.
struct ViewRun : testing::Test {
    Stage stage;

    ViewRun() {
        StartAfterLessons();
        RunPlayer::SetGameId("GREENS");
        Player::BeginRun();
    }

    // Position and field of view in one vector, so that a single distance notices movement and
    // zoom alike.
    static Vector4 View() { return {Camera::Main()->GetTransform().Position(), Camera::Main()->fieldOfView}; }
    static void ExpectStill(const std::string& when) {
        // First 0.6 s to come to rest, then 30 * 0.02 = 0.6 s of watching. A failed ASSERT leaves
        // only this helper; the test goes on.
        Player::Wait(0.6f);
        Vector4 before = View();
        for (int frame = 0; frame < 30; frame++) {
            Player::Wait(0.02f);
            ASSERT_LT(glm::distance(View(), before), 1e-3f) << when;
        }
    }
    static void Type(Key key) {
        Player::Type(static_cast<int>(key));
        Player::Wait(0.6f);
    }
    static void TakeACard() {
        Player::Press(Player::Find("GameHUD/Hand")->transform.Children()[0]->object);
        Player::Wait(0.6f);
    }
    static size_t Buildings() { return EntityManager::Instance()->GetListOfAllBuildings().size(); }
};

TEST_F(ViewRun, StaysWhereThePlayerHasPutItAndComesBackFromAllThatIsShown) {
    ExpectStill("a zone is shown");
    Player::PlaceZone();
    Player::WaitFor("SendWaveView/Send");
    Player::Wait(2);  // it comes nearer
    ExpectStill("the zone lies");
    // Four quarters show the board from each side and end where they began.
    for (int turn = 0; turn < 4; turn++) {
        Player::Press("Keys/Turn");
        Player::Wait(0.5f);
        // Taken after the turn and before the panel opens: closing the panel must lead back to
        // exactly this view.
        Vector4 before = View();
        const Vector3 place = EntityManager::Instance()->GetHQEntity()->GetTransform().Position() + Up * 0.3f;
        Player::PressWorld(place);
        Player::WaitFor("BuildingView", 2);
        ExpectStill("a panel is open");
        const float seen = Camera::Main()->WorldToScreen(place).x;
        // The headquarters must stay in the left half: at 800 of 1920 pixels the share is 0.42.
        EXPECT_LT(seen / static_cast<float>(Camera::Main()->PixelSize().x), 0.5f) << "beside its panel";
        Type(Key::Escape);
        ExpectStill("the panel is closed");
        EXPECT_LT(glm::distance(View(), before), 0.01f) << "after quarter " << turn;
    }
    Vector4 before = View();
    TakeACard();
    ExpectStill("a tower is in hand");
    Type(Key::Return);
    ExpectStill("it is built");
    EXPECT_LT(glm::distance(View(), before), 0.01f);
}

TEST_F(ViewRun, ReturnPressesWhateverTheLampShinesOn_ButOnlySpaceSendsTheWave) {
    // Turns the zone until it can be confirmed, at most once round, and not at all if it fits
    // already.
    for (int turn = 0; turn < 4 && !Player::CanPress("Decide/Ftue_Btn_Confirm"); turn++) Type(Key::T);
    Type(Key::Return);
    Player::WaitFor("SendWaveView/Send");
    Player::Wait(1);
    size_t before = Buildings();
    TakeACard();
    Type(Key::Return);
    EXPECT_EQ(Buildings(), before + 1);
    for (int i = 0; i < 3; i++) Type(Key::Return);  // he believes that he still has it in hand
    EXPECT_FALSE(Services::GameRoundService().isWaveInProgress);
    TakeACard();
    // With a card in hand Space must not send the wave. Return then builds the tower, which leaves
    // the hand empty for the Space that counts.
    Type(Key::Space);
    Type(Key::Return);
    EXPECT_EQ(Buildings(), before + 2);
    EXPECT_FALSE(Services::GameRoundService().isWaveInProgress);
    Type(Key::Space);
    EXPECT_TRUE(Services::GameRoundService().isWaveInProgress) << "at once";
    Player::WaitFor("WaveEndView/Content/Continue", 240);
    Player::Wait(0.7f);
    Type(Key::Return);
    Player::WaitFor("Crates/Row", 2);
}

}  // namespace
}  // namespace keepfront
