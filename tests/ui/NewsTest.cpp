/*
 * Plays the game through its screens to check when news of unlocks and achievements appears, in
 * which order, and which presses it accepts. Tests report a wave or a forfeit to the game, let
 * time pass, then look up objects by path and press them. Unlocks come as cards in one popup, and
 * achievements in a box of their own that gives way to it. What has been shown is remembered in
 * the services, even across a restart, so the order of steps within a test matters.
 */
#include "engine/input/Input.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "framework/audio/AudioManager.h"
#include "game/Services.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/HeroData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/GamePlayContextService.h"
#include "game/meta/ProgressDataService.h"
#include "game/meta/SettingsDataService.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "game/rewards/BlueprintsService.h"
#include "tests/Stage.h"
#include "tools/FingerPlayer.h"
#include "tools/GameStart.h"
#include "ui/screens/selection/HeroPortrait.h"
#include "ui/toolkit/views/ViewId.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {
namespace {

using Player = FingerPlayer;

// A label that isn't there reads as empty, so a comparison with a text fails instead of crashing.
// It also means that an empty result doesn't tell the two apart.
static std::string Text(const std::string& path) {
    SceneObject* label = Player::Find(path);
    return label ? label->Get<Label>()->Text() : "";
}

struct News : testing::Test {
    Stage stage;

    // Also called by hand after stage.Restart(), to bring the new start to the title as well.
    void SetUp() override {
        StartAfterLessons();
        Player::WaitFor("TitleView");
        Player::Wait(1);
    }
    static void ShowUnlocks() { Services::UnlockablesService().DisplayUnlockedFeatures(true); }
};

TEST_F(News, TellWhatHasUnlockedAndWhyAndThenOfAchievements) {
    // The 7 given here is read out to the player as wave 8. It brings both a building and a hero.
    GameplayUnlockMessages::WaveEnded("F1H01", 7);
    ShowUnlocks();
    MessageRelay::Dispatch(GameplayMobileEvent::OnForfeit);
    Player::Wait(0.5f);
    EXPECT_EQ(Text("Stage/Building/Name"), "Foghorn");
    EXPECT_EQ(Text("Stage/Reason/Label"), "Reach wave 8.");
    // The achievement is already earned, but has to wait until the popup has closed.
    EXPECT_FALSE(Player::Find("AchievementUnlockPopup/Box"));

    for (int press = 0; press < 2; press++) {  // pressed twice, Escape reads one of them
        Player::Type(static_cast<int>(Key::Escape));
        Player::Wait(0.2f);
    }
    EXPECT_FALSE(Player::Find("Stage/Building"));
    EXPECT_EQ(Text("Stage/Hero/Name"), "Goran Anvil");
    // Seeing the card doesn't use up the mark of a new hero, which the selection screen shows
    // later.
    EXPECT_TRUE(Services::SettingsDataService().SettingsSaveData().HeroSavedDataList.At("F2H01").IsNew);
    Player::Press("Stage/Close");
    Player::Wait(0.5f);
    EXPECT_FALSE(Player::Find("FeatureUnlockPopupView"));
    EXPECT_EQ(Text("AchievementUnlockPopup/Box/Face/Achievement/Texts/Title"), "An Early Night");
    EXPECT_TRUE(Player::CanPress("Menu/NewGame")) << "the game goes on beside it";
    Player::Press("AchievementUnlockPopup/Box");
    Player::Wait(0.5f);
    EXPECT_FALSE(Player::Find("AchievementUnlockPopup/Box"));

    ShowUnlocks();
    Player::Wait(0.5f);
    EXPECT_FALSE(Player::Find("FeatureUnlockPopupView")) << "once is enough";
    EXPECT_TRUE(stage.errors.empty()) << stage.errors.front();
}

// The mouse rests where their key comes.
TEST_F(News, HearNoClickBeforeThePlayerHasSeenThem) {
    // Clicks go to Input directly, not through Player::Press, so that they can fall on a chosen
    // frame after opening.
    auto isOpen = [] { return ViewManager::Instance().IsViewActive(ViewId::FeatureUnlockPopupView); };
    auto click = [this] {
        for (const bool isDown : {true, false}) Input::TellMouseButton(0, isDown);
        stage.Frames(3);
    };
    // The place of the key isn't known until a popup has been open. The round with 0 frames
    // therefore makes no early click, closes by Player::Press and leaves the place for the rounds
    // after it.
    Vector2 key(0);
    for (int frames = 0; frames < 8; frames++) {
        // The mouse leaves and comes back, so it already rests on the place of the key when the
        // popup opens there.
        Input::TellMouse({1, 1});
        Player::Wait(0.7f);
        Input::TellMouse(key);
        Player::Wait(0.7f);
        ViewManager::Instance().AddView(ViewId::FeatureUnlockPopupView,
                                        FeatureUnlockViewDataIn{{{UnlockType::Doctrine, "D2_21"}}});
        // Rounds 1 to 7 click that many frames after opening, and the popup must outlast it. Half
        // a second later the same click has to close it.
        stage.Frames(frames);
        if (frames > 0) click();
        ASSERT_TRUE(isOpen()) << "after " << frames << " frames";
        Player::Wait(0.5f);
        key = Player::MiddleOf(*Player::Find("Stage/Close"));
        frames > 0 ? click() : Player::Press("Stage/Close");
        Player::Wait(0.5f);
        EXPECT_FALSE(isOpen());
    }
}

TEST_F(News, OfAchievementsLetTheEndOfARunSoundAndGoAfterAWhile) {
    PlaySound(AudioID::UI_Victory);
    MessageRelay::Dispatch(GameplayMobileEvent::OnForfeit);
    // Counted from the forfeit: no box at 4 s, while the victory sound has its time, a box at 10
    // s, and nothing left at 12 s.
    Player::Wait(4);
    EXPECT_FALSE(Player::Find("AchievementUnlockPopup/Box"));
    Player::Wait(2);
    Player::Wait(4);
    EXPECT_TRUE(Player::Find("AchievementUnlockPopup/Box"));
    Player::Wait(2);
    EXPECT_FALSE(Player::Find("AchievementUnlockPopup"));
}

TEST_F(News, OfHeroesComeBeforeTheChoice) {
    Player::BeginRun();
    GameplayUnlockMessages::WaveEnded("F1H01", 7);
    Services::ProgressDataService().Save();
    Routines::Start(Services::GamePlayContextService().ReturnToMainMenu(true));
    Player::WaitFor("TitleView");
    Player::Wait(1);
    // The run was saved before leaving, so the title keeps silent and the cards come after NewGame
    // instead.
    EXPECT_FALSE(Player::Find("FeatureUnlockPopupView")) << "the run that waits tells him itself";
    Player::Press("Menu/NewGame");
    for (auto* name : {"Stage/Building/Name", "Stage/Hero/Name"}) {
        Player::WaitFor(name);
        Player::Wait(0.7f);
        EXPECT_FALSE(Player::Find("CharacterSelectionView"));
        // The place is taken before the first press, since both must land on the same spot. If the
        // second one counted too, it would close the hero card before the loop came to wait for
        // it.
        const Vector2 key = Player::MiddleOf(*Player::Find("Stage/Close"));
        for (int press = 0; press < 2; press++) Player::PressScreen(key);  // a double click reads one of them
    }
    Player::WaitFor("CharacterSelectionView");
    Player::Wait(1);
    // A missing portrait gives false as well, so the check covers both that the hero is offered
    // and that he is marked as new.
    auto isNew = [] {
        for (auto* one : Player::Find("CharacterSelectionView")->GetAllInChildren<HeroPortrait>(true)) {
            if (one->HeroData().name == "F2H01") return one->newHero->IsSelfActive();
        }
        return false;
    };
    EXPECT_TRUE(isNew());

    // The hero stays unlocked while the building is locked again. That lasts only for this
    // session: after the restart below, the building counts as unlocked.
    Services::UnlockablesService().TakeBackProgress();  // he goes on with his run after all
    EXPECT_TRUE(Services::UnlockablesService().IsHeroUnlocked("F2H01"));
    EXPECT_FALSE(Services::UnlockablesService().IsBuildingUnlocked("CB11")) << "its crates stay the same";

    stage.Restart();
    SetUp();
    ShowUnlocks();
    Player::Wait(0.5f);
    EXPECT_FALSE(Player::Find("FeatureUnlockPopupView")) << "he has read it";
    EXPECT_TRUE(Services::UnlockablesService().IsBuildingUnlocked("CB11"));
}

// Also to whom closed the game before he had read them.
TEST_F(News, ComeAtTheTitleWhereNoRunWaits) {
    GameplayUnlockMessages::WaveEnded("F1H01", 7);
    Services::UnlockablesService().UnlockDifficultyLevel(4);
    Services::UnlockablesService().UnlockEndlessMode();
    Services::UnlockablesService().KeepProgress();
    // The first start shows the popup and leaves it unread, so it must come again at the second.
    // There the cards are closed one by one, and the third start has nothing to tell.
    for (int start : {0, 1, 2}) {
        stage.Restart();
        SetUp();
        EXPECT_EQ(bool(Player::Find("FeatureUnlockPopupView")), start < 2);
        if (start != 1) continue;
        // The order of the cards isn't that of the unlocks: the wave, which brings the building
        // and the hero, was reported first.
        for (const char* card : {"Difficulty", "Endless", "Building", "Hero"}) {
            EXPECT_TRUE(Player::Find(std::string("Stage/") + card)) << card;
            Player::Press("Stage/Close");
            Player::Wait(0.5f);
        }
    }
}

// The way to the title lies where their key was.
TEST_F(News, AtTheEndOfARunLeaveItsSummaryToWhoPressesOn) {
    for (const bool isByKey : {false, true}) {
        Player::BeginRun();
        Player::PlaceZone();
        Player::WaitFor("SendWaveView");
        Player::Wait(2);
        // Both rounds share one stage, and what wave 7 brings has been shown in the first. The
        // second needs a later wave for the popup to open again.
        GameplayUnlockMessages::WaveEnded("F1H01", isByKey ? 12 : 7);
        Player::Press("SendWaveView/Send");
        Player::Wait(1);
        EntityManager::Instance()->GetHQEntity()->Dead(nullptr, false);
        Player::WaitFor("Stage/Close");
        const Vector2 place = Player::MiddleOf(*Player::Find("Stage/Close"));
        // Grows only when the popup is gone after a press. The loop thus closes however many cards
        // there are and goes on pressing, to see that the surplus doesn't skip the summary.
        for (int surplus = 0; surplus < 3; surplus += !Player::Find("FeatureUnlockPopupView")) {
            Player::Wait(0.7f);
            isByKey ? Player::Type(static_cast<int>(Key::Return)) : Player::PressScreen(place);
        }
        Player::Wait(0.2f);
        ASSERT_TRUE(Player::Find("GameOverView"));
        Player::Wait(3);
        Player::Press("GameOverView/Content/Threats");
        Player::WaitFor("ThreatReportView");
        // Kept because the presses go by screen position: one at once and one a second later, with
        // Escape between them.
        const Vector2 key = Player::MiddleOf(*Player::Find("Keys/MainMenu"));
        Player::PressScreen(key);
        Player::Type(static_cast<int>(Key::Escape));
        Player::Wait(1);
        Player::PressScreen(key);
        Player::WaitFor("TitleView", 5);  // he has seen the keys before
    }
}

// Each screen needs its corners for something else.
TEST_F(News, OfAchievementsWaitForACornerThatNobodyNeeds) {
    Player::Press("Menu/NewGame");
    Player::WaitFor("CharacterSelectionView");
    MessageRelay::Dispatch(GameplayMobileEvent::OnForfeit);
    // Longer than the 4 s for which the box stays away after a victory sound, so it's the screen
    // that holds it back. The popup itself exists and waits.
    Player::Wait(8);
    EXPECT_TRUE(Player::Find("AchievementUnlockPopup"));
    EXPECT_FALSE(Player::Find("AchievementUnlockPopup/Box"));
    Player::Press("Navigation/Start/Key");
    Player::WaitFor("ZoneExpansionView");
    Player::Wait(2);
    EXPECT_FALSE(Player::Find("AchievementUnlockPopup/Box"));
    Player::PlaceZone();
    Player::WaitFor("SendWaveView");
    Player::Wait(1);
    auto* box = Player::Find("AchievementUnlockPopup/Box");
    ASSERT_TRUE(box);
    // Corner 0 gives the left edge and corner 2 the right one, so the box must begin more than 50
    // units inside the popup's own left edge.
    EXPECT_GT(box->Get<RectTransform>()->WorldCorners()[0].x,
              Player::Find("AchievementUnlockPopup")->Get<RectTransform>()->WorldCorners()[0].x + 50)
        << "it keeps away from the screen's edge";
    auto& cards = Player::Find("GameHUD/Hand")->transform;
    for (const BlueprintData* one : Database::All<BlueprintData>()) {
        // The hand is counted anew before each blueprint, so adding stops once it holds seven
        // cards.
        if (cards.Children().size() < 7) Services::BlueprintsService().AddBlueprint(*one);
    }
    Player::Wait(0.7f);
    for (Transform* card : cards.Children())
        EXPECT_LT(box->Get<RectTransform>()->WorldCorners()[2].x,
                  card->object.Get<RectTransform>()->WorldCorners()[0].x)
            << "and from a full hand";
}

TEST_F(News, OfAchievementsComeOnlyToWhoWantsThem) {
    Services::SettingsDataService().SettingsSaveData().ShowWaveEndAchievement = false;
    MessageRelay::Dispatch(GameplayMobileEvent::OnForfeit);
    // The first test grants the box the same half second to appear, so by now it would be there.
    Player::Wait(0.5f);
    EXPECT_FALSE(Player::Find("AchievementUnlockPopup/Box"));
}

TEST_F(News, OfEachKindHaveACard) {
    using enum UnlockType;
    const std::pair<FeatureUnlockViewData, const char*> news[] = {
        {{Doctrine, "D2_21"}, "Stage/Doctrine"},
        {{Difficulty, "3"}, "Stage/Difficulty"},
        {{EndlessMode, ""}, "Stage/Endless"},
        {{NeutralBuilding, "NB11"}, "Stage/Neutral"},
        {{BuildingAdvanceUpgrade, "CB03AdvUpg"}, "Stage/Building"},
    };
    FeatureUnlockViewDataIn all;
    // Each piece of news goes in twice, yet the loop below goes back once per kind and then
    // expects the popup closed. Duplicates must therefore share one card.
    for (auto& [one, card] : news) all.SavedUnlockedDataList.insert(all.SavedUnlockedDataList.end(), 2, one);
    ViewManager::Instance().AddView(ViewId::FeatureUnlockPopupView, all);
    for (auto& [one, card] : news) {
        Player::Wait(0.5f);
        EXPECT_TRUE(Player::Find(card)) << card;
        // Fails for a missing name as well as for an empty one, since Text gives "" for both.
        EXPECT_NE(Text(std::string(card) + "/Name"), "");
        // The way back doesn't lead past what the player hasn't seen.
        ViewManager::Instance().GetView(ViewId::FeatureUnlockPopupView)->Back();
    }
    EXPECT_FALSE(ViewManager::Instance().IsViewActive(ViewId::FeatureUnlockPopupView));
    EXPECT_TRUE(stage.errors.empty()) << stage.errors.front();
}

}  // namespace
}  // namespace keepfront
