/*
 * Plays through the real views with keys, mouse and waits, and presses at moments when one thing
 * is ending and the next has not yet come: behind the pause menu, as the headquarters falls, or
 * when a new key appears where the last one lay. The tests go through FingerPlayer and then read
 * the round, the currencies and the open views to see whether a press did nothing, or did its work
 * once. The length of the waits is part of what is tested, so a shorter or longer one can change
 * the meaning of a test. The fixture starts the game after the lessons and sets the game id before
 * a test begins its run.
 */
#include "engine/Application.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"
#include "engine/ui/EventSystem.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/data/player/SkillData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/Views.h"
#include "game/flow/placing/BlueprintHand.h"
#include "game/flow/placing/PlaceTheNewZoneContext.h"
#include "game/meta/SettingsDataService.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/SkillService.h"
#include "game/rules/CurrenciesService.h"
#include "game/saved/ProgressSaveComponent.h"
#include "tests/Stage.h"
#include "tests/runs/Inspector.h"
#include "tools/FingerPlayer.h"
#include "tools/GameStart.h"
#include "tools/RunPlayer.h"
#include "ui/toolkit/UICamera.h"

namespace keepfront {
namespace {

using Player = FingerPlayer;

// Somebody who presses while something is still on its way.
struct InBetween : testing::Test {
    Stage stage;

    InBetween() {
        StartAfterLessons();
        RunPlayer::SetGameId("GREENS");
    }

    static GameRoundService& Round() { return Services::GameRoundService(); }
    static float Health() { return Round().hq->hp; }
    static void Type(Key key) { Player::Type(static_cast<int>(key)); }
    // The test is asked before the first frame, so what is already true costs no time. After 9000
    // frames the assertion fails, but it leaves just this function: the calling test runs on from
    // there.
    void WaitUntil(const std::function<bool()>& test) {
        for (int frame = 0; !test(); frame++) {
            ASSERT_LT(frame, 9000) << "it never comes";
            stage.Frames(1);
        }
    }
    // Takes the first blueprint, so the run must have dealt at least one. It waits for the key
    // that sends the wave, because the hand is ready by then.
    static void BeginWithATowerInHand() {
        Player::BeginRun();
        Player::PlaceZone();
        Player::WaitFor("SendWaveView/Send");
        Player::Wait(1);
        BlueprintHand::Instance()->SelectBlueprint(
            *Services::BlueprintsService().Blueprints().begin()->second, false);
        Player::Wait(1);
    }
    // Whatever the round does now, it does nothing behind the menu.
    void ExpectStandstill() {
        // The menu has to be open already, and the caller closes it. The state is noted first and
        // compared after a long stretch, in which a wave could end or the next view could come if
        // the game ran on behind the menu.
        const float health = Health();
        const int32_t round = Round().roundIndex;
        const bool isFighting = Round().isWaveInProgress;
        stage.Run(12);
        EXPECT_TRUE(Player::Find("PauseMenuView"));
        EXPECT_EQ(Health(), health);
        EXPECT_EQ(Round().roundIndex, round);
        EXPECT_EQ(Round().isWaveInProgress, isFighting);
        for (const char* view : {"WaveEndView", "GameOverView", "SendWaveView/Send"})
            EXPECT_FALSE(Player::Find(view)) << view;
    }
    // Goes from the report of the wave to the crates and takes one. The report must be open with
    // its key ready to press.
    void TakeACrate() {
        Player::Press("WaveEndView/Content/Continue");
        Player::WaitFor("Crates/Row");
        Player::Wait(1);
        Player::Press("Card_2/Box");
    }
};

TEST_F(InBetween, NothingGoesOnBehindTheMenu_NorWithoutThePlayer) {
    Player::BeginRun();
    // With automatic waves the fight begins by itself once the menu is closed. The waits below
    // rely on it, for nobody presses the key that sends a wave.
    Round().ApplyAutomaticNextWave(true);
    Player::PlaceZone();
    Type(Key::Escape);
    ExpectStandstill();
    Type(Key::Escape);
    WaitUntil([] { return Round().isWaveInProgress; });
    stage.Run(1);
    Type(Key::Escape);
    ExpectStandstill();
    Type(Key::Escape);

    WaitUntil([] { return !Round().isWaveInProgress; });
    // This falls in the gap between the end of the wave and its report. The report may not open
    // behind the menu, and has to come after it is closed.
    Type(Key::Escape);
    ExpectStandstill();
    Type(Key::Escape);
    Player::WaitFor("WaveEndView/Content/Continue");
    Player::Wait(0.5f);

    TakeACrate();
    // Losing the focus opens the menu without a key. Getting it back doesn't close it, so Escape
    // is still needed before the round goes on.
    Application::Focus(false);
    Player::WaitFor("PauseMenuView");
    ExpectStandstill();
    Application::Focus(true);
    Type(Key::Escape);
    WaitUntil([] { return Round().roundIndex == 2; });
}

TEST_F(InBetween, WhoHasLostCannotLeaveBeforeTheEnd_AndTheNextRunShowsItsOwnMoney) {
    auto shown = [] {
        return Services::CurrenciesService().Get(CurrencySpace::Display, CurrencyType::Supply);
    };
    auto live = [] { return Services::CurrenciesService().Get(CurrencySpace::Live, CurrencyType::Supply); };
    Player::BeginRun();
    Player::PlaceZone();
    Player::WaitFor("SendWaveView/Send");
    Player::Wait(1);
    Services::SkillService().GainDoctrine(SkillData::ResourceLoad("D1_05"));
    Player::Press("SendWaveView/Send");
    Player::Wait(1);
    EntityManager::Instance()->GetHQEntity()->Dead(nullptr, false);
    // Escape is pressed again and again until the end is shown, so the whole stretch of the fall
    // is covered, not one chosen moment.
    while (!Player::Find("GameOverView")) {
        Type(Key::Escape);
        ASSERT_FALSE(Player::Find("PauseMenuView"));
    }
    Player::Wait(4);
    Player::Press("GameOverView/Content/Keys/Retry");
    Player::WaitFor("ZoneExpansionView");
    Player::Wait(2);
    // Without this the comparison below would also hold if both were zero.
    EXPECT_GT(live(), 0);
    EXPECT_EQ(shown(), live());
}

// In the first moment in which it can be taken, after new land and after a crate.
TEST_F(InBetween, ACardIsInHandAsSoonAsItIsChosen) {
    // Waits for the first frame in which the first card can be taken and takes it in that frame.
    // Afterwards a card in hand and the context for placing must agree: both or neither. A card
    // that is held while the game thinks of something else would fail.
    auto takeACard = [this] {
        WaitUntil([] {
            auto& cards = Services::BlueprintsService().Blueprints();
            return cards.begin() != cards.end() &&
                   BlueprintHand::Instance()->IsSelectable(*cards.begin()->second);
        });
        BlueprintHand::Instance()->SelectBlueprint(
            *Services::BlueprintsService().Blueprints().begin()->second, false);
        stage.Run(3);
        EXPECT_EQ(BlueprintHand::Instance()->SelectedBlueprint() != nullptr,
                  Services::GamePlayContextService().IsPlaceBuildingActive());
    };
    Player::BeginRun();
    Player::PlaceZone();
    takeACard();
    // The helper would be content with no card and no context. Here, after the land, the card
    // really has to be in hand.
    EXPECT_TRUE(BlueprintHand::Instance()->SelectedBlueprint());
    EXPECT_FALSE(Player::Find("SendWaveView/Send"));
    Player::Press("Keep/Confirm");
    Player::FightToTheCrates();
    Player::Press("Card_2/Box");
    takeACard();
}

TEST_F(InBetween, WhatTheMenuHasOpenedGoesWithIt_AndNobodyGoesBackFromBehindTheCurtain) {
    Player::BeginRun();
    Type(Key::Escape);
    Player::Wait(0.5f);
    Player::Press("PauseMenuView/Menu/Settings");
    Player::Wait(0.5f);
    EXPECT_TRUE(Player::Find("SettingsView"));
    // Continue is pressed in the menu while the settings lie open over it, and both have to go.
    Player::Press("PauseMenuView/Menu/Continue");
    Player::Wait(1);
    EXPECT_FALSE(Player::Find("SettingsView"));

    Type(Key::Escape);
    Player::Wait(0.5f);
    Player::Press("PauseMenuView/Menu/MainMenu");
    Player::WaitFor("TitleView");
    Player::Wait(1);
    // From here Escape is pressed until the new land is shown. None of these presses may leave the
    // question about quitting open over the run.
    Player::Press("Menu/Continue");
    while (!Player::Find("ZoneExpansionView")) Type(Key::Escape);
    EXPECT_FALSE(Player::Find("QuitConfirmView"));
}

TEST_F(InBetween, LandThatLiesCannotBeExchanged) {
    auto recon = [] {
        return Services::CurrenciesService().Get(CurrencySpace::Live, CurrencyType::Reconnaissance);
    };
    Player::BeginRun();
    // Enough to pay for other land, so that a refusal can't come from an empty purse.
    Services::CurrenciesService().Set(CurrencyType::Reconnaissance, 100);
    // Looks for a heading in which the land may be laid, with four turns at most.
    for (int turn = 0; turn < 4 && !Player::CanPress("Decide/Ftue_Btn_Confirm"); turn++)
        Player::Press("Decide/Ftue_Btn_Rotate");
    // The confirmation is sent directly, and R follows at once, until the key for the wave is
    // there. Had one of these presses exchanged the land at a price, fewer than 100 would be left.
    MessageRelay::Dispatch(GameplayMobileEvent::OnZoneConfirm);
    while (!Player::Find("SendWaveView")) Type(Key::R);
    EXPECT_EQ(recon(), 100);
}

// After a crate he may look at his buildings at once. New land wants the whole board.
TEST_F(InBetween, ABuildingsPanelStaysUntilNewLandComes) {
    Player::BeginRun();
    Player::PlaceZone();
    for (int32_t round : {1, 2}) {
        Player::FightToTheCrates();
        // Some rounds offer reinforcements that are taken all together, others a choice of cards,
        // so whichever is there gets pressed.
        Player::Press(Player::Find("Reinforcement/TakeAll") ? "Reinforcement/TakeAll" : "Card_2/Box");
        WaitUntil([] { return !Views::IsOpen(ViewId::WaveEndView); });
        // Calls what a click on the headquarters calls, in the first frame after the rewards have
        // closed.
        ZoneManager::Instance()->onBuildingLeftClickCallback(*Round().hq);
        EXPECT_TRUE(Player::Find("BuildingView"));
        stage.Run(4);
        const bool isLandNew = Player::Find("ZoneExpansionView");
        // After the first round no land comes and the panel stays. After the second the land comes
        // and the panel must be gone, so the two are always opposite.
        EXPECT_EQ(isLandNew, round == 2);
        EXPECT_EQ(!Player::Find("BuildingView"), isLandNew);
        Type(Key::Escape);
    }
}

// Also when he has taken the next card at once.
TEST_F(InBetween, UpgradesAreExplainedWhenThePlayersHandsAreFree) {
    ProgressSaveData& saved = ProgressSaveComponent::Run();
    // Makes the explanation due again, as the fixture starts with the lessons behind it.
    saved.OnBoardingUpgrade = false;
    Player::BeginRun();
    Player::PlaceZone();
    Player::WaitFor("SendWaveView/Send");
    Player::Wait(1);
    auto takeACard = [] {
        BlueprintHand::Instance()->SelectBlueprint(
            *Services::BlueprintsService().Blueprints().begin()->second, false);
    };
    takeACard();
    Player::Wait(1);
    Player::Press("Keep/Confirm");
    // The second card is taken right after the first tower stands, before the explanation has had
    // time to come. It has to wait while the hand is full and appear once Escape has put the card
    // back.
    takeACard();
    stage.Run(3);
    EXPECT_TRUE(Services::GamePlayContextService().IsPlaceBuildingActive());
    EXPECT_FALSE(Player::Find("OnBoardingView"));
    Type(Key::Escape);
    Player::WaitFor("OnBoardingView");
    EXPECT_TRUE(Player::Find("BuildingView"));
}

TEST_F(InBetween, WhatAnAnswerDoesItDoesOnce) {
    auto money = [] { return Services::CurrenciesService().Get(CurrencySpace::Live, CurrencyType::Supply); };
    BeginWithATowerInHand();
    Player::Press("Keep/Confirm");
    EntityManager::Instance()->BlockCurrentBuildingsCancelOption();
    // The newest building is expected at the end of the list. The assertion below guards against
    // selling the headquarters instead.
    BuildingEntity* tower = EntityManager::Instance()->GetListOfAllBuildings().back();
    ASSERT_NE(tower, Round().hq);
    // Both are read before the sale, since the tower is gone afterwards.
    const float price = tower->GetSellPrice(), before = money();
    ZoneManager::Instance()->onBuildingLeftClickCallback(*tower);
    Player::Wait(1);
    Player::Press("Foot/Sell");
    Player::Wait(0.5f);
    // The same question is answered in several ways at once. With 100 in hand and a price of 30
    // there must be 130 afterwards, not 160.
    Player::PressInAllWays("SellConfirmView/Window/Keys/Yes");
    EXPECT_GT(price, 0);
    EXPECT_EQ(money(), before + price);

    // Giving up and trying again must count as one finished game, however many ways the keys are
    // pressed in.
    const int32_t games = Services::SettingsDataService().SettingsSaveData().completedGameCount;
    Type(Key::Escape);
    while (!Player::Find("PauseMenuView")) Type(Key::Escape);
    Player::Wait(0.5f);
    Player::Press("PauseMenuView/Menu/GiveUp");
    Player::Wait(0.5f);
    Player::PressInAllWays("ForfeitConfirmView/Window/Keys/Yes");
    Player::WaitFor("GameOverView");
    Player::Wait(4);
    Player::PressInAllWays("GameOverView/Content/Keys/Retry");
    Player::WaitFor("ZoneExpansionView");
    EXPECT_EQ(Services::SettingsDataService().SettingsSaveData().completedGameCount, games + 1);
    EXPECT_EQ(Round().roundIndex, 0);
}

// The key that lays new land stands where the one was that places a tower.
TEST_F(InBetween, TheHandRestsUntilTheRoundHasBegun) {
    Player::BeginRun();
    Player::PlaceZone();
    for (int round = 0; round < 2; round++) {
        Player::FightToTheCrates();
        Player::Press(Player::Find("Reinforcement/TakeAll") ? "Reinforcement/TakeAll" : "Card_2/Box");
        WaitUntil([] {
            auto& cards = Services::BlueprintsService().Blueprints();
            // The list is checked for being empty first, because the cards may not have been dealt
            // yet while this is asked frame by frame.
            bool answers = cards.begin() != cards.end() &&
                           BlueprintHand::Instance()->IsSelectable(*cards.begin()->second);
            // Reads as: if a card can be taken, the key for the wave must already be there. A card
            // that answers earlier would be taken just before new land comes.
            EXPECT_TRUE(!answers || Player::Find("SendWaveView"));
            return Player::Find("SendWaveView") || Player::Find("ZoneExpansionView");
        });
    }
    // The second round ends with new land, so the wait above has gone through both of its endings.
    EXPECT_TRUE(Player::Find("ZoneExpansionView"));
}

// He has pressed it as the headquarters fell.
TEST_F(InBetween, NothingStaysOpenBehindTheEnd) {
    Player::BeginRun();
    Player::PlaceZone();
    Player::FightToTheCrates();
    Services::GamePlayContextService().GiveUp();
    // The panel is asked for in each frame until the end is shown, so one of the calls falls right
    // before it. The wait after the loop lets what is still opening or closing finish.
    while (!Player::Find("GameOverView")) {
        ZoneManager::Instance()->onBuildingLeftClickCallback(*Round().hq);
        stage.Frames(1);
    }
    stage.Run(1);
    EXPECT_FALSE(Player::Find("BuildingView"));
}

TEST_F(InBetween, TheTitleIsAnsweredOnce) {
    // A saved hero gives the title a run to continue, so that Return has an answer of its own
    // there.
    ProgressSaveComponent::Run().HeroType = "F1H01";
    Player::WaitFor("TitleView");
    Player::Wait(1);
    Input::TellMouse(UICamera::ToScreen(Player::Find("Menu/NewGame")->transform.Position()));
    stage.Frames(2);
    // The mouse answers New Game and Return follows one frame later with Continue. If both
    // counted, the loading view would come up over the choice of the hero.
    for (bool isDown : {true, false}) Input::TellMouseButton(0, isDown);
    stage.Frames(1);
    Type(Key::Return);  // the lamp shines on Continue
    Player::WaitFor("CharacterSelectionView");
    Player::Wait(1);
    EXPECT_FALSE(Player::Find("LoadingView"));
}

// The cross of a building's panel lies on the key of the menu.
TEST_F(InBetween, WhoClosesAPanelTwiceOpensNoMenu) {
    Player::BeginRun();
    Player::PlaceZone();
    Player::WaitFor("SendWaveView/Send");
    Player::Wait(1);
    ZoneManager::Instance()->onBuildingLeftClickCallback(*Round().hq);
    Player::Wait(1);
    // The place is noted while the panel is open, since its key can't be found once it has closed.
    const Vector2 cross = Player::MiddleOf(*Player::Find("Head/Close"));
    Player::PressScreen(cross);
    Player::Wait(0.3f);
    // So soon after the first press this one still belongs to the panel. The third, half a second
    // later, is meant for the menu and has to open it, which also shows that the menu's key really
    // lies there.
    Player::PressScreen(cross);
    Player::Wait(0.5f);
    EXPECT_FALSE(Player::Find("BuildingView") || Player::Find("PauseMenuView"));
    Player::PressScreen(cross);
    Player::Wait(0.5f);
    EXPECT_TRUE(Player::Find("PauseMenuView"));
}

// He hasn't noticed that a click on the board has built it, or that he has put it back.
TEST_F(InBetween, WhoStillGoesToPlaceATowerSendsNoWave) {
    BeginWithATowerInHand();
    // Noted before Escape takes the key away. The two are never on the screen together, so their
    // areas are compared from memory.
    const Area place = Inspector::Whole(*Player::Find("Keep/Confirm")->Get<RectTransform>());
    Type(Key::Escape);
    Player::WaitFor("SendWaveView/Send");
    Player::Wait(2);
    EXPECT_FALSE(place.Meets(Inspector::Whole(*Player::Find("SendWaveView/Send")->Get<RectTransform>())));
}

// A card that is dropped where nothing can stand is in the hand again, and the key lies where he puts it
// back.
TEST_F(InBetween, WhoPutsBackACardThatHasGoneBackSendsNoWave) {
    BeginWithATowerInHand();
    const Vector2 cross = Player::MiddleOf(*Player::Find("Keep/Cancel"));
    // While the tower is in hand its preview lies on a tile where it fits. That place is kept
    // here, because Escape removes the preview.
    Vector3 free(0);
    for (const Zone* zone : ZoneManager::Instance()->GetAllZones()) {
        zone->basement->GetAllTileBasement([&](TileBasement& tile) {
            if (tile.entityPreview) free = tile.entityPreview->GetTransform().Position();
        });
    }
    const auto isLit = [] { return EventSystem::IsReady(*Player::Find("SendWaveView/Send")); };
    const auto dropAt = [&](const Vector3& place) {
        // The card's middle is taken before the drag begins, as the card moves with the mouse. The
        // pointer then goes in six stops, from 0 to 1 in fifths, with two frames at each, so that
        // the game sees a drag and not a jump.
        const Vector2 card = Player::MiddleOf(Player::Find("GameHUD/Hand")->transform.Children()[0]->object),
                      to(Camera::Main()->WorldToScreen(place));
        Input::TellMouse(card);
        Player::Wait(0.3f);
        Input::TellMouseButton(0, true);
        for (int step = 0; step <= 5; step++) {
            Input::TellMouse(glm::mix(card, to, static_cast<float>(step) / 5));
            stage.Frames(2);
        }
        Input::TellMouseButton(0, false);
        Player::Wait(0.7f);
    };
    Type(Key::Escape);
    Player::Wait(0.5f);
    EXPECT_TRUE(isLit()) << "he has put it back himself";
    dropAt(free);
    Player::PressWorld(free);
    Player::Wait(0.2f);
    // The headquarters and the one new tower.
    EXPECT_EQ(EntityManager::Instance()->Buildings().size(), 2u);
    EXPECT_TRUE(isLit()) << "a tap has built it";

    dropAt(Vector3(0));
    // The card has already gone back by itself, and the player still presses where the key for
    // putting it back was. This must not send the wave, and after a pause the key for it is ready
    // again.
    Player::PressScreen(cross);
    EXPECT_FALSE(Round().isWaveInProgress);
    Player::Wait(1.5f);
    EXPECT_TRUE(isLit());
    dropAt(Vector3(0));
    // Taking the card anew shows that the player has noticed where it was. When he then puts it
    // back himself, the key is ready at once, without the pause needed above.
    BlueprintHand::Instance()->SelectBlueprint(*Services::BlueprintsService().Blueprints().begin()->second,
                                               false);
    stage.Frames(3);
    Type(Key::Escape);
    EXPECT_TRUE(isLit()) << "he has taken it again";
    dropAt(Vector3(0));
    Type(Key::Space);
    EXPECT_TRUE(Round().isWaveInProgress) << "a key for nothing else means it";
}

// A tower in hand and the rewards hide the list of the damage.
TEST_F(InBetween, EscapeClosesWhatOneSees) {
    BeginWithATowerInHand();
    Type(Key::Escape);
    Player::Wait(1);
    // Opens the list of the damage while the hand is empty. Taking a card hides it but doesn't
    // close it.
    Player::Press("Right/Paths/Damage");
    BlueprintHand::Instance()->SelectBlueprint(*Services::BlueprintsService().Blueprints().begin()->second,
                                               false);
    Player::Wait(1);
    EXPECT_FALSE(Player::Find("Right/Ranking"));
    // This one puts the card back and must spare the hidden list, which is there again afterwards.
    Type(Key::Escape);
    EXPECT_FALSE(BlueprintHand::Instance()->SelectedBlueprint());
    EXPECT_TRUE(Player::Find("Right/Ranking"));
    Player::Wait(2);
    Player::FightToTheCrates();
    // Now the rewards hide the list. Escape has to open the menu and not spend itself on closing
    // something that can't be seen.
    Type(Key::Escape);
    EXPECT_TRUE(Player::Find("PauseMenuView"));
}

// The key that sends it comes where land was turned, and where a tower was put back.
TEST_F(InBetween, WhoPressesAPlaceTwiceSendsNoWave_UnlessHeMeansIt) {
    // Goes by way of a point halfway from the corner, so that the game sees the mouse move even if
    // it already rests on the place.
    const auto goTo = [this](const Vector2& place) {
        for (const Vector2& way : {place / 2.0f, place}) {
            Input::TellMouse(way);
            stage.Frames(2);
        }
    };
    // Presses a key by mouse or by Return, waits until the key for the wave has come up, and then
    // repeats both kinds of press without moving the mouse. Neither may send the wave, even 0.8
    // after it appeared. It returns the place, so that the caller can come back to it.
    const auto pressTwice = [&](const char* key, bool isByReturn = false) {
        const Vector2 place = Player::MiddleOf(*Player::Find(key));
        if (isByReturn) {
            goTo(place);
            Type(Key::Return);
        } else {
            Player::PressScreen(place);
        }
        Player::WaitFor("SendWaveView/Send");
        Player::Wait(0.8f);
        Type(Key::Return);
        Player::PressScreen(place);
        EXPECT_FALSE(Round().isWaveInProgress) << key;
        return place;
    };
    const auto isLit = [] {
        const SceneObject* key = Player::Find("SendWaveView/Send");
        return key && EventSystem::IsReady(*key);
    };
    Player::BeginRun();
    while (!Player::CanPress("Decide/Ftue_Btn_Confirm")) Player::Press("Decide/Ftue_Btn_Rotate");
    // The rotating key is pressed by Return here, with the mouse resting on it, so both ways of
    // pressing are covered.
    pressTwice("Decide/Ftue_Btn_Rotate", true);
    for (bool isMoving : {false, true}) {
        WaitUntil(isLit);
        Player::Press(Player::Find("GameHUD/Hand")->transform.Children()[0]->object);
        Player::Wait(0.6f);
        const Vector2 place = pressTwice("Keep/Cancel");
        EXPECT_FALSE(isLit());
        // The first pass sends the wave with Space although the key is still unlit, then fights it
        // out and takes a crate, to have a fresh round for the second pass.
        if (!isMoving) {
            Type(Key::Space);
            EXPECT_TRUE(Round().isWaveInProgress) << "a key for nothing else means it";
            Player::WaitFor("WaveEndView/Content/Continue", 240);
            Player::Wait(0.5f);
            TakeACrate();
            continue;
        }
        // Moving the mouse is what lights the key: the same press on the same place now counts.
        goTo(place);
        EXPECT_TRUE(isLit());
        Player::PressScreen(place);
        EXPECT_TRUE(Round().isWaveInProgress);
    }
}

// The keys that begin a run lie where those for the first land come.
TEST_F(InBetween, WhoBeginsARunTwiceNeitherTurnsLandNorPaysForAnother) {
    // Can be asked only while land is waiting to be laid, since it reads the land in the player's
    // hand.
    auto heading = [] {
        return PlaceTheNewZoneContext::Instance()->TypedDataIn->ZoneToPlace->GetTransform().Rotation();
    };
    auto recon = [] {
        return Services::CurrenciesService().Get(CurrencySpace::Live, CurrencyType::Reconnaissance);
    };
    Player::WaitFor("TitleView");
    Player::Wait(1);
    Player::Press("Menu/NewGame");
    Player::WaitFor("CharacterSelectionView");
    Player::Wait(0.5f);
    const Vector2 start = Player::MiddleOf(*Player::Find("Navigation/Start/Key"));
    Player::PressScreen(start);
    Player::WaitFor("Decide/Ftue_Btn_Rotate");
    const auto dealt = heading();
    // Pressed as soon as the rotating key exists, this must leave the land as it was dealt. The
    // press after the pause does turn it, which proves that the two keys share the place and that
    // the first comparison means something.
    Player::PressScreen(start);
    EXPECT_EQ(heading(), dealt);
    Player::Wait(1);
    Player::PressScreen(start);
    EXPECT_NE(heading(), dealt);

    Services::GamePlayContextService().GiveUp();
    Player::WaitFor("GameOverView");
    Player::Wait(4);
    const Vector2 retry = Player::MiddleOf(*Player::Find("GameOverView/Content/Keys/Retry"));
    Player::PressScreen(retry);
    Player::WaitFor("Another/Reroll");
    Player::Wait(0.2f);
    const float before = recon();
    // The same for the next run: 0.2 after the key for other land has come, a press costs nothing,
    // while a later one is charged. The difference gives the price for the check below.
    Player::PressScreen(retry);
    EXPECT_EQ(recon(), before);
    Player::Wait(1);
    Player::PressScreen(retry);
    const float price = before - recon();
    EXPECT_GT(price, 0);

    Services::CurrenciesService().Set(CurrencyType::Reconnaissance, 100);
    // The game's time now runs faster, but the pause between two presses has to be measured by the
    // player's hand. If one exchange costs 10, two quick presses must leave 90 and not 80.
    EntityManager::Instance()->SetSpeedMultiplier(2);
    Player::Wait(1);
    for (int press = 0; press < 2; press++) {
        Player::PressScreen(retry);
        Player::Wait(0.25f);
    }
    EXPECT_EQ(100 - recon(), price) << "the same hand at triple speed";
}

TEST_F(InBetween, ADoublePressAnswersNoQuestionThatItHasRaised) {
    ProgressSaveData& saved = ProgressSaveComponent::Run();
    saved.HeroType = "F1H01";
    // A hero and a round beyond the beginning make a saved run that a new one would replace, so
    // the game has to ask first.
    saved.RoundIndex = 3;
    Player::WaitFor("TitleView");
    Player::Wait(1);
    Player::Press("Menu/NewGame");
    Player::WaitFor("CharacterSelectionView");
    Player::Wait(1);
    Type(Key::Return);
    // The first press raises the question, and the second comes too soon to answer it.
    Type(Key::Return);
    Player::Wait(1);
    EXPECT_TRUE(Player::Find("ReplaceRunView"));
    // After the pause Return does answer, and its answer is to keep the old run: the saved round
    // is still 3.
    Type(Key::Return);
    Player::Wait(1);
    EXPECT_FALSE(Player::Find("ReplaceRunView")) << "one more leaves everything as it is";
    EXPECT_EQ(saved.RoundIndex, 3);
    Type(Key::Return);
    Player::Wait(1);
    // The question comes up again and is answered with yes on purpose, to show that the way to a
    // new run is still open.
    Player::Press("ReplaceRunView/Window/Keys/Yes");
    Player::WaitFor("ZoneExpansionView");
}

}  // namespace
}  // namespace keepfront
