/*
 * Plays with a hand full of blueprint cards by simulated mouse and finger, and checks that the
 * card aimed at is the one selected. The fixture prepares a run, opens the HUD, adds eleven
 * blueprints and 5000 supply, and leaves the pointer over the board. Tests find a card through
 * PlaceOf, move with Rest or GoTo, act with Press or Tap, and read the outcome from BlueprintHand.
 * After a card was taken they unselect it, so that it doesn't influence the next one.
 */
#include "engine/input/Input.h"
#include "game/Services.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/flow/placing/BlueprintHand.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rules/CurrenciesService.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"
#include "ui/hud/BlueprintCardUI.h"
#include "ui/parts/tooltips/TooltipView.h"
#include "ui/toolkit/OverBoard.h"
#include "ui/toolkit/UICamera.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {
namespace {

struct FullHand : testing::Test {
    Stage stage;
    RunPlayer player{"GREENS"};
    const Vector2 board{640, 400};

    FullHand() {
        player.Prepare();
        ViewManager::Instance().AddView(ViewId::GameHUD);
        auto& all = Database::All<BlueprintData>();
        for (size_t i = 0; i < 11; i++) Services::BlueprintsService().AddBlueprint(*all[i]);
        Services::CurrenciesService().Set(CurrencyType::Supply, 5000);
        Rest(board);
    }
    // Jumps there in one step and then waits, so the hand can settle around the new place.
    void Rest(const Vector2& place) {
        Input::TellMouse(place);
        stage.Run(0.7f);
    }
    // Goes in equal steps, a frame each, so the cards on the way feel the pointer as well. The
    // last step has a share of 1 and lands exactly on the place. It doesn't wait there.
    void GoTo(const Vector2& place, int frames = 6) {
        const Vector2 from = Input::MousePosition();
        for (int i = 1; i <= frames; i++) {
            Input::TellMouse(glm::mix(from, place, static_cast<float>(i) / static_cast<float>(frames)));
            stage.Frames(1);
        }
    }
    const BlueprintCard* Press() {
        for (bool isDown : {true, false}) {
            Input::TellMouseButton(0, isDown);
            stage.Frames(2);
        }
        return BlueprintHand::Instance()->SelectedBlueprint();
    }
    const BlueprintCard* Tap(const BlueprintCardUI& card) {
        // Read once before the finger comes down, so it is lifted from the same pixel even if the
        // card moves in between.
        const Vector2 place = PlaceOf(card);
        for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            Input::TellTouch(0, phase, place);
            stage.Frames(2);
        }
        return BlueprintHand::Instance()->SelectedBlueprint();
    }
    // On its price, which is always seen.
    static Vector2 PlaceOf(const BlueprintCardUI& card) {
        return UICamera::ToScreen(card.BlueprintAnimation().price->WorldCorners()[0]) + Vector2(8, -4);
    }
};

TEST_F(FullHand, AQuickPressTakesTheCardThatIsAimedAt) {
    const auto cards = World::FindAll<BlueprintCardUI>();
    for (const BlueprintCardUI* from : {cards.front(), cards[5], cards.back()}) {
        for (const BlueprintCardUI* card : cards) {
            Rest(board);
            Rest(PlaceOf(*from));
            // The place is taken after the pointer has rested on the first card, when the hand has
            // already made way for that one.
            GoTo(PlaceOf(*card));
            EXPECT_EQ(Press(), card->Card()) << from->GetObject().name << " to " << card->GetObject().name;
            // Card 4, or card 5 when card 4 is the one just taken, so it is always a different
            // one.
            const BlueprintCardUI* other = cards[card == cards[4] ? 5 : 4];
            stage.Run(0.5f);
            GoTo(PlaceOf(*other));
            EXPECT_EQ(Press(), other->Card()) << "he takes another one, after " << card->GetObject().name;
            BlueprintHand::Instance()->UnselectTheBlueprint();
        }
    }
}

TEST_F(FullHand, HearsAFingerBesideTheRestingMouse) {
    const auto cards = World::FindAll<BlueprintCardUI>();
    // The mouse stays on the first card throughout, and the finger must still reach each of the
    // others.
    Rest(PlaceOf(*cards.front()));
    for (const BlueprintCardUI* card : cards) {
        EXPECT_EQ(Tap(*card), card->Card()) << card->GetObject().name;
        BlueprintHand::Instance()->UnselectTheBlueprint();
        stage.Run(0.7f);
    }
}

TEST_F(FullHand, ACardThatIsPutBackLiesWhereItLay) {
    for (const BlueprintCardUI* card : World::FindAll<BlueprintCardUI>()) {
        Rest(board);
        const Vector2 place = PlaceOf(*card) + Vector2(20, -40);
        Rest(place);
        Input::TellMouseButton(0, true);
        // The button is still held, so this is a drag, and the card is selected before it is let
        // go.
        GoTo(board);
        EXPECT_EQ(BlueprintHand::Instance()->SelectedBlueprint(), card->Card());
        GoTo(place, 20);
        Input::TellMouseButton(0, false);
        stage.Run(0.5f);
        EXPECT_FALSE(BlueprintHand::Instance()->SelectedBlueprint());
        // The pointer hasn't moved since the release, so pressing here takes the same card only if
        // it has returned to its old place.
        EXPECT_EQ(Press(), card->Card()) << card->GetObject().name;
        BlueprintHand::Instance()->UnselectTheBlueprint();
    }
}

// In a wave it rises over tiles.
TEST_F(FullHand, SinksAgainForWhoDrawsACardToATileAboveIt) {
    MessageRelay::Dispatch(GameplayEvent::WaveBegin);
    stage.Run(0.5f);
    for (const Vector2& way : {Vector2(0, 20), {0, 90}, {70, 90}, {-210, 120}}) {  // also over other cards
        SCOPED_TRACE(way.x);
        // The start, tile minus way, is always 10 pixels high: (640, 30) less (0, 20) gives (640,
        // 10), and (640, 130) less (-210, 120) gives (850, 10).
        const Vector2 tile(640, 10 + way.y);
        Rest(tile - way);
        Input::TellMouseButton(0, true);
        GoTo(tile, 12);
        stage.Run(0.3f);
        // A way of 20 up selects nothing while the button is held; 90 and 120 do. After the
        // release a card is selected in each case, either clicked or drawn.
        EXPECT_EQ(BlueprintHand::Instance()->SelectedBlueprint() != nullptr, way.y > 50)
            << "who slips a little clicks";
        Input::TellMouseButton(0, false);
        stage.Run(0.3f);
        EXPECT_TRUE(BlueprintHand::Instance()->SelectedBlueprint());
        BlueprintHand::Instance()->UnselectTheBlueprint();
        Rest(board);
    }
}

// Over the open sea he still clicks it: its building is shown somewhere.
TEST_F(FullHand, ACardThatIsFlickedUpALittleIsTaken) {
    MessageRelay::Dispatch(GameplayEvent::WaveBegin);
    stage.Run(0.5f);
    for (const BlueprintCardUI* card : World::FindAll<BlueprintCardUI>()) {
        const Vector2 place(PlaceOf(*card).x, 10);
        Rest(place);
        Input::TellMouseButton(0, true);
        // Released right after the last step, without the rest that a drag to a tile is given in
        // the test before.
        GoTo(place + Vector2(0, 90));
        Input::TellMouseButton(0, false);
        stage.Run(0.5f);
        EXPECT_EQ(BlueprintHand::Instance()->SelectedBlueprint(), card->Card()) << card->GetObject().name;
        BlueprintHand::Instance()->UnselectTheBlueprint();
        Rest(board);
    }
}

TEST_F(FullHand, TellsOfACardThatIsTakenOrTooDear_NotOfOneThatIsPutBack) {
    ViewManager::Instance().AddView(ViewId::TooltipView);
    const auto cards = World::FindAll<BlueprintCardUI>();
    // The tooltip is read directly after the tap, and only then is the hand given time to settle
    // for the next one.
    auto isTold = [&](const BlueprintCardUI& card) {
        Tap(card);
        const bool isActive = TooltipView::IsActive(*card.tooltipTrigger);
        stage.Run(0.7f);
        return isActive;
    };
    // The first tap takes the card, the second puts it back, and the third takes it again.
    EXPECT_TRUE(isTold(*cards[5]));
    EXPECT_FALSE(isTold(*cards[5]));
    EXPECT_TRUE(isTold(*cards[5]));
    // Card 5 is still taken when the supply is gone, so card 4 is tapped as one that is too dear.
    Services::CurrenciesService().Set(CurrencyType::Supply, 0);
    stage.Frames(2);
    EXPECT_TRUE(isTold(*cards[4])) << "while the other one waits for its place";
}

TEST_F(FullHand, LeavesTheLowerEdgeToTheBoardWhileItsCardsRest) {
    const Vector2 place = PlaceOf(*World::Find<BlueprintCardUI>());
    for (bool isActive : {true, false, true}) {
        BlueprintHand::Instance()->SetActive(isActive);
        stage.Frames(2);
        // The same pixel is a gap in the board only while the hand is active. The third round
        // shows that the gap comes back.
        EXPECT_EQ(OverBoard::IsAmongGaps(place), isActive);
    }
}

}  // namespace
}  // namespace keepfront
