#include "game/Services.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/GameRoundService.h"
#include "tests/runs/BoardViewRun.h"
#include "ui/hud/BuildingRanking.h"

namespace keepfront {
namespace {

using Player = FingerPlayer;

TEST_F(BoardViewRun, StopsTurningWhenTheWaveBegins) {
    const float usual = OrbitRig().heading;
    Grow("NORTHS", 14, {0, 1}, 1);
    Continue({1280, 720});
    Camera::Main()->GetObject().Get<OrbitRig>()->heading = usual;
    ProgressSaveComponent::Run().ViewHeading = usual;
    MessageRelay::Dispatch(GameplayEvent::PreparationPhaseBegin);
    for (int i = 0; i < 100 && Heading() == usual; i++) Player::Wait(0.1f);
    Player::Wait(0.5f);
    Player::Type(static_cast<int>(Key::Return));
    ASSERT_TRUE(Services::GameRoundService().isWaveInProgress);
    const float begun = Heading();
    EXPECT_NE(begun, usual);
    Rest();
    EXPECT_EQ(Heading(), begun);
}

// So slowly that one's towers stay in sight, and only while one has nothing else to do.
TEST_F(BoardViewRun, TurnsAtEaseAndStandsAtOnceForThePlayersHand) {
    const float usual = OrbitRig().heading;
    Grow("NORTHS", 14, {0, 1}, 1);
    Continue({1280, 720});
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
        Camera::Main()->GetObject().Get<OrbitRig>()->heading = usual;
        ProgressSaveComponent::Run().ViewHeading = usual;
        MessageRelay::Dispatch(GameplayEvent::PreparationPhaseBegin);
        float fastest = 0;
        for (int i = 0; i < 60 && (!act || std::abs(Heading() - usual) < 5); i++) {
            const float before = Heading();
            Player::Wait(0.1f);
            fastest = std::max(fastest, std::abs(Heading() - before) / 0.1f);
        }
        const float turned = Heading();
        EXPECT_GT(std::abs(turned - usual), 4);
        EXPECT_LT(fastest, 45) << "degrees a second";
        if (!act) continue;
        act();
        Player::Wait(0.4f);
        EXPECT_NEAR(Heading(), turned, 4);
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
    for (int i = 0; i < 20; i++) {
        Input::TellMouse({640 + 10 * i, 360});
        Player::Wait(0.1f);
        ASSERT_LT(glm::distance(View(), before), 0.01f);
    }
    Rest();
    EXPECT_LT(Zoom(), before.w - 0.5f);
}

// A click meets what the player saw.
TEST_F(BoardViewRun, StandsWhileThePlayerPresses) {
    Grow("GREENS", 5, {0, 0}, 1);
    Continue({1280, 720});
    const float before = Zoom();
    Player::Press("SendWaveView/Send");
    Player::Wait(0.4f);
    Input::TellMouse({900, 250});
    Input::TellMouseButton(0, true);
    Player::Wait(0.05f);
    const float pressed = Zoom();
    Player::Wait(1);
    EXPECT_EQ(Zoom(), pressed);
    Input::TellMouseButton(0, false);
    Player::Wait(1.5f);
    EXPECT_LT(Zoom(), before - 0.5f);
}

}  // namespace
}  // namespace keepfront
