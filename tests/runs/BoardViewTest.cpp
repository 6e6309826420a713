/*
 * Plays with the interface as a player would and checks what the camera then shows of the board.
 * ExpectAllSeen is the common measure: it takes the interface pieces from Keys and the places
 * worth seeing from Sights, projects the places onto the canvas and reports those off the screen
 * or under a piece. Other tests compare View, Zoom or Heading before and after wheel, touch, keys,
 * panels, waves or a new window size. They tell a view that the game leads from one that the
 * player has chosen, which the game has to leave alone.
 */
#include "engine/ui/CanvasOrder.h"
#include "game/Services.h"
#include "game/board/paths/PathsManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/placing/BlueprintHand.h"
#include "game/meta/ProgressDataService.h"
#include "game/meta/SettingsSaveComponent.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rules/CurrenciesService.h"
#include "presentation/camera/CameraMovement.h"
#include "tests/runs/BoardViewRun.h"
#include "tests/runs/Inspector.h"
#include "ui/hud/BuildingRanking.h"
#include "ui/hud/panel/BuildingView.h"
#include "ui/hud/placing/PlacementHelpers.h"
#include "ui/hud/threat/ThreatReportMessageUI.h"

namespace keepfront {
namespace {

using Player = FingerPlayer;

// The name is for the failure message. The area is in the same space as the points from OnCanvas,
// or the two could not be compared.
struct Thing {
    std::string name;
    Area area;
};

// Whatever catches the pointer, is no window, and stays.
static std::vector<Thing> Keys() {
    std::vector<Thing> keys;
    const Area screen = Inspector::Whole(ViewManager::Instance().MainUICanvas().GetRectTransform());
    for (const auto& [graphic, on, mask] : CanvasOrder::Get()) {
        const auto& rect = graphic->GetRectTransform();
        const SceneObject& one = graphic->GetObject();
        // Both the piece's own colour and its canvas group must be more than 0.3 opaque, so a
        // piece that is faded out does not count as covering land.
        const bool isSeen = graphic->IsWorking() && graphic->raycastTarget && graphic->GetColor().a > 0.3f &&
                            CanvasGroup::Of(graphic->GetTransform()).alpha > 0.3f;
        const bool stays = !one.GetInParents<HintUI>() && !one.GetInParents<ThreatReportMessageUI>();
        const Area area = Inspector::Whole(rect).Common(screen);
        // Pieces cut to nothing by the screen drop out. So do wide ones: on a screen area 1000
        // across, whatever measures 800 or more is taken for a window or a backdrop and not for a
        // key.
        if (isSeen && stays && !area.IsEmpty() && rect.Size().x < 0.8f * (screen.high.x - screen.low.x))
            keys.emplace_back(one.name, area);
    }
    return keys;
}

static std::vector<std::pair<std::string, Vector3>> Sights() {
    std::vector<std::pair<std::string, Vector3>> sights;
    auto addLand = [&](const std::string& name, const NormalizedZonePos& cell, float height) {
        // A grid of 9 by 9 points, 0.6 apart, reaches 2.4 to either side of the middle. For cell 1
        // that is 2.6 to 7.4, just within the zone's 2.5 to 7.5, so a key over a mere corner of
        // the land is noticed too.
        for (int i = 0; i < 9 * 9; i++)
            sights.emplace_back(
                name, Vector3(cell.X * 5 + i % 9 * 0.6f - 2.4f, height, cell.Y * 5 + i / 9 * 0.6f - 2.4f));
    };
    for (const ZoneSavedData& zone : ProgressSaveComponent::Run().Zones) addLand("land", zone.Cell(), 0);
    for (BuildingEntity* one : EntityManager::Instance()->Buildings())
        sights.emplace_back(one->buildingType, one->GetTransform().Position() + Up);
    sights.emplace_back("the lamp",
                        EntityManager::Instance()->GetHQEntity()->HintAnchor().Position() - Up * 0.5f);
    // With land in hand the possible cells count as sights, raised to 1.7, and the entries are
    // left out by the early return.
    if (ScriptedHands::IsPlacingZone()) {
        for (const ZoneBasement* cell : RunPlayer::Cells()) addLand("land in hand", cell->zonePos, 1.7f);
        return sights;
    }
    for (const PathExit& exit : PathsManager::Instance()->GetExits(true)) {
        const Vector3 end(exit.ExitPoint.X, 0, exit.ExitPoint.Y);
        // The point lies beyond the exit, 1.4 times the last step of the path farther on: an exit
        // at x = 7 reached from x = 6 gives 8.4. So there must be room on the screen outside the
        // land as well.
        sights.emplace_back("an entry",
                            end + (end - Vector3(exit.PreviousPoint.X, 0, exit.PreviousPoint.Y)) * 1.4f);
    }
    return sights;
}

static Vector2 OnCanvas(const Vector3& place) {
    ViewManager& views = ViewManager::Instance();
    // First from the world to the canvas's own coordinates, then through the canvas's transform,
    // which gives the space that the areas of the keys are in.
    const Vector2 seen = views.GetUiPositionFromWorldPos(*Camera::Main(), place);
    return Vector2(views.MainUICanvas().GetTransform().TransformPoint(Vector3(seen, 0)));
}

static void ExpectAllSeen(const std::string& when) {
    SCOPED_TRACE(when);
    const std::vector<Thing> keys = Keys();
    // Guards against an empty proof: if the interface had not come up, there would be no keys and
    // nothing could lie under one.
    EXPECT_GT(keys.size(), 8u);
    const Area screen = Inspector::Whole(ViewManager::Instance().MainUICanvas().GetRectTransform());
    // A set, since many of a zone's 81 points may lie under the same key; they make one entry. All
    // entries are gathered first, so a single failure names everything that is hidden.
    std::set<std::string> hidden;
    for (const auto& [name, place] : Sights()) {
        const Vector2 seen = OnCanvas(place);
        // The point is widened to a square of 4 by 4, so a sight just beside a key's edge counts
        // as covered.
        const Area point{seen - 2.0f, seen + 2.0f};
        if (point.Leaves(screen)) hidden.insert(name + " beyond the edge");
        for (const Thing& key : keys) {
            if (key.area.Meets(point)) hidden.insert(name + " under " + key.name);
        }
    }
    EXPECT_THAT(hidden, testing::IsEmpty());
}

// The parameters are the game id, the number of rounds and the side to which the board grows.
struct GrownBoardView : BoardViewRun, testing::WithParamInterface<std::tuple<const char*, int, Vector2>> {};

TEST_P(GrownBoardView, NothingLiesUnderAKey) {
    const auto& [gameId, rounds, side] = GetParam();
    // The run is grown once and continued on each screen in turn, so all of them show the same
    // board.
    Grow(gameId, rounds, side, 3);
    const std::pair<glm::ivec2, std::optional<Rect>> screens[] = {
        {{1280, 720}, {}}, {{2560, 1080}, {}}, {{3840, 1080}, {}}, {{2400, 1080}, Rect{110, 45, 2200, 1035}}};
    for (const auto& [size, safe] : screens) {
        SCOPED_TRACE(fmt::format("{} x {}", size.x, size.y));
        Continue(size, safe);
        ExpectAllSeen("preparation");
        const float before = Zoom();
        Player::Press("Paths/Damage");
        Rest();
        ExpectAllSeen("with the ranking");
        Player::Press("Paths/Damage");
        Rest();
        // Opening and closing the ranking may leave a difference of 6 percent: from a field of
        // view of 20 it may end between 18.8 and 21.2.
        EXPECT_NEAR(Zoom(), before, 0.06f * before) << "nobody is moved for less";
        // The screen with a safe area goes without the turns.
        for (int turn = 1; turn <= 4 && !safe; turn++) {
            Player::Press("Keys/Turn");
            Rest();
            ExpectAllSeen(fmt::format("turned by {} quarters", turn));
        }
        Player::Press("SendWaveView/Send");
        Rest();
        ExpectAllSeen("wave");
        // A wave may widen the view by 7 percent at most against the preparation.
        EXPECT_LE(Zoom(), before * 1.07f);
    }
}

INSTANTIATE_TEST_SUITE_P(On, GrownBoardView,
                         testing::Values(std::tuple("GREENS", 4, Vector2(0)),
                                         std::tuple("NORTHS", 14, Vector2(1, 0)),
                                         std::tuple("AAAHDE", 24, Vector2(-1, 1))),
                         [](auto& info) { return std::string(std::get<0>(info.param)); });

// This one lies to the north of the headquarters.
TEST_F(BoardViewRun, WhoHasComeNearerFindsTheWholeBoardAgain) {
    Grow("AAAAAC", 6, {0, 1}, 1);
    auto turnWheel = [](int notches) {
        Input::TellWheel(static_cast<float>(notches));
        Rest();
    };
    auto pinch = [](int notches) {
        // Just the sign of notches matters here. Coming nearer, each finger goes from 100 to 260
        // away from the middle; going back, from 300 to 60. The steps 0 and 20 begin and end the
        // touch, and the pauses give the game frames in between.
        for (int i = 0; i <= 20; i++) {
            const TouchPhase phase = i == 0    ? TouchPhase::Began
                                     : i == 20 ? TouchPhase::Ended
                                               : TouchPhase::Moved;
            const Vector2 half(notches > 0 ? 100 + 8 * i : 300 - 12 * i, 0);
            Input::TellTouch(1, phase, Vector2(640, 400) - half);
            Input::TellTouch(2, phase, Vector2(640, 400) + half);
            Player::Wait(0.03f);
        }
        Rest();
    };
    // Both ways of zooming begin with a fresh Continue, so the second does not inherit the view of
    // the first.
    for (const std::function<void(int)>& zoom : {std::function<void(int)>(turnWheel), {pinch}}) {
        Continue({1280, 720});
        const float whole = Zoom();
        zoom(3);
        EXPECT_LT(Zoom(), 0.8f * whole);
        // Goes back much farther than it came, 12 notches against 3 with the wheel, so that the
        // view ends at its outer limit. That limit must show the whole board, yet stay under 1.3
        // times the first field of view.
        for (int i = 0; i < 4; i++) zoom(-3);
        ExpectAllSeen("again");
        EXPECT_LT(Zoom(), 1.3f * whole) << "he needn't see more of the sea";
    }
}

TEST_F(BoardViewRun, WhyLandCantLieThereIsReadBesideTheKeys) {
    ContinueWithLandInHand();
    const auto* reason = World::Find<ZonePlacementHelper>();
    int told = 0;
    for (ZoneBasement* cell : RunPlayer::Cells()) {
        Player::PressWorld({cell->zonePos.X * 5, 0, cell->zonePos.Y * 5});
        for (int turn = 0; turn < 4; turn++) {
            Player::Type(static_cast<int>(Key::T));
            Player::Wait(0.5f);
            // Where no reason is shown there is nothing to compare. The count makes sure that this
            // did not skip nearly all of the cases.
            if (!reason->root->GetObject().IsActive()) continue;
            told++;
            const Area box = Inspector::Whole(*reason->root->GetObject().Get<RectTransform>());
            for (const Thing& key : Keys())
                EXPECT_FALSE(key.name != "Box" && key.area.Meets(box)) << key.name;
            // Two heights, the ground and 2.6 above it, so the box may hide neither the foot of
            // the land nor what stands higher.
            for (float height : {0.0f, 2.6f}) {
                const Vector2 land = OnCanvas({cell->zonePos.X * 5, height, cell->zonePos.Y * 5});
                EXPECT_FALSE(box.Meets({land - 2.0f, land + 2.0f})) << "it hides the land in hand";
            }
        }
    }
    EXPECT_GT(told, 3);
}

// He has come nearer, or was elsewhere when he got the land.
TEST_F(BoardViewRun, ShowsAllPlacesForANewZone) {
    ContinueWithLandInHand();
    const std::vector<ZoneBasement*> cells = RunPlayer::Cells();
    auto place = [](const ZoneBasement* cell) {
        return Vector3(cell->zonePos.X * 5, 0, cell->zonePos.Y * 5);
    };
    const Vector2 screen(Camera::Main()->PixelSize());
    for (const bool isByHand : {false, true}) {
        // Puts the view on the first cell and very near, so that the others have to be brought
        // back into sight. With the wheel notch it is also a view that the player has chosen,
        // which must make no difference here.
        Camera::Main()->GetObject().Get<OrbitRig>()->target->transform.SetPosition(place(cells.front()));
        Camera::Main()->fieldOfView = 6;
        if (isByHand) Input::TellWheel(1);
        // Gives the wheel time to be heard before the preview is announced.
        stage.Frames(2);
        Signal<GameplayMobileEvent::OnZonePreviewShown>::Send(place(cells.back()), false);
        Rest();
        for (const ZoneBasement* cell : cells) {
            const Vector2 seen(Camera::Main()->WorldToScreen(place(cell)));
            // Clamping leaves a point unchanged just when it is on the screen: on 1280 by 720,
            // (1300, 300) becomes (1280, 300) and fails. Comparing the points also prints where
            // the cell was.
            EXPECT_EQ(glm::clamp(seen, Vector2(0), screen), seen)
                << cell->zonePos.X << " " << cell->zonePos.Y << (isByHand ? ", by hand" : "");
        }
    }
}

TEST_F(BoardViewRun, LandInHandCanBeLookedAtFromNear) {
    ContinueWithLandInHand();
    Input::TellWheel(4);
    Rest();
    // Starts inside out, so the first reading replaces both bounds.
    Vector3 low(1e9f), high(-1e9f);
    for (Key key : {Key::W, Key::A, Key::S, Key::D, Key::W}) {
        Input::Tell(key, true);
        // Eight seconds to a key, long enough to get far across the board. The bounds collect
        // where each stretch ended.
        Player::Wait(8);
        Input::Tell(key, false);
        low = glm::min(low, Vector3(View()));
        high = glm::max(high, Vector3(View()));
    }
    for (const ZoneBasement* cell : RunPlayer::Cells()) {
        const Vector3 place = Vector3(cell->zonePos.X, 0, cell->zonePos.Y) * 5.0f;
        // The middle of each cell must lie within the reach of the view's target. Height is
        // compared as well, so the target must have been at 0 or on both sides of it.
        EXPECT_EQ(glm::clamp(place, low, high), place) << cell->zonePos.X << " " << cell->zonePos.Y;
    }
}

static Vector2 OnScreen(const ZoneBasement& cell) {
    // In pixels, with y growing upwards: a cell below the lower edge has a negative y.
    return Vector2(Camera::Main()->WorldToScreen(Vector3(cell.zonePos.X, 0, cell.zonePos.Y) * 5.0f));
}
static const ZoneBasement& LowestCell() {
    // The list is a temporary, but min returns the pointer by value, so the reference is to the
    // cell itself and outlives the list. There must be at least one cell.
    return *std::ranges::min(RunPlayer::Cells(), {}, [](auto* cell) { return OnScreen(*cell).y; });
}

// Who had come nearer before stays where he sees it, also when the cards are back.
TEST_F(BoardViewRun, ShowsTheLandThatHeHasLaid) {
    ContinueWithLandInHand();
    Input::TellWheel(3);
    Rest();
    const ZoneBasement& lowest = LowestCell();
    // A precondition: the wheel must have pushed this cell off the screen, or the rest would prove
    // nothing.
    ASSERT_LT(OnScreen(lowest).y, 0);
    const Vector3 place = Vector3(lowest.zonePos.X, 0, lowest.zonePos.Y) * 5.0f;
    // The preview has to bring the cell into sight first, since the next press goes to where it is
    // seen.
    Signal<GameplayMobileEvent::OnZonePreviewShown>::Send(place, false);
    Rest();
    Player::PressWorld(place);
    Player::PlaceZone();
    Rest();
    ExpectAllSeen("laid");
}

// He has come nearer with it in hand, and the cards come back over it.
TEST_F(BoardViewRun, ShowsTheLandThatTheCardsWouldHide) {
    ContinueWithLandInHand();
    // Chosen while the view is still as the game set it; the wheel comes after, so the land is
    // already in hand when he comes nearer.
    Player::PressScreen(OnScreen(LowestCell()));
    Input::TellWheel(1);
    Rest();
    Player::PlaceZone();
    Rest();
    ExpectAllSeen("laid");
}

// Other land may go elsewhere.
TEST_F(BoardViewRun, ShowsAllPlacesForLandAlsoAfterEachReroll) {
    Grow("FOGGYS", 14, {0, 1}, 3, true);
    Continue({2560, 1080}, {}, "ZoneExpansionView");
    for (int land = 0; land < 16; land++) {
        ExpectAllSeen(fmt::format("land {}", land));
        // Filled up before each reroll, so that none fails for want of currency and ends the test.
        Services::CurrenciesService().Set(CurrencyType::Reconnaissance, 10000);
        ASSERT_TRUE(ScriptedHands::Reroll());
        Rest();
    }
}

TEST_F(BoardViewRun, ShowsALongBoardFromABetterSideUnlessThePlayerHasTurnedIt) {
    // Two rests, for the board may first turn and then settle at its new distance.
    auto layLand = [](std::optional<float> side = {}) {
        LayLand(side);
        Rest();
        Rest();
    };
    ContinueOnALongBoard();
    layLand(PoorSide);
    const float found = Heading(), large = Zoom();
    // The remainder brings the difference into -180 to 180, so full turns do not count: a heading
    // of 515 is the same side as 155 and gives 0, while 350 gives 165.
    EXPECT_GT(std::abs(std::remainder(found - PoorSide, 360.0f)), 10);
    ExpectAllSeen("turned");

    // Turning by key makes the heading his own choice.
    Input::Tell(Key::E, true);
    Player::Wait(0.5f);
    Input::Tell(Key::E, false);
    Rest();
    const float chosen = Heading();
    // From the chosen side the board needs a view at least a tenth wider. So the game had a reason
    // to turn it back, and the steps below show that it does not.
    EXPECT_GT(Zoom(), large * 1.1f);
    // No side is passed, so the heading that he chose stays both in the rig and in the run.
    layLand();
    Continue({1280, 720});
    EXPECT_NEAR(Heading(), chosen, 0.01f);
    // Wipes the progress and saves that, so that the next Grow starts another run without the
    // chosen heading.
    Services::ProgressDataService().Clean();
    Services::ProgressDataService().BaseSave();
    Player::Wait(2);
    stage.Restart();
    ContinueOnALongBoard();
    layLand(PoorSide);
    EXPECT_LT(Zoom(), large * 1.1f) << "another run is led again";
}

TEST_F(BoardViewRun, LeavesWhoHasMovedTheViewAlone) {
    Grow("GREENS", 5, {0, 0}, 1);
    Continue({1280, 720});
    const float before = Zoom();
    Input::TellWheel(1);
    Rest();
    const float chosen = Zoom();
    EXPECT_LT(chosen, before);
    Player::Press("SendWaveView/Send");
    Rest();
    // Compared exactly: the start of a wave may not move a chosen view even a little.
    EXPECT_EQ(Zoom(), chosen);
    // This key gives the view back to the game, which then fits it to the wave.
    Player::Type(static_cast<int>(Key::F));
    Rest();
    EXPECT_LT(Zoom(), before) << "the whole board, as near as a wave allows";
}

// How far a tower takes the view along that is dragged into a corner of the screen.
struct TowerInACorner : BoardViewRun {
    float WayTo(const Vector2& corner, float notches, float seconds = 7) {
        Continue({1280, 720});
        // Enough supply that the price of the tower cannot stop the drag.
        Services::CurrenciesService().Set(CurrencyType::Supply, 10000);
        Input::TellMouse({640, 432});
        Input::TellWheel(notches);
        Player::Wait(1);
        // Read after the wheel has had its second, so that coming nearer is not counted as way.
        const Vector4 before = View();
        // The button goes down before the blueprint is taken and is not released here, so the
        // tower hangs on the pointer as in a drag while the view moves.
        Input::TellMouseButton(0, true);
        Player::Wait(0.1f);
        BlueprintHand::Instance()->SelectBlueprint(
            *Services::BlueprintsService().Blueprints().begin()->second, true);
        Player::Wait(0.3f);
        Input::TellMouse(corner);
        Player::Wait(seconds);
        return glm::distance(View(), before);
    }
};

TEST_F(TowerInACorner, SetsOutWhereTheHandHidesLandAtTheFoot_AndNoneAtTheSide) {
    Grow("FOGGYS", 12, {0, 1}, 3);
    EXPECT_GT(WayTo({13, 14}, 1), 0.5f);
}

// Land is left at one side only, and straight there the board has ended.
TEST_F(TowerInACorner, GoesOnAlongTheBoardsEnd) {
    Grow("NORTHS", 14, {1, 0}, 3);
    EXPECT_GT(WayTo({13, 713}, 3), 12);
}

TEST_F(TowerInACorner, GoesSlowlyWhereTheBoardIsSeenFromNear) {
    Grow("GREENS", 6, {0, 0}, 1);
    // Just 0.4 seconds at the right edge. The lower bound shows that the view has set out, the
    // upper that it does not race when seen from near.
    const float way = WayTo({1267, 360}, 4, 0.4f);
    EXPECT_GT(way, 1);
    EXPECT_LT(way, 4) << "a third of what he sees";
}

// The cards spread out when there are fewer. Who reaches for one where it lay draws nothing else along.
TEST_F(BoardViewRun, AGapInTheHandHearsClicksButNoDrags) {
    Grow("GREENS", 6, {0, 0}, 1);
    Continue({1280, 720});
    Input::TellMouse({640, 300});
    Input::TellWheel(2);
    Rest();
    const auto& cards = Player::Find("GameHUD/Hand")->transform.Children();
    ASSERT_GT(cards.size(), 1u);
    const Vector2 gap = (Player::MiddleOf(cards[0]->object) + Player::MiddleOf(cards[1]->object)) / 2.0f;
    // The spot between the first two cards must be free of anything that catches the pointer, or
    // the test would press a card instead of the gap.
    ASSERT_TRUE(EventSystem::RaycastAll(gap).empty());
    // Behind the gap there may be a tile or no land at all, so clicks on either are counted
    // together.
    int clicks = 0;
    ZoneManager::Instance()->onClickEmptiness.Add([&] { clicks++; });
    ZoneManager::Instance()->onTileBasementLeftClickCallback.Add([&](TileBasement&) { clicks++; });
    for (const bool isByFinger : {false, true}) {
        for (const Vector2& from : {gap, Vector2(640, 400)}) {
            const Vector4 before = View();
            const auto go = [&](TouchPhase phase, const Vector2& to) {
                if (isByFinger) Input::TellTouch(0, phase, to);
                // The pointer is moved before the button changes, so press and release happen at
                // the given place.
                if (!isByFinger) Input::TellMouse(to);
                if (!isByFinger && phase != TouchPhase::Moved)
                    Input::TellMouseButton(0, phase == TouchPhase::Began);
                stage.Frames(3);
            };
            go(TouchPhase::Began, from);
            go(TouchPhase::Moved, from + Vector2(0, 60));
            go(TouchPhase::Moved, from + Vector2(0, 150));
            go(TouchPhase::Ended, from + Vector2(0, 150));
            // Covers both cases at once: a drag from the gap must leave the view exactly as it
            // was, and one from (640, 400) over the board must move it.
            EXPECT_EQ(View() == before, from == gap) << (isByFinger ? "finger" : "mouse");
        }
    }
    const Vector4 before = View();
    // The first finger rests in the gap while a second taps the board. After that the first one
    // may drag the board, though it began where a lone finger moves nothing.
    for (auto [finger, phase, at] : {std::tuple(0, TouchPhase::Began, gap),
                                     {1, TouchPhase::Began, {900, 400}},
                                     {1, TouchPhase::Ended, {900, 400}},
                                     {0, TouchPhase::Moved, {640, 400}},
                                     {0, TouchPhase::Moved, {640, 500}},
                                     {0, TouchPhase::Ended, {640, 500}}}) {
        Input::TellTouch(finger, phase, at);
        stage.Frames(2);
    }
    EXPECT_NE(View(), before) << "two fingers are there for the board";
    // Set back because the gestures above may have been counted. A plain press in the gap must
    // then arrive exactly once.
    clicks = 0;
    Player::PressScreen(gap);
    EXPECT_EQ(clicks, 1);
}

TEST_F(BoardViewRun, WhoClosesTheDamageListSeesWhatHeSawBefore) {
    Grow("NORTHS", 6, {1, 0}, 1);
    Continue({1280, 720});
    BuildOnEachZone();
    const Vector3 hq = EntityManager::Instance()->GetHQEntity()->GetTransform().Position() + Up * 0.3f;
    auto turn = [](const char* list) {
        Player::Press(list);
        Rest();
    };
    auto look = [] {
        Player::Press(World::Find<BuildingRankingUI>()->GetObject());
        Rest();
    };
    // What he does between opening the list and closing it. None of these counts as moving the
    // view himself, so closing must bring back the view from before.
    const std::pair<const char*, std::function<void()>> stories[] = {
        {"looks at it", [] {}},
        {"is led to a building", look},
        {"builds",
         [] {
             Player::Press(Player::Find("GameHUD/Hand")->transform.Children()[0]->object);
             Rest();
             Player::Type(static_cast<int>(Key::Return));
             Rest();
         }},
        {"reads of a building", [&] {
             Player::PressWorld(hq);
             Rest();
             Player::Type(static_cast<int>(Key::Escape));
             Rest();
         }}};
    // First with the view that the game leads, then with one chosen by the wheel.
    for (const bool isOwn : {false, true}) {
        Input::TellMouse(Vector2(Camera::Main()->WorldToScreen(hq)));
        if (isOwn) Input::TellWheel(1);
        Player::Wait(0.5f);
        const Vector4 before = View();
        for (const auto& [name, happens] : stories) {
            SCOPED_TRACE(fmt::format("{} {}", name, isOwn ? "from where he wants to" : ""));
            turn("Paths/Damage");
            // A view led by the game must give way to the list; a chosen one must stay within 0.1
            // of where it was.
            EXPECT_EQ(glm::distance(View(), before) < 0.1f, isOwn) << "the list needs room";
            happens();
            turn("Paths/Damage");
            EXPECT_LT(glm::distance(View(), before), 0.01f);
        }
    }
    turn("Paths/Damage");
    look();
    // Here he moves the view while the list is open. Closing it may then not bring back the older
    // view.
    Input::Tell(Key::D, true);
    Player::Wait(0.3f);
    Input::Tell(Key::D, false);
    Rest();
    const Vector4 chosen = View();
    turn("Paths/Damage");
    EXPECT_EQ(View(), chosen) << "he has moved it himself";

    Player::Type(static_cast<int>(Key::F));
    turn("Paths/Damage");
    // The wave begins between opening and closing, so the view from before the list no longer
    // fits. Closing has to show the whole board as the wave needs it.
    turn("SendWaveView/Send");
    turn("Paths/Damage");
    ExpectAllSeen("a wave has begun meanwhile");
    const Vector4 wave = View();
    turn("Paths/Damage");
    turn("Paths/Damage");
    EXPECT_LT(glm::distance(View(), wave), 0.01f);
}

// Unseen, it goes along to the building of which he reads. Who looks past the panel may move it himself.
TEST_F(BoardViewRun, TheDamageListStandsWhereItStoodBeforeHeReadOfABuilding) {
    Grow("NORTHS", 14, {1, 0}, 1);
    Continue({1280, 720});
    BuildOnEachZone();
    Player::Press("Paths/Damage");
    Rest();
    const auto* list = World::Find<BuildingRankingPanel>();
    const Vector2 before = list->container->AnchoredPosition();
    const auto rows = World::FindAll<BuildingRankingUI>();
    // The row with the highest sibling index stands at the end of the list, so the list has to
    // scroll to reach its building.
    const auto* last =
        *std::ranges::max_element(rows, {}, [](auto* row) { return row->GetTransform().SiblingIndex(); });
    // The order matters: the first pass puts the list back, so the second also starts from before.
    // In the second he looks past the panel, and the list must stay where it has gone.
    for (const bool looksPast : {false, true}) {
        Player::PressWorld(last->Building()->GetTransform().Position());
        Player::WaitFor("BuildingView");
        Rest();
        const Vector2 there = list->container->AnchoredPosition();
        EXPECT_NE(there, before);
        if (looksPast) World::Find<BuildingView>()->peekUIToggle->SetIsOn(true);
        Rest();
        Player::Type(static_cast<int>(Key::Escape));
        Rest();
        EXPECT_EQ(list->container->AnchoredPosition(), looksPast ? there : before);
    }
}

TEST_F(BoardViewRun, TheDamageListLeadsToTheChosenTowerUntilHeReadsElsewhere) {
    Grow("NORTHS", 14, {1, 0}, 1);
    Continue({1280, 720});
    BuildOnEachZone();
    Player::Press("SendWaveView/Send");
    Player::Press("Paths/Damage");
    Rest();
    const auto* list = World::Find<BuildingRankingPanel>();
    auto place = [&] { return list->container->AnchoredPosition().y; };
    auto* chosen = World::Find<BuildingRankingUI>();
    Player::Press(chosen->GetObject());
    auto setDamage = [&](float damage) {
        // The list ranks by this value, so setting it moves the chosen row: -1e6 sends it to the
        // end and 1e6 to the top. Three seconds let the list follow.
        chosen->Building()->GetLiveStats().DamageDone.valueThisWave = damage;
        Player::Wait(3);
    };
    setDamage(-1e6f);
    const float last = place();
    EXPECT_GT(last, 0);
    setDamage(1e6f);
    EXPECT_NEAR(place(), 0, 1) << "also from behind its end, where it has sprung back";

    Input::TellMouse(Player::MiddleOf(list->viewport->GetObject()));
    // Scrolling to the end by himself ends the following: the chosen row is at the top now, yet
    // the list must stay at its end.
    Input::TellWheel(-100);
    Player::Wait(3);
    EXPECT_NEAR(place(), last, 1);
    Player::Press(Player::Find("GameHUD/Hand")->transform.Children()[0]->object);
    Rest();
    Player::Type(static_cast<int>(Key::Escape));
    EXPECT_TRUE(list->toggleGroup->AnyTogglesOn()) << "it has only made room for a card";
    // Two presses close the list and open it again, which must forget both the choice and the
    // place.
    for (int i = 0; i < 2; i++) Player::Press("Paths/Damage");
    Player::Wait(3);
    EXPECT_EQ(place(), 0);
    EXPECT_FALSE(list->toggleGroup->AnyTogglesOn());
}

TEST_F(BoardViewRun, ComesNearerOnceWhenTheHandIsEmpty) {
    Grow("NORTHS", 9, {1, 0}, 1);
    Continue({1280, 720});
    for (CurrencyType type : {CurrencyType::Supply, CurrencyType::Reconnaissance, CurrencyType::Tech})
        Services::CurrenciesService().Set(type, 10000);
    const Vector4 before = View();
    // Held by reference, so it shrinks as cards are played and the loop ends with the last one.
    const auto& cards = Services::BlueprintsService().Blueprints();
    ASSERT_GT(cards.size(), 1u);
    // The limit of 40 ends the loop if a card cannot be played.
    for (int card = 0; card < 40 && !cards.empty(); card++) {
        // Checked before each card, so the view must hold still while one is left. More than one
        // card is asked for above, or this would not be checked after a building was placed.
        ASSERT_EQ(View(), before) << "there may be more to build";
        Player::Press(Player::Find("GameHUD/Hand")->transform.Children()[0]->object);
        Rest();
        Player::Type(static_cast<int>(Key::Return));
        Rest();
    }
    const Vector4 nearer = View();
    // The fourth component is the field of view, which must have narrowed by more than 0.5.
    EXPECT_LT(nearer.w, before.w - 0.5f);
    Player::Press("SendWaveView/Send");
    Rest();
    EXPECT_EQ(View(), nearer) << "a wave leaves no more room";
}

TEST_F(BoardViewRun, APanelShowsItsBuildingLargerWithAllThatItReaches) {
    Grow("NORTHS", 14, {1, 0}, 1);
    Continue({1280, 720});
    BuildOnEachZone();
    const Vector4 before = View();
    int towers = 0;
    for (BuildingEntity* one : EntityManager::Instance()->Buildings()) {
        if (!one->IsDataType("CB01")) continue;
        SCOPED_TRACE(towers++);
        // Calls the click handler directly, so it does not matter what stands or lies in front of
        // the tower on the screen.
        ZoneManager::Instance()->onBuildingLeftClickCallback(*one);
        Rest();
        EXPECT_LT(Zoom(), 0.7f * before.w);
        const Area panel = Inspector::Whole(
            ViewManager::Instance().GetView<BuildingView>(ViewId::BuildingView)->panel->GetRectTransform());
        const float reach = one->weaponSlots[0]->weapon->GetRange().Max();
        // The outermost points of the range in four directions must be on the screen and clear of
        // the panel.
        for (const Vector3& way :
             {Vector3(1, 0, 0), Vector3(-1, 0, 0), Vector3(0, 0, 1), Vector3(0, 0, -1)}) {
            const Vector2 seen = OnCanvas(one->GetTransform().Position() + way * reach);
            EXPECT_FALSE(panel.Meets({seen, seen}));
            EXPECT_FALSE(
                Area(seen, seen)
                    .Leaves(Inspector::Whole(ViewManager::Instance().MainUICanvas().GetRectTransform())));
        }
        // The count is already raised, so the third, the sixth and so on go through closing; the
        // others leave the panel open for the next tower. The view to return to is still the one
        // from before the first panel.
        if (towers % 3 != 0) continue;  // he goes on to the next one, or closes it before
        Player::Press("BuildingView/Panel/Peek");
        Rest();
        EXPECT_LT(glm::distance(View(), before), 0.01f) << "he looks past it";
        // The first Escape ends the peeking and goes back to the near view; the one after the
        // wheel closes the panel. Zooming while it is open must not keep the earlier view from
        // coming back.
        Player::Type(static_cast<int>(Key::Escape));
        Rest();
        EXPECT_LT(Zoom(), 0.7f * before.w);
        Input::TellMouse({300, 400});
        Input::TellWheel(-1);
        Rest();
        Player::Type(static_cast<int>(Key::Escape));
        Rest();
        EXPECT_LT(glm::distance(View(), before), 0.01f);
    }
    // At least six towers, so that closing has been tried twice.
    EXPECT_GT(towers, 5);
}

TEST_F(BoardViewRun, FitsAWindowOfAnotherSizeAtOnceUnlessThePlayerHasHisOwnView) {
    Grow("NORTHS", 9, {1, 0}, 1);
    Continue({1280, 720});
    for (const glm::ivec2& size : {glm::ivec2(900, 900), glm::ivec2(2000, 800)}) {
        Window::Current().Resize(size);
        // Shorter than a Rest, since the view should fit the new size without delay.
        Player::Wait(1.2f);
        ExpectAllSeen(fmt::format("{} x {}", size.x, size.y));
    }
    Input::TellWheel(1);
    Rest();
    const Vector4 chosen = View();
    Window::Current().Resize({1280, 720});
    Rest();
    // The same change of size must leave a view set by the wheel exactly as it was.
    EXPECT_EQ(View(), chosen);
}

}  // namespace
}  // namespace keepfront
