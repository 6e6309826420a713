/*
 * Plays the game's lessons from the first start, as a beginner who presses what is highlighted,
 * and checks that he gets through whatever else he does. Newcomer::Act makes one step, and
 * PlayUntil repeats it until a condition holds, calling a hook before each step, where tests put
 * their own checks or disturbances. The shared log and press counter tell how far a lesson has
 * come. Several tests restart the stage and load the boot scene again to see what was saved.
 * Rounds are counted from zero.
 */
#include "engine/core/Json.h"
#include "engine/core/Preferences.h"
#include "engine/core/Random.h"
#include "engine/input/Input.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/OrbitRig.h"
#include "engine/ui/Plate.h"
#include "engine/ui/Selectable.h"
#include "framework/save/SaveSystem.h"
#include "framework/util/FileUtils.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/boot/SceneEnum.h"
#include "game/data/signals/CameraControl.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/Breakthroughs.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/WaveScoreService.h"
#include "game/flow/placing/BlueprintHand.h"
#include "game/meta/ProgressDataService.h"
#include "game/meta/unlockables/UnlockablesSaveComponent.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rules/GameEffect.h"
#include "game/rules/GameEffectsService.h"
#include "game/saved/ProgressSaveComponent.h"
#include "tests/Stage.h"
#include "tests/runs/Inspector.h"
#include "tools/FingerPlayer.h"
#include "ui/screens/waveend/BundleCardUI.h"
#include "ui/toolkit/lessons/FtueHighlighter.h"
#include "ui/toolkit/lessons/PointOfInterestService.h"

#include <nlohmann/json.hpp>

namespace keepfront {
namespace {

using Player = FingerPlayer;

// Somebody who starts the game for the first time, and presses only what is highlighted: the key of a bubble,
// what an arrow or a frame shows, the lamp.
struct Newcomer : testing::Test {
    Stage stage;
    // The fixed seed gives the same row of random numbers in each run, so that a failure can be
    // repeated.
    Random chance{1};
    std::string log;  // what was pressed

    // The fixture is built anew for each test, so each begins at the first bubble. The stage is a
    // member and therefore stands before this body loads a scene.
    Newcomer() {
        LoadScene(SceneEnum::Boot);
        Player::WaitFor("FtueWave1StepHQView");
    }

    static int32_t Round() { return Services::GameRoundService().roundIndex; }
    static ProgressSaveData& Save() { return Services::ProgressDataService().ProgressSaveData(); }
    static PointOfInterestService& Points() { return Services::PointOfInterestService(); }

    // A bubble's key counts only while nothing lies over it; null when no bubble can be closed at
    // the moment.
    static SceneObject* BubbleKey() {
        for (const char* bubble : {"Right", "Hand", "Left", "Middle", "Above"}) {
            auto* key = Player::Find(std::string("FtueWave1StepHQView/") + bubble + "/Close");
            if (key && Player::IsOnTop(*key)) return key;
        }
        return nullptr;
    }
    // Looking like a lamp isn't enough: the plate also needs a key that is enabled and uncovered.
    static SceneObject* Lamp() {
        for (Plate* plate : World::FindAll<Plate>()) {
            auto* key = plate->Get<Selectable>();
            if (plate->Look() == "lamp" && key && key->IsInteractable() && Player::IsOnTop(key->GetObject()))
                return &key->GetObject();
        }
        return nullptr;
    }

    void Press(SceneObject& target) {
        presses++;
        log += target.name + ", ";
        Player::Press(target);
    }

    // Neither logged nor counted, unlike Press. Two values of 0.5 hit the middle, which is 640,
    // 360 on a window of 1280 by 720.
    void PressAnywhere() {
        Player::PressScreen(Vector2(chance.Value(), chance.Value()) * Vector2(Window::Current().Size()));
    }

    // Counts the calls of Press alone; presses on the board and typed keys don't raise it. Tests
    // use it to name a moment in the lessons.
    int presses = 0;
    // Makes one step. A bubble goes first, even when something is pointed at; then the first thing
    // pointed at, on the board or on the screen; with nothing pointed at, the lamp. When the
    // pointed key is covered, Escape closes what lies over it. Press happens once per call at
    // most, and tests that wait for an exact count rely on that.
    void Act() {
        auto pointed = Points().PointedAt();
        if (SceneObject* key = BubbleKey()) {
            Press(*key);
        } else if (pointed.empty()) {
            if (SceneObject* lamp = Lamp()) {
                Press(*lamp);
            } else if (BlueprintHand::Instance()->SelectedBlueprint()) {  // it doesn't fit there
                PressAnywhere();
            }
            // An idle step lasts 0.8 seconds together with the wait below, so a thousand of them
            // give the game some 800 seconds before PlayUntil gives up.
            Player::Wait(0.5f);
        } else if (auto place = pointed.front()->WorldPlace()) {
            log += "the board, ";
            Player::PressWorld(*place);
        } else if (Player::IsOnTop(pointed.front()->GetObject())) {
            Press(pointed.front()->GetObject());
        } else {  // he has opened something over it
            Player::Type(static_cast<int>(Key::Escape));
        }
        Player::Wait(0.3f);
    }

    static void ChooseInPause(const char* key) {
        Player::Press("Keys/Pause");
        Player::WaitFor("PauseMenuView");
        Player::Wait(0.5f);
        Player::Press(std::string("PauseMenuView/Menu/") + key);
    }
    // Escape can also open the pause menu when there is nothing else for it to close, so this
    // follows each step.
    static void LeavePause() {
        if (Player::Find("PauseMenuView")) Player::Type(static_cast<int>(Key::Escape));
    }

    // The condition is asked before anything is pressed, so a call whose condition already holds
    // does nothing. The limit of a thousand steps turns a lesson that hangs into a failure.
    // ASSERT_LT leaves this function alone: the calling test goes on with its next line.
    void PlayUntil(
        const std::function<bool()>& isOver, const std::function<void()>& meanwhile = [] {}) {
        for (int i = 0; !isOver(); i++) {
            ASSERT_LT(i, 1000) << "the lesson waits in vain after " << log
                               << testing::PrintToString(stage.errors);
            meanwhile();
            // A press can also quit the game. He then starts it again and goes on from what was
            // saved; the step still counts towards the limit.
            if (Application::IsQuitRequested()) {  // he has closed the game
                stage.Restart();
                LoadScene(SceneEnum::Boot);
                Player::Wait(10);
                continue;
            }
            Act();
            LeavePause();
        }
    }
};

TEST_F(Newcomer, PlaysAllRoundsByPressingWhatIsHighlighted) {
    // Searches the names of all presses so far. The log is never cleared, so a name that is
    // missing at one check and found at the next was pressed in between.
    auto wasPressed = [&](const char* key) { return log.find(key) != std::string::npos; };
    PlayUntil([] { return Player::Find("WaveEndView"); });
    EXPECT_TRUE(ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos({-1, 5})->entity);
    EXPECT_FALSE(wasPressed("Rotate"));
    // Before the supply comes a card can be out of reach and still not count as too dear: both
    // answers have to be false here.
    PlayUntil([] { return !Player::Find("WaveEndView") && BubbleKey(); });
    for (auto& [data, card] : Services::BlueprintsService().Blueprints()) {
        EXPECT_FALSE(card->IsAffordable()) << "the round's Supply is still to come";
        EXPECT_FALSE(BlueprintHand::Instance()->IsTooDear(*card)) << data->name;
    }
    PlayUntil([] { return Round() == 2; });
    EXPECT_TRUE(wasPressed("Rotate")) << "the second zone fits at once";
    EXPECT_FALSE(wasPressed("Reroll"));
    PlayUntil([] { return Player::Find("TitleView"); });
    EXPECT_TRUE(wasPressed("Reroll"));
    // Retry is a key of the game over screen, so its name in the log would mean a lost run.
    EXPECT_FALSE(wasPressed("Retry")) << "the headquarters fell";
    EXPECT_EQ(Save().FTUEProgress, FtueProgressType::Completed);
    float won = 0;
    Services::UnlockablesService().GetConditionCurrentSavedValue(
        "CB16", Database::Get<BuildingData>("CB16").gameplayUnlockConditions.front(), won);
    EXPECT_EQ(won, 0) << "lessons are no expedition";
    EXPECT_TRUE(Save().HeroType.empty()) << "the title offers to continue the lessons";
    EXPECT_TRUE(stage.errors.empty()) << testing::PrintToString(stage.errors);
}

// He presses the tiles that he is offered.
struct NewcomerWithCrate : Newcomer, testing::WithParamInterface<size_t> {};

TEST_P(NewcomerWithCrate, HoldsHisWaves) {
    int32_t told = -1;
    PlayUntil([] { return Player::Find("TitleView"); },
              [&] {
                  if (!Player::Find("WaveEndView")) return;
                  // The sum is checked once a round, though the wave's end lasts for many steps:
                  // told starts at -1, the first look in round 0 stores 0 and checks, and the next
                  // one finds 0 equal to 0.
                  if (std::exchange(told, Round()) != Round()) {
                      int through = 0;
                      for (const Breakthrough& one : Breakthroughs::OfWave()) through += one.count;
                      EXPECT_LE(through, 3)
                          << "he would think that he has done something wrong in round " << told;
                  }
                  const auto crates = World::FindAll<BundleCardUI>();
                  // The parameter is the number of the crate he takes. An open bubble goes first,
                  // and a crate that isn't there yet or is covered is left to a later step.
                  if (GetParam() < crates.size() && !BubbleKey() &&
                      Player::IsOnTop(crates[GetParam()]->GetObject()))
                      Press(crates[GetParam()]->GetObject());
              });
}
INSTANTIATE_TEST_SUITE_P(Number, NewcomerWithCrate, testing::Range<size_t>(0, 3));

// The one press too many that ends a bubble twice.
TEST_F(Newcomer, FindsNeitherTheWaveNorTheLandUnderTheKeyThatHeHasJustPressed) {
    std::vector<Area> pressed;
    // Runs before each step and so sees a bubble's key before Act presses it. The places of all
    // earlier keys are kept too, since a second press on the same spot must not hit the key that
    // sends the wave or the one that confirms the land.
    auto look = [&] {
        if (SceneObject* key = BubbleKey()) pressed.push_back(Inspector::Whole(*key->Get<RectTransform>()));
        for (const char* next : {"SendWaveView/Send", "Decide/Ftue_Btn_Confirm"}) {
            SceneObject* key = Player::Find(next);
            for (const Area& one : pressed)
                ASSERT_FALSE(key && Inspector::Whole(*key->Get<RectTransform>()).Meets(one)) << next;
        }
    };
    PlayUntil([] { return Player::Find("TitleView"); }, look);
}

struct NewcomerWithScreen : Newcomer, testing::WithParamInterface<glm::ivec2> {};

TEST_P(NewcomerWithScreen, SeesWhatHeIsToldAbout) {
    // The fixture has already waited for the first bubble, so the new window comes while a lesson
    // is in progress.
    Window::Open(WindowKind::Silent, GetParam());
    Player::Wait(0.1f);
    std::set<std::string> known;
    auto look = [&] {
        for (const std::string& fault : Inspector().FaultsOfTellers()) {
            // Each fault is reported once, though it may last for many steps, and the test goes on
            // to gather the others. The message begins with the last 60 characters of the log; min
            // keeps the start from falling below zero when the log is shorter.
            if (known.insert(fault).second)
                ADD_FAILURE() << log.substr(log.size() - std::min<size_t>(log.size(), 60)) << fault;
        }
    };
    PlayUntil([] { return Player::Find("TitleView"); }, look);
}
INSTANTIATE_TEST_SUITE_P(Of, NewcomerWithScreen,
                         testing::Values(glm::ivec2(1280, 720), glm::ivec2(2400, 1080),
                                         glm::ivec2(1024, 768)));

// A slow machine is still laying the land when the lesson would speak of the headquarters.
TEST_F(Newcomer, SeesTheHeadquartersWhenTheLandHasTakenLong) {
    PlayUntil([] {
        auto pointed = Points().PointedAt();
        return Round() == 1 && !pointed.empty() && pointed.front()->id == "Ftue_Btn_Confirm";
    });
    Player::Press("Decide/Ftue_Btn_Confirm");
    // Sixty frames of a quarter of a second make 15 seconds of game in coarse steps.
    for (int i = 0; i < 60; i++) Program::Frame(0.25f);
    ASSERT_TRUE(Player::Find("FtueWave1StepHQView"));
    // The lesson has to point at a place on the board by now, not at a key. That place is turned
    // into pixels, so that its distance from the middle of the window can be measured.
    Vector2 place(Camera::Main()->WorldToScreen(Points().PointedAt().front()->WorldPlace().value()));
    EXPECT_LT(glm::distance(place, Vector2(Window::Current().Size()) / 2.0f), 40)
        << "the bubble may cover it";
}

// Whoever looks for something else to press gets on all the same.
TEST_F(Newcomer, CannotLockALessonByPressingAnythingElse) {
    using enum Key;
    constexpr Key keys[] = {Escape, Space,  R,      Z,         Tab,    F,  Q,    E,    U,
                            X,      Digit1, Digit2, LeftShift, Return, Up, Down, Left, Right};
    int inputs = 0;
    // Twenty inputs before each step, about two in five of them keys and the rest presses on the
    // screen. The pause menu is closed after each one, so that it doesn't catch those that follow.
    auto roam = [&] {
        for (int i = 0; i < 20; i++, inputs++) {
            if (chance.Value() < 0.4f) {
                Player::Type(static_cast<int>(keys[chance.Integer(static_cast<int32_t>(std::size(keys)))]));
            } else {
                PressAnywhere();
            }
            LeavePause();
            Player::Wait(0.1f);
        }
    };
    PlayUntil([] { return Save().FTUEProgress == FtueProgressType::Completed; }, roam);
    // Passes from 36 steps on, which make 720 inputs; lessons that ended sooner would hardly have
    // been tried.
    EXPECT_GT(inputs, 700);
}

// The view is held. Return and Space do what the lamp says all the same.
TEST_F(Newcomer, GetsOnByKeyWhenHeHasTriedTheArrows) {
    auto type = [](Key key) { Player::Type(static_cast<int>(key)); };
    // Sent before each step of the lesson: whatever the arrow has done, the Return after it must
    // not open the pause menu.
    auto tryKeys = [&] {
        type(Key::Left);
        type(Key::Return);
        EXPECT_FALSE(Player::Find("PauseMenuView"));
    };
    PlayUntil([] { return Player::CanPress("SendWaveView/Send") && !BubbleKey(); }, tryKeys);
    // The same once the wave can be sent: an arrow comes first, and Space must still begin the
    // wave.
    type(Key::Left);
    Player::Wait(2);
    type(Key::Space);
    EXPECT_TRUE(Services::GameRoundService().isWaveInProgress);
}

TEST_F(Newcomer, IsShownNoCardThatAPanelHides) {
    auto isCardShown = [] {
        const auto pointed = Points().PointedAt();
        return !pointed.empty() && pointed.front()->GetObject().name.starts_with("BP");
    };
    PlayUntil([&] { return Round() == 2 && isCardShown(); });
    // With the building's panel open nothing may be pointed at, and closing it has to bring the
    // card's highlight back without any other press.
    Player::PressWorld(EntityManager::Instance()->GetHQEntity()->GetTransform().Position());
    Player::WaitFor("BuildingView");
    Player::Wait(0.5f);
    EXPECT_TRUE(Points().PointedAt().empty());
    Player::Type(static_cast<int>(Key::Escape));
    Player::Wait(0.5f);
    EXPECT_TRUE(isCardShown());
}

TEST_F(Newcomer, SeesTheCratesAgainWhenTheLessonTakesTheEyeKeyAway) {
    PlayUntil([] { return Player::Find("WaveEndView/Content/Continue"); });
    Player::Press("WaveEndView/Content/Continue");
    Player::WaitFor("WaveEndView/Peek");
    // He puts the crates out of sight himself. PlayUntil then has to reach the next round by
    // highlighted things alone, or its limit fails the test.
    Player::Press("WaveEndView/Peek");
    PlayUntil([] { return Round() == 1; });
}

TEST_F(Newcomer, MayTakeACrateWhileHeIsToldToTakeOne) {
    PlayUntil([] {
        // The bubble and an uncovered crate can be there together; the test waits for that moment
        // and then presses the crate instead of the bubble.
        SceneObject* crate = Player::Find("Card_1/Box");
        return Player::Find("FtueWave1StepHQView") && crate && Player::IsOnTop(*crate);
    });
    Player::Press("Card_1/Box");
    Player::Wait(1);
    EXPECT_FALSE(Player::Find("FtueWave1StepHQView/Right/Close"));
    PlayUntil([] { return Round() == 1; });
    EXPECT_TRUE(stage.errors.empty()) << testing::PrintToString(stage.errors);
}

TEST_F(Newcomer, NeedNotWaitForTheWordAboutTheCratesToTakeOne) {
    PlayUntil([] { return Player::Find("WaveEndView/Content/Continue"); });
    Player::Press("WaveEndView/Content/Continue");
    // From here on single frames are played, to find the first moment at which the crate can be
    // pressed, while the bubble hasn't come yet.
    Player::WaitFor("Card_1/Box");
    while (!Player::CanPress("Card_1/Box")) stage.Frames(1);
    EXPECT_FALSE(Player::Find("FtueWave1StepHQView"));
    Player::Press("Card_1/Box");
    // Looks at each frame until the lesson gives way to another context, so that a bubble that
    // shows for just one frame is caught as well.
    for (auto* lesson = FtueManager::CurrentFtueContext(); FtueManager::CurrentFtueContext() == lesson;) {
        ASSERT_FALSE(Player::Find("FtueWave1StepHQView")) << "it comes too late";
        stage.Frames(1);
    }
    Player::Wait(2);
    // The crate must also have been taken for good: after the restart he is in round 1, not back
    // at the end of the first wave.
    stage.Restart();
    LoadScene(SceneEnum::Boot);
    Player::WaitFor("PersistentGameHUDView");
    Player::Wait(1);
    EXPECT_EQ(Round(), 1);
}

// In each round, at another moment of it.
TEST_F(Newcomer, GoesOnWithHisLessonsAfterTheProgramWasClosed) {
    for (int32_t round = 0; round < 5; round++) {
        PlayUntil([&] { return Save().RoundIndex == round; });
        // The later the round, the more presses he makes in it before he closes the game: none in
        // round 0, four in round 4.
        int until = presses + round;
        PlayUntil([&] { return presses >= until; });
        Player::Wait(2);
        stage.Restart();
        LoadScene(SceneEnum::Boot);
        Player::WaitFor("PersistentGameHUDView");
        Player::Wait(1);
        EXPECT_EQ(Round(), round);
    }
    // At their last word he has had them.
    PlayUntil([] { return Round() == 5 && Player::Find("FtueWave1StepHQView"); });
    // The last bubble is still open when the program closes, and yet the lessons have to count as
    // completed on the next start.
    stage.Restart();
    LoadScene(SceneEnum::Boot);
    Player::WaitFor("TitleView");
    EXPECT_EQ(Save().FTUEProgress, FtueProgressType::Completed);
    EXPECT_TRUE(stage.errors.empty()) << testing::PrintToString(stage.errors);
}

// Also when he closes the game in that moment.
TEST_F(Newcomer, BeginsAgainWhenTheHeadquartersFalls) {
    PlayUntil([] { return Round() == 2 && Player::Find("SendWaveView"); });
    // No time passes between the fall and the restart, so the game over screen has to come back
    // without any wait for a save. Retry then leads to round 0, not to the round that was lost.
    EntityManager::Instance()->GetHQEntity()->Dead(nullptr, false);
    stage.Restart();
    LoadScene(SceneEnum::Boot);
    Player::WaitFor("GameOverView");
    Player::Wait(5);
    EXPECT_TRUE(Player::CanPress("GameOverView/Content/Keys/MainMenu"));
    Player::Press("GameOverView/Content/Keys/Retry");
    Player::WaitFor("FtueWave1StepHQView");
    EXPECT_EQ(Round(), 0);
    PlayUntil([] { return Round() == 1; });
    EXPECT_TRUE(stage.errors.empty()) << testing::PrintToString(stage.errors);
}

// From a version that had no lessons.
TEST_F(Newcomer, KeepsARunOfHisOwn) {
    ChooseInPause("SkipLessons");
    Player::BeginRun();
    Player::Wait(2);
    // Imitates the older save: the progress of the lessons is deleted from the preferences and set
    // back in the run, which is then marked as changed. Such a player has to find Continue on the
    // title instead of a lesson.
    Preferences::Delete("FTUEProgress");
    ProgressSaveComponent::Run().FTUEProgress = FtueProgressType::NotStarted;
    SaveSystem::GetComponent<ProgressSaveComponent>()->SetDirtyAsItIs();
    stage.Restart();
    LoadScene(SceneEnum::Boot);
    Player::WaitFor("TitleView");
    EXPECT_TRUE(Player::CanPress("TitleView/Menu/Continue"));
}

TEST_F(Newcomer, WhoKnowsSuchGamesSkipsThemForGood) {
    const int32_t victories = Services::UnlockablesService().VictoryCount();
    ChooseInPause("SkipLessons");
    // Skips a second time in the same moment; the count of victories below may still rise by one
    // only.
    Services::GamePlayContextService().SkipLessons();  // another finger
    Player::BeginRun();
    EXPECT_EQ(Services::UnlockablesService().VictoryCount(), victories + 1) << "they count as a won run";
    EXPECT_FALSE(FtueManager::IsActive());
    stage.Restart();
    LoadScene(SceneEnum::Boot);
    Player::WaitFor("Menu/Continue");
    EXPECT_TRUE(stage.errors.empty()) << testing::PrintToString(stage.errors);
}

// Without what the player has met in any run.
static std::string RunOnDisk() {
    // Joins four save files into one text, so that two states of a run can be compared as strings.
    // The keys cut out are those that may differ although the run itself is untouched.
    Player::Wait(2);
    std::string files;
    for (const char* name : {"Progress.gd", "Companion.gd", "WaveScoreData.gd", "AchievementsProgress.gd"}) {
        Json file = ParseJson(FileUtils::LoadStringFromFile(SaveSystem::SavePath(), name, true));
        for (const char* key : {"LastUpdated", "SeenFoes", "SeenBuildings", "SeenWeapons", "SeenSkills"})
            file.erase(key);
        files += JsonText(file, true) + "\n";
    }
    return files;
}

static void GoToTheTitle() {
    Newcomer::ChooseInPause("MainMenu");
    Player::WaitFor("TitleView");
    Player::Wait(1);
}
// Needs the title on the screen, so a running game has to be left with GoToTheTitle first. It
// returns at the first bubble.
static void RepeatTheLessons() {
    Player::Press("Rest/Settings");
    Player::WaitFor("SettingsView");
    Player::Wait(0.5f);
    Player::Press("Tabs/About");
    Player::Press("Keys/Tutorial");
    Player::WaitFor("FtueWave1StepHQView");
}

TEST_F(Newcomer, FindsHisRunAsItWasWhenHeHasRepeatedTheLessons) {
    ChooseInPause("SkipLessons");
    Player::BeginRun();
    Player::PlaceZone();
    Player::WaitFor("SendWaveView");
    Player::Wait(2);
    // Turns the view, so that the run has a heading of its own which the lessons could spoil; it
    // is compared again at the end.
    Player::Press("Keys/Turn");
    Player::Wait(1);
    auto heading = [] { return Camera::Main()->GetObject().Get<OrbitRig>()->heading; };
    const float side = heading();
    GameplayUnlockMessages::WaveEnded("F1H01", 7);  // nobody has told him yet what it opens
    Services::ProgressDataService().Save();
    GoToTheTitle();
    // Taken at the title, after the run has been left, so that any later difference comes from the
    // lessons.
    const std::string run = RunOnDisk();
    auto victories = [] {
        return SaveSystem::GetComponent<UnlockablesSaveComponent>()->SaveData().victoryCount;
    };
    // The skip above has already added its victory; playing the lessons through must not add
    // another.
    const int32_t won = victories();

    RepeatTheLessons();
    // First he breaks the lessons off in round 1, then he plays them to the end: neither way may
    // touch the stored run.
    PlayUntil([] { return Round() == 1 && Player::Find("ZoneExpansionView"); });
    EXPECT_EQ(RunOnDisk(), run);
    GoToTheTitle();
    RepeatTheLessons();
    PlayUntil([] { return Player::Find("TitleView"); });
    EXPECT_EQ(RunOnDisk(), run);
    EXPECT_EQ(victories(), won) << "it opens nothing that has to be won";

    Player::Wait(1);
    Player::Press("Menu/Continue");
    Player::WaitFor("SendWaveView");
    EXPECT_EQ(Services::GameRoundService().currentHeroType, "F1H01");
    EXPECT_TRUE(Save().IsSaveAllowed);
    EXPECT_EQ(heading(), side) << "what the lessons have turned wasn't his wish";
    // What was reported before the lessons is still waiting: playing them must not have opened it
    // on the way.
    EXPECT_FALSE(Services::UnlockablesService().IsBuildingUnlocked("CB11")) << "he hears of it in his run";
    EXPECT_TRUE(stage.errors.empty()) << testing::PrintToString(stage.errors);
}

TEST_F(Newcomer, ReadsTheScoreOfHisOwnWaveWhenHeHasRepeatedTheLessons) {
    auto score = [] { return Services::WaveScoreService().CurrentWaveScore; };
    ChooseInPause("SkipLessons");
    Player::BeginRun();
    Player::PlaceZone();
    Player::FightToTheCrates();
    // Read at the crates of his own run, before the lessons bring scores of their own.
    const float own = score();
    Player::Type(static_cast<int>(Key::Escape));
    Player::Wait(0.5f);
    Player::Press("PauseMenuView/Menu/MainMenu");
    Player::WaitFor("TitleView");
    Player::Wait(1);
    RepeatTheLessons();
    PlayUntil([] { return Player::Find("TitleView"); });
    // Without this the last comparison would prove little, as the score might have stayed the same
    // all along.
    EXPECT_NE(score(), own);
    Player::Wait(1);
    Player::Press("Menu/Continue");
    Player::WaitFor("WaveEndView");
    Player::Wait(1);
    EXPECT_EQ(score(), own);
}

// Wherever a lesson stands when it stops, it takes along what it has changed.
struct StoppedLesson : Newcomer, testing::WithParamInterface<int> {};

TEST_P(StoppedLesson, LeavesNothingBehind) {
    // The parameter is a number of presses, so the cases stop the lessons after 0, 1, 2 and so on
    // up to 56. Asking for equality works because the count is looked at after each step, and a
    // step adds one at most.
    PlayUntil([&] { return presses == GetParam(); });
    FtueManager::SkipTutorials();
    Player::Wait(0.2f);
    EXPECT_FALSE(FtueManager::CurrentFtueContext());
    EXPECT_FALSE(Player::Find("FtueWave1StepHQView"));
    EXPECT_FALSE(FtueHighlighter::Instance()->markedBGContainer->IsActive());
    EXPECT_TRUE(Points().PointedAt().empty());
    EXPECT_TRUE(CameraControl::Instance().canUpdate);
    for (auto& effect : Services::GameEffectsService().AllEffects()) {
        const std::string& id = effect->GetUniqueId();
        // Effects of these three kinds belong to the run and may outlast the lesson; any other
        // whose id begins with Ftue has been left behind.
        bool isOfTheRun =
            id.starts_with("FtueReroll") || id.starts_with("FtueDrill") || id.starts_with("FtueReduce");
        EXPECT_TRUE(!id.starts_with("Ftue") || isOfTheRun) << id << " after " << log;
    }
    for (auto* point : World::FindAll<PointOfInterest>()) {
        // A point without a CanvasGroup has no lock to forget, and passes.
        auto* lock = point->Get<CanvasGroup>();
        EXPECT_TRUE(!lock || lock->IsInteractable()) << point->id << " is locked after " << log;
    }
    // Things that a lesson may have hidden have to be switched on again, wherever it was stopped.
    for (const char* id : {"Ftue_Hud_Resources", "Ftue_Reconnaissance", "Ftue_Wave1_Blueprint_Tutorial"}) {
        for (auto* point : Points().Find(id)) EXPECT_TRUE(point->GetObject().IsSelfActive()) << id;
    }
}
INSTANTIATE_TEST_SUITE_P(AfterActions, StoppedLesson, testing::Range(0, 57));

}  // namespace
}  // namespace keepfront
