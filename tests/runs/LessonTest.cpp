#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/boot/SceneEnum.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GameRoundService.h"
#include "engine/ui/Plate.h"
#include "engine/ui/Selectable.h"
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

    // One on each screen marks the next step.
    static SceneObject* Lamp() {
        for (Plate* plate : World::FindAll<Plate>()) {
            auto* key = plate->Get<Selectable>();
            if (plate->Look() == "lamp" && key && key->IsInteractable() && Player::IsOnTop(key->GetObject()))
                return &key->GetObject();
        }
        return nullptr;
    }

    std::string log;  // what was pressed

    void Press(SceneObject& target) {
        log += target.name + ", ";
        Player::Press(target);
    }

    void Act() {
        auto pointed = Services::PointOfInterestService().PointedAt();
        if (SceneObject* key = BubbleKey()) {
            Press(*key);
        } else if (pointed.empty()) {
            if (SceneObject* lamp = Lamp()) Press(*lamp);
            Player::Wait(0.5f);
        } else if (auto place = pointed.front()->WorldPlace()) {
            log += "the board, ";
            Player::PressWorld(*place);
        } else {
            Press(pointed.front()->GetObject());
        }
    }

    void PlayUntil(const std::function<bool()>& isOver) {
        for (int i = 0; !isOver(); i++) {
            ASSERT_LT(i, 500) << "the lesson waits in vain after " << log << testing::PrintToString(stage.errors);
            Act();
            Player::Wait(0.3f);
        }
    }
};

TEST_F(Newcomer, PlaysAllRoundsByPressingWhatIsHighlighted) {
    auto round = [] { return Services::GameRoundService().roundIndex; };
    PlayUntil([] { return Player::Find("WaveEndView"); });
    EXPECT_TRUE(ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos({-1, 5})->entity);
    PlayUntil([&] { return round() == 1; });
}

}  // namespace
}  // namespace keepfront
