#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/boot/SceneEnum.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GameRoundService.h"
#include "tests/Stage.h"
#include "tools/FingerPlayer.h"
#include "ui/toolkit/lessons/PointOfInterestService.h"

namespace keepfront {
namespace {

using Player = FingerPlayer;

// Somebody who starts the game for the first time, and presses only what a lesson points at.
struct Newcomer : testing::Test {
    Stage stage;

    Newcomer() {
        FtueManager::AreLessonsGiven() = true;
        LoadScene(SceneEnum::Boot);
        Player::WaitFor("FtueWave1StepHQView");
    }

    static SceneObject* BubbleKey() {
        for (const char* bubble : {"Right", "Hand", "Left"}) {
            if (auto* key = Player::Find(std::string("FtueWave1StepHQView/") + bubble + "/Close")) return key;
        }
        return nullptr;
    }

    static void Act() {
        auto pointed = Services::PointOfInterestService().PointedAt();
        if (SceneObject* key = BubbleKey()) {
            Player::Press(*key);
        } else if (pointed.empty()) {
            Player::Wait(0.5f);
        } else if (auto place = pointed.front()->WorldPlace()) {
            Player::PressWorld(*place);
        } else {
            Player::Press(pointed.front()->GetObject());
        }
    }

    static void PlayUntil(const std::function<bool()>& isOver) {
        for (int i = 0; !isOver(); i++) {
            ASSERT_LT(i, 500) << "the lesson waits in vain";
            Act();
            Player::Wait(0.3f);
        }
    }
};

TEST_F(Newcomer, BuildsTheFirstTowerWhereItsGhostStands) {
    PlayUntil([] { return Player::Find("WaveEndView"); });
    EXPECT_TRUE(ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos({-1, 5})->entity);
}

}  // namespace
}  // namespace keepfront
