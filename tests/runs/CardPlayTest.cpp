/*
 * Plays blueprint cards onto the board and checks where the building goes, when it is paid for and
 * what remains when the player changes his mind. A card is either dragged or tapped; both lead to
 * a preview that waits to be confirmed, by a signal or by a second click on it. Tests reach this
 * flow through signals, through the board's callbacks or through real pointer input, depending on
 * which part they examine. Supply, the number of buildings and the card's count are compared
 * before and after, since these three must change together.
 */
#include "engine/Application.h"
#include "engine/input/Input.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/PathsManager.h"
#include "game/board/paths/TilePath.h"
#include "game/board/pointer/TileBasementCollider.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/entities/buildings/PlaceRefusal.h"
#include "game/entities/weapons/StraightLineWeapon.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/placing/BlueprintHand.h"
#include "game/flow/placing/SelectBuildingContext.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/RandomService.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"
#include "tools/ScriptedHands.h"

namespace keepfront {
namespace {

using enum GameplayMobileEvent;

// The services are bound as references once the stage exists. The hand, the card and the tile are
// set in SetUp instead, because they are looked up after the run has been prepared.
struct CardPlay : testing::Test {
    Stage stage;
    RunPlayer player{"GREENS"};
    CurrenciesService& currencies = Services::CurrenciesService();
    BlueprintsService& cards = Services::BlueprintsService();
    BlueprintHand* hand = nullptr;
    BlueprintCard* card = nullptr;
    TileBasement* place = nullptr;

    void SetUp() override {
        player.Prepare();
        hand = BlueprintHand::Instance();
        cards.Clear();
        // Adding the same id twice gives one card with a count of 2. One is left after a build, so
        // the card can still be read to see that the count fell to 1.
        cards.AddBlueprint("BPCB01");
        cards.AddBlueprint("BPCB01");
        card = cards.Blueprints().begin()->second.get();
        currencies.Set(CurrencyType::Supply, 500);
        place = TileAt(player.BestPlaces(card->data.GetBuildingData()).front());
    }

    static TileBasement* TileAt(const GlobalizedTilePos& pos) {
        return ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(pos);
    }
    static size_t Buildings() { return EntityManager::Instance()->Buildings().size(); }
    float Supply() { return currencies.Get(CurrencySpace::Live, CurrencyType::Supply); }
    static bool IsPlacing() { return Services::GamePlayContextService().IsPlaceBuildingActive(); }

    // Selecting with true means a drag, so the button is pressed first and stays down until Drop.
    // The hover callback is called directly, which makes the tile independent of where the mouse
    // is on the screen.
    void DragTo(TileBasement& tile) {
        Input::TellMouseButton(0, true);
        stage.Frames(1);
        hand->SelectBlueprint(*card, true);
        stage.Frames(2);
        ZoneManager::Instance()->onTileBasementHoverInCallback(tile);
    }
    // Letting go ends the drag but does not build: over a tile that fits, the preview stays and
    // waits to be confirmed. The frames give the placement time to react to the release.
    void Drop() {
        Input::TellMouseButton(0, false);
        stage.Frames(4);
    }
};

TEST_F(CardPlay, IsPaidWhenTheBuildingStands) {
    size_t before = Buildings();
    auto cost = static_cast<float>(card->Cost());
    DragTo(*place);
    EXPECT_EQ(hand->SelectedBlueprint(), card);
    EXPECT_TRUE(place->entityPreview);
    Drop();
    EXPECT_TRUE(IsPlacing()) << "it waits to be confirmed";
    EXPECT_EQ(Supply(), 500);

    // One rotation turns the building by 90 degrees, and the angle must survive the step from
    // preview to finished building.
    MessageRelay::Dispatch(OnZoneRotate);
    Signal<OnBuildingConfirm>::Send(place->Transform().Position());
    stage.Frames(4);
    ASSERT_EQ(Buildings(), before + 1);
    auto* building = dynamic_cast<BuildingEntity*>(place->entity.Get());
    ASSERT_TRUE(building);
    EXPECT_EQ(building->rotationAngle, 90);
    // A building that was just placed gives back its full cost.
    EXPECT_EQ(building->SellPrice(), static_cast<int64_t>(cost));
    EXPECT_EQ(building->AssociatedBlueprintType, "BPCB01");
    EXPECT_EQ(Supply(), 500 - cost);
    EXPECT_EQ(card->Count(), 1);
    EXPECT_FALSE(IsPlacing());
    EXPECT_FALSE(hand->SelectedBlueprint());
    stage.Run(5);
    EXPECT_TRUE(place->entity) << "the end of the placement leaves it where it is";
}

TEST_F(CardPlay, WhatStandsIsPaidWhateverHappensNext) {
    // Things that may interrupt a placement just after it was confirmed, beginning with nothing at
    // all. The last one looks the card up when it is called, because the cards are made anew in
    // each pass.
    const std::function<void()> next[] = {
        [] {},
        [this] { hand->UnselectTheBlueprint(); },
        [this] { hand->SetActive(false); },
        [] { MessageRelay::Dispatch(CancelBuildingPlacement); },
        [] { Services::GamePlayContextService().StartSelectBuildingContext(); },
        [this] { hand->SelectBlueprint(*cards.Blueprints().begin()->second, false); },
    };
    const auto places = player.BestPlaces(card->data.GetBuildingData());
    size_t taken = 0;
    // Interrupts 0, 1 and 2 frames after the confirmation, so each step of the placement is met.
    // With six ways that makes 18 passes.
    for (int frames = 0; frames < 3; frames++) {
        for (size_t way = 0; way < std::size(next); way++) {
            SCOPED_TRACE(fmt::format("way {} after {} frames", way, frames));
            cards.Clear();
            cards.AddBlueprint("BPCB01");
            cards.AddBlueprint("BPCB01");
            card = cards.Blueprints().begin()->second.get();
            // One of the ways switches the hand off, and an inactive hand refuses to select a
            // card.
            hand->SetActive(true);
            currencies.Set(CurrencyType::Supply, 500);
            const size_t before = Buildings();
            const auto cost = static_cast<float>(card->Cost());
            // Each pass leaves its building standing, so the next one takes another place from the
            // list. at() throws if there are fewer than the 18 needed.
            TileBasement& tile = *TileAt(places.at(taken++));
            DragTo(tile);
            Drop();
            Signal<OnBuildingConfirm>::Send(tile.Transform().Position());
            stage.Frames(frames);
            next[way]();
            stage.Frames(4);
            EXPECT_EQ(Buildings(), before + 1);
            EXPECT_EQ(Supply(), 500 - cost);
            EXPECT_EQ(card->Count(), 1);
            // One way ends with the next card in hand and others with none, so the check is that
            // both answers agree, not that they have a fixed value.
            EXPECT_EQ(IsPlacing(), hand->SelectedBlueprint() != nullptr);
            hand->UnselectTheBlueprint();
        }
    }
}

// The round goes on in the moment after a crate or new land, when the cards can be taken again.
TEST_F(CardPlay, ACardInHandStaysThereWhenTheRoundGoesOn) {
    Services::GamePlayContextService().StopSelectBuildingContext(false);
    hand->SelectBlueprint(*card, false);
    stage.Frames(3);
    // Asking for selection while a card is held must not end the placement. The wish is kept, and
    // IsWanted shows it once the card has been put back.
    Services::GamePlayContextService().StartSelectBuildingContext();
    stage.Frames(3);
    EXPECT_TRUE(IsPlacing());
    EXPECT_EQ(hand->SelectedBlueprint(), card);
    hand->UnselectTheBlueprint();
    EXPECT_TRUE(SelectBuildingContext::IsWanted()) << "now he may look at his buildings";
}

TEST_F(CardPlay, ACardPutBackLeavesNothingBehind) {
    size_t before = Buildings();
    // Counted before anything starts. At the end there may be fewer routines, as older ones can
    // finish, but no more: a surplus would mean that an abandoned placement still runs.
    int routines = Routines::Count();
    DragTo(*place);
    // The card is put back while the button is still down, so the release that follows must not
    // place it.
    hand->UnselectTheBlueprint();
    Drop();
    EXPECT_FALSE(place->entityPreview);
    EXPECT_FALSE(IsPlacing());

    DragTo(*TileAt({0, 0}));
    Drop();
    EXPECT_FALSE(IsPlacing()) << "the headquarters stands there";
    DragTo(*place);
    // Replaces the function that tells whether the pointer is over the interface with one that
    // says yes. The old one is kept and put back right after the drop, since the later drags need
    // it.
    const auto isPointerOverUI = std::exchange(RunningGame::Get().isPointerOverUI, [] { return true; });
    Drop();
    EXPECT_FALSE(IsPlacing()) << "he has thrown it back onto the hand";
    RunningGame::Get().isPointerOverUI = isPointerOverUI;
    DragTo(*place);
    // Switching the hand off must end a drag in progress. The button is still down here and is let
    // go by the Drop after the next check.
    hand->SetActive(false);
    EXPECT_FALSE(IsPlacing());
    hand->SelectBlueprint(*card, false);
    EXPECT_FALSE(hand->SelectedBlueprint()) << "the cards rest";
    Drop();
    stage.Run(5);
    EXPECT_EQ(Buildings(), before);
    EXPECT_EQ(Supply(), 500);
    EXPECT_EQ(card->Count(), 2);
    EXPECT_LE(Routines::Count(), routines);
}

// New cells are drawn by chance: a run must not depend on where its player has looked for a place.
TEST_F(CardPlay, ACardOverTheOpenSeaDoesNotMakeTheBoardGrow) {
    // Drawing a random number would change the seeds, so equal seeds afterwards show that nothing
    // was drawn while the pointer wandered.
    const auto before = RandomService::CurrentSeeds();
    DragTo(*place);
    const Vector2 size(Window::Current().Size());
    // Points just inside the four corners of the window. At 1280 by 720 they are (1, 1), (1278,
    // 1), (1, 718) and (1278, 718). The mouse itself is moved here, so the game works out what
    // lies below it.
    for (Vector2 corner : {Vector2(1, 1), Vector2(size.x - 2, 1), Vector2(1, size.y - 2), size - 2.0f}) {
        Input::TellMouse(corner);
        stage.Frames(3);
    }
    EXPECT_EQ(RandomService::CurrentSeeds(), before);
}

TEST_F(CardPlay, ATappedCardFindsAFreeTileAndBuildingsStandForTheirs) {
    const BuildingEntity& hq = *dynamic_cast<BuildingEntity*>(TileAt({0, 0})->entity.Get());
    auto& body = *hq.buildingEntityColliders.at(0)->Get<ClickableCollider>();
    ClickableCollider* ground = TileAt({0, 0})->collider->clickableCollider;
    // Meant tells which collider a hit stands for. With no card in hand, the ground under the
    // headquarters stands for the building. With a card in hand it is the reverse, so that the
    // tile behind a building can be pointed at.
    EXPECT_EQ(&body.Meant({}), &body);
    EXPECT_EQ(&ground->Meant({}), &body);
    // False stands for a tap: no tile is given, so the game has to find one itself.
    hand->SelectBlueprint(*card, false);
    stage.Run(5);
    EXPECT_EQ(&body.Meant({}), ground);
    EXPECT_EQ(&ground->Meant({}), ground);
    int shown = 0;
    for (const Zone* zone : ZoneManager::Instance()->GetAllZones()) {
        // Goes through the tiles of each zone, since the preview may be offered anywhere. There
        // must be exactly one, on a tile that holds no entity.
        zone->basement->GetAllTileBasement([&](TileBasement& tile) {
            if (!tile.entityPreview) return;
            shown++;
            EXPECT_FALSE(tile.entity);
        });
    }
    EXPECT_EQ(shown, 1);
    MessageRelay::Dispatch(CancelBuildingPlacement);
    stage.Frames(1);
    EXPECT_EQ(&body.Meant({}), &body);
    EXPECT_FALSE(hand->SelectedBlueprint());
}

TEST_F(CardPlay, WhatFiresAlongALineIsOfferedWhereItReachesMost) {
    cards.Clear();
    cards.AddBlueprint("BPCB16");
    hand->SelectBlueprint(*cards.Blueprints().begin()->second, false);
    stage.Frames(5);
    BuildingEntity& glass = *player.Game().preview;
    auto& weapon = dynamic_cast<StraightLineWeapon&>(*glass.weaponSlots[0]->weapon);
    // At the offered tile the line has to cover at least four tiles of the path.
    EXPECT_GE(weapon.TargetsOnPath().size(), 4u);

    // Over a tile that refuses it, too, one sees what it would reach from there.
    GlobalizedTilePos refused = weapon.TargetsOnPath()[0];
    // The position is held as a copy, because showing the building elsewhere changes the list of
    // targets it came from.
    player.Game().Show(*TileAt(refused));
    EXPECT_FALSE(glass.ValidatePlacement());
    // This tile was the first target from the old place. Its absence shows that the list was
    // worked out again from the new one, where the building stands on that tile itself.
    EXPECT_FALSE(std::ranges::count(weapon.TargetsOnPath(), refused));
}

TEST_F(CardPlay, WhatFiresAlongALineIsOfferedTheRoadThatFoesWalk) {
    for (int wave = 0; wave < 8; wave++) {
        player.SkipWave();
        player.Prepare();
    }
    auto& paths = PathsManager::Instance()->Paths;
    // Runs over a copy, because the body assigns to the list of paths and would otherwise change
    // what it is iterating over. With one path left at a time, the offered place has to suit that
    // path.
    for (const auto& only : std::vector(paths)) {
        paths = {only};
        for (const char* id : {"BPCB16", "BPCB21"}) {
            cards.Clear();
            cards.AddBlueprint(id);
            currencies.Set(CurrencyType::Supply, 500);
            hand->SelectBlueprint(*cards.Blueprints().begin()->second, false);
            stage.Frames(5);
            const auto& weapon = *player.Game().preview->weaponSlots[0]->weapon;
            const auto& line = dynamic_cast<const StraightLineWeapon&>(weapon).TargetsOnPath();
            // One tile shared by the weapon's line and the remaining path is enough.
            EXPECT_TRUE(std::ranges::any_of(only->Tiles, [&](auto& dot) {
                return std::ranges::count(line, dot.Pos) > 0;
            })) << id;
            // Clears the hand and lets a frame pass, so the next id begins without an old preview.
            MessageRelay::Dispatch(CancelBuildingPlacement);
            stage.Frames(1);
        }
    }
}

TEST_F(CardPlay, WhatStrengthensItsNeighboursIsOfferedBesideATower) {
    const BlueprintData& tower = card->data;
    const auto places = player.BestPlaces(tower.GetBuildingData());
    ASSERT_TRUE(player.Build(tower, places.back()));
    cards.Clear();
    cards.AddBlueprint("BPSB04");
    hand->SelectBlueprint(*cards.Blueprints().begin()->second, false);
    stage.Frames(5);
    EXPECT_FALSE(player.Game().preview->GetAdjacentBuildings().empty());
}

TEST_F(CardPlay, OnlyWhatJustFiresStandsInVainWhereNoFoeComes) {
    auto places = player.BestPlaces(card->data.GetBuildingData());
    // Finds a place at height 1, and the three buildings are shown on that same tile. Their
    // answers then differ by what they do and not by where they stand.
    auto low = std::ranges::find_if(places, [](auto& one) { return TileAt(one)->TileHeight() == 1; });
    for (auto [id, needsPath] : {std::pair("BPCB01", true), {"BPF101", false}, {"BPSB06", false}}) {
        cards.Clear();
        cards.AddBlueprint(id);
        hand->SelectBlueprint(*cards.Blueprints().begin()->second, false);
        stage.Frames(5);
        BuildingEntity& building = *player.Game().preview;
        player.Game().Show(*TileAt(*low));
        EXPECT_FALSE(WouldStandInVain(building)) << id;
        // A range of 0 to 0.5 ends before the next tile, so no weapon here can reach a path.
        // BPCB01 is then useless, while the other two still count as useful.
        for (auto& slot : building.weaponSlots) slot->weapon->distanceRange = {0, 0.5f};
        EXPECT_EQ(WouldStandInVain(building), needsPath) << id;
        MessageRelay::Dispatch(CancelBuildingPlacement);
        stage.Frames(1);
    }
}

// Near the place where its building first shows up, a tap may mean any other.
TEST_F(CardPlay, ATapBuildsOnlyWhereThePlayerHasChosen) {
    size_t before = Buildings();
    hand->SelectBlueprint(*card, false);
    stage.Frames(5);
    // The number is both the round and the expected gain. The first click on the offered preview
    // builds 0, as it merely chooses the place; the second builds 1.
    for (size_t built : {0, 1}) {
        ASSERT_TRUE(player.Game().preview);
        Input::TellMouseButton(0, true);
        stage.Frames(1);
        // Tells the board that the press has hit the preview itself, which the button state alone
        // does not say.
        ZoneManager::Instance()->onBuildingDownCallback(*player.Game().preview);
        Drop();
        EXPECT_EQ(Buildings(), before + built);
    }
}

// It can be taken by the hand wherever it may be meant. The pointer meets the ground there in the frame after
// the press, before anybody asks where it was let go.
TEST_F(CardPlay, AShortClickBesideItMovesItThere) {
    hand->SelectBlueprint(*card, false);
    stage.Frames(5);
    const BuildingEntity& tower = *player.Game().preview;
    const auto places = player.BestPlaces(card->data.GetBuildingData());
    // The second of the three is the tile of the headquarters. The preview has to move there too,
    // although it can't be built there.
    for (const GlobalizedTilePos& pos : {places[1], GlobalizedTilePos(0, 0), places[2]}) {
        TileBasement& tile = *TileAt(pos);
        ASSERT_NE(tower.rootTileBasement, &tile);
        // Press and release both come before a frame has run, so the whole click fits into one.
        for (bool isDown : {true, false}) Input::TellMouseButton(0, isDown);
        stage.Frames(1);
        ZoneManager::Instance()->onBuildingDownCallback(*player.Game().preview);
        ZoneManager::Instance()->onTileBasementHoverInCallback(tile);
        stage.Frames(6);
        ASSERT_TRUE(IsPlacing()) << "also where something stands";
        EXPECT_EQ(tower.rootTileBasement, &tile);
    }
}

// He goes to another window, or puts a second finger on the board.
TEST_F(CardPlay, APressThatIsNoClickNeitherBuildsNorMovesAnything) {
    const std::function<void()> ways[] = {[] { Application::Focus(false); },
                                          [] {
                                              Input::TellTouch(1, TouchPhase::Began, {300, 300});
                                              for (int finger : {1, 0})
                                                  Input::TellTouch(finger, TouchPhase::Ended, {300, 300});
                                          }};
    const size_t before = Buildings();
    hand->SelectBlueprint(*card, false);
    stage.Frames(5);
    // The player chooses the tile first. A full click on the preview would now build it, so the
    // presses below are tested where they could do harm.
    ZoneManager::Instance()->onTileBasementLeftClickCallback(*place);
    // The ways alternate, and the first two rounds also move the pointer onto the headquarters.
    // Round 0 is a move and lost focus, 1 a move and a second finger, 2 lost focus alone, 3 the
    // second finger alone.
    for (size_t i = 0; i < 4; i++) {
        Input::TellTouch(0, TouchPhase::Began, {200, 200});
        stage.Frames(1);
        ZoneManager::Instance()->onBuildingDownCallback(*player.Game().preview);
        stage.Frames(1);
        if (i < 2) ZoneManager::Instance()->onTileBasementHoverInCallback(*TileAt({0, 0}));
        ways[i % 2]();
        stage.Frames(6);
        // Gives the focus back before the next round. After the rounds with a second finger it was
        // not lost, and the call changes nothing that is checked.
        Application::Focus(true);
        EXPECT_EQ(Buildings(), before);
        ASSERT_TRUE(player.Game().preview);
        EXPECT_EQ(player.Game().preview->rootTileBasement, place) << "it waits where it was";
    }
}

// Where it first shows up is no place that he has chosen, either.
TEST_F(CardPlay, AClickOnATakenTileBuildsNowhereElse) {
    auto places = player.BestPlaces(card->data.GetBuildingData());
    // Keeps places of height 1 or less. The last of them is then taken by a building, and the
    // first two stay free for the two rounds below.
    std::erase_if(places, [](auto& one) { return TileAt(one)->TileHeight() > 1; });
    ASSERT_TRUE(player.Build(card->data, places.back()));
    TileBasement& taken = *TileAt(places.back());
    for (size_t i = 0; i < 2; i++) {
        const std::string id = i ? "BPSB01" : "BPCB01";
        SCOPED_TRACE(id);
        cards.Clear();
        cards.AddBlueprint(id);
        currencies.Set(CurrencyType::Supply, 500);
        const size_t before = Buildings();
        hand->SelectBlueprint(*cards.Blueprints().begin()->second, false);
        stage.Frames(5);
        ZoneManager::Instance()->onTileBasementLeftClickCallback(taken);
        // The confirmation names the taken tile. It must neither build there nor fall back on the
        // tile where the preview was first offered.
        Signal<OnBuildingConfirm>::Send(taken.Transform().Position());
        stage.Frames(4);
        EXPECT_EQ(Buildings(), before);
        ASSERT_TRUE(player.Game().preview);

        Input::TellMouseButton(0, true);
        stage.Frames(1);
        ZoneManager::Instance()->onBuildingDownCallback(*player.Game().preview);
        Drop();
        EXPECT_TRUE(IsPlacing()) << "who clicks there again keeps his card";

        // Round 0 builds on places[0] and round 1 on places[1], so the second round doesn't meet
        // the building of the first. The same card builds here, which shows that the refused
        // clicks have not spoiled it.
        TileBasement& other = *TileAt(places[i]);
        ZoneManager::Instance()->onTileBasementLeftClickCallback(other);
        Signal<OnBuildingConfirm>::Send(other.Transform().Position());
        stage.Frames(4);
        EXPECT_EQ(Buildings(), before + 1);
    }
}

// It may lie in four ways over the tile that is pressed.
TEST_F(CardPlay, ALargeBuildingStandsWhereOneOfItsGroundsFits) {
    cards.Clear();
    for (int card = 0; card < 4; card++) cards.AddBlueprint("BPCB15");
    currencies.Set(CurrencyType::Supply, 5000);
    hand->SelectBlueprint(*cards.Blueprints().begin()->second, false);
    stage.Frames(5);
    BuildingEntity& inHand = *player.Game().preview;
    std::vector<GlobalizedTilePos> all, fitting;
    for (const Zone* zone : ZoneManager::Instance()->GetAllZones()) {
        zone->basement->GetAllTileBasement([&](TileBasement& tile) {
            all.push_back(tile.globalizedTilePos);
            // Sets the root directly, without the help that a click gives, to learn for each tile
            // whether the building fits with exactly that root. If so, the tiles it would cover
            // are noted. Some are noted more than once, which does no harm, as later only their
            // presence is asked.
            inHand.rootTileBasement = &tile;
            if (!inHand.ValidatePlacement()) return;
            for (const auto& pos : inHand.GetFootprint().Tiles()) fitting.push_back(pos);
        });
    }
    EXPECT_GT(fitting.size(), 10u);
    for (const GlobalizedTilePos& pos : all) {
        const bool fits = std::ranges::count(fitting, pos) > 0;
        // A click has to find a fitting ground if there is one over the tile, even when the tile
        // itself would not do as the root. Where none fits, the building must still cover the tile
        // that was pressed.
        ZoneManager::Instance()->onTileBasementLeftClickCallback(*TileAt(pos));
        EXPECT_EQ(inHand.ValidatePlacement(), fits) << pos.X << " " << pos.Y;
        EXPECT_TRUE(inHand.GetFootprint().Covers(pos));
        // Turning it must keep the answer: a ground that fits may not be lost, and a tile that
        // refuses it may not become valid.
        MessageRelay::Dispatch(OnZoneRotate);
        EXPECT_EQ(inHand.ValidatePlacement(), fits) << "turned";
    }
    MessageRelay::Dispatch(CancelBuildingPlacement);
}

// Wherever he presses it the second time, he means what he sees.
TEST_F(CardPlay, ASecondPressOnALargeBuildingBuildsItThere) {
    // Takes a point on the ground, with y used as the world's z, and turns it into a position of
    // the mouse. The pointer gets three frames to arrive before the press, and the release gets
    // six for the building to be placed.
    auto press = [&](const Vector2& place) {
        Input::TellMouse(Vector2(Camera::Main()->WorldToScreen({place.x, 0.25f, place.y})));
        stage.Frames(3);
        for (bool isDown : {true, false}) {
            Input::TellMouseButton(0, isDown);
            stage.Frames(isDown ? 1 : 6);
        }
    };
    for (size_t corner = 0; corner < 4; corner++) {
        SCOPED_TRACE(corner);
        cards.Clear();
        cards.AddBlueprint("BPCB15");
        currencies.Set(CurrencyType::Supply, 5000);
        hand->SelectBlueprint(*cards.Blueprints().begin()->second, false);
        stage.Frames(5);
        // Held as a copy, because the preview is gone once the building stands, while its tiles
        // are still needed for the checks.
        const Footprint ground = player.Game().preview->GetFootprint();
        // The sum becomes a float vector before it is halved, so a start of (2, 3) and an end of
        // (3, 4) give (2.5, 3.5), the point where the tiles meet.
        const Vector2 middle = Vector2(ground.start.X + ground.end.X, ground.start.Y + ground.end.Y) / 2.0f;
        // The small offset moves the pointer off the border between tiles, so it clearly belongs
        // to one of them.
        press(middle + 0.1f);
        ASSERT_TRUE(player.Game().preview);
        EXPECT_EQ(player.Game().preview->GetFootprint().start, ground.start) << "it lies round the pointer";
        // Each round presses another tile of the same ground. The building must stand on that
        // ground and not shift to put the pressed tile at its root.
        const GlobalizedTilePos pos = ground.Tiles()[corner];
        press({pos.X, pos.Y});
        EXPECT_TRUE(TileAt(ground.start)->entity && TileAt(ground.end)->entity);
        EXPECT_FALSE(IsPlacing());
    }
}

// The second click may come before the traces of the first one are gone, and then he reaches for the next
// card.
TEST_F(CardPlay, ADoubleClickBuildsOnAnyFreeTile) {
    // Tries pauses of 3 to 8 frames between the two clicks. Odd ones also hold the button for a
    // frame, while even ones press and release within the same frame.
    for (int pause = 3; pause < 9; pause++) {
        cards.AddBlueprint("BPCB01");
        hand->SelectBlueprint(*cards.Blueprints().begin()->second, false);
        stage.Frames(5);
        // Asked again in each pass, because the tile of the pass before is now taken.
        TileBasement* tile = TileAt(player.BestPlaces(card->data.GetBuildingData()).front());
        // The preview has to be somewhere else, or the first click would not need to move it.
        ASSERT_FALSE(tile->entityPreview);
        Input::TellMouse(Vector2(Camera::Main()->WorldToScreen(tile->Transform().Position())));
        stage.Frames(3);
        for (bool isSecond : {false, true}) {
            Input::TellMouseButton(0, true);
            if (pause % 2) stage.Frames(1);  // a short click begins and ends within one
            Input::TellMouseButton(0, false);
            // The pointer leaves right after the second release, before a frame has run. The
            // building must still go to the tile that was clicked and not to where the pointer is
            // now.
            if (isSecond) Input::TellMouse({640, 40});
            stage.Frames(isSecond ? 6 : pause);
        }
        EXPECT_TRUE(tile->entity) << pause;
        EXPECT_FALSE(IsPlacing()) << pause;
        // Refills what the building has cost, so that each pass can pay for its card.
        currencies.Set(CurrencyType::Supply, 500);
    }
}

}  // namespace
}  // namespace keepfront
