/*
 * Feeds mouse, key, wheel and touch input as well as gameplay signals to the camera and checks
 * where the view ends up. The fixture puts camera, orbit rig and movement on one object; the rig
 * follows a target whose position is the place looked at, and the field of view serves as the
 * zoom. Tests let frames run and then read the target, the zoom, the heading or a ground point
 * projected onto the screen. The last test works without the fixture and measures how far the main
 * camera of a prepared run strays from its rig.
 */
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "game/Services.h"
#include "game/data/signals/CameraControl.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/GameRoundService.h"
#include "presentation/camera/CameraMovement.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"

namespace keepfront {
namespace {

struct CameraMovementTest : testing::Test {
    Stage stage;
    // Members are built in the order they stand: the stage before any object, the target before
    // the rig that refers to it, and the movement last, on an object that already has its camera
    // and rig.
    SceneObject* seen = SceneObject::Create("Seen");
    SceneObject* eye = SceneObject::Create("Camera");
    Camera* camera = eye->Add<Camera>();
    OrbitRig* rig = eye->Add<OrbitRig>([this](OrbitRig& one) { one.target = seen; });
    CameraMovement* movement = eye->Add<CameraMovement>();

    void SetUp() override {
        camera->fieldOfView = 16;
        // CameraControl is a shared instance, so each test sets the permission to move for itself.
        CameraControl::Instance().canUpdate = true;
        // A first frame lets the rig place the camera before a test projects points through it.
        stage.Frames(1);
    }
};

TEST_F(CameraMovementTest, KeepsWhatWasGrabbedUnderThePointer) {
    Vector3 grabbed(3, 0, -2);
    // The pointer goes to where this ground point appears, so the press grabs exactly that point
    // and its later screen position can be compared with the pointer.
    Input::TellMouse(Vector2(camera->WorldToScreen(grabbed)));
    Input::TellMouseButton(2, true);
    stage.Frames(1);
    for (Vector2 place : {Vector2(900, 500), Vector2(300, 350)}) {
        Input::TellMouse(place);
        stage.Frames(2);
        EXPECT_LT(glm::distance(Vector2(camera->WorldToScreen(grabbed)), place), 0.5f);
    }
}

// Beyond the horizon there is no ground.
TEST_F(CameraMovementTest, WhatIsDrawnOutOfTheWindowStopsAtItsEdge) {
    camera->fieldOfView = 34;
    Input::TellMouse({640, 360});
    Input::TellMouseButton(2, true);
    stage.Frames(1);
    auto drawnTo = [&](float height) {
        Input::TellMouse({640, height});
        stage.Frames(2);
        return seen->transform.Position();
    };
    // The press was at the middle of a window 720 high, so 720 is its edge, and 1000 and 3000 lie
    // outside it.
    const Vector3 atTheEdge = drawnTo(720);
    // The view must really have moved, or the comparisons below would also hold for one that stood
    // still.
    EXPECT_GT(glm::length(atTheEdge), 5);
    for (float height : {1000.0f, 3000.0f}) EXPECT_LT(glm::distance(drawnTo(height), atTheEdge), 0.1f);
}

TEST_F(CameraMovementTest, TheLeftButtonMovesTheViewOnceItIsDrawn) {
    Vector2 start(600, 300);
    Input::TellMouse(start);
    Input::TellMouseButton(0, true);
    stage.Frames(1);
    // Five pixels stay below the drag threshold, so this still counts as a click; the 30 further
    // down exceed it.
    Input::TellMouse(start + Vector2(5, 0));
    stage.Frames(2);
    EXPECT_EQ(seen->transform.Position(), Vector3(0)) << "a click isn't steady";
    Input::TellMouse(start + Vector2(30, 0));
    stage.Frames(2);
    Ray ray = camera->ScreenToRay(start + Vector2(30, 0));
    // The ray meets the ground where origin.y + t * direction.y is 0. From a height of 10 with
    // direction.y at -0.5, t is 20.
    Vector3 held = ray.At(-ray.origin.y / ray.direction.y);
    Input::TellMouse({300, 350});
    stage.Frames(2);
    EXPECT_LT(glm::distance(Vector2(camera->WorldToScreen(held)), {300, 350}), 0.5f);
}

TEST_F(CameraMovementTest, WhatIsDrawnLiesWhereItIsLetGoHoweverFewPicturesThereAre) {
    const Vector2 start(800, 300), end(550, 350);
    // The point at which the stroke passes the drag threshold. The view follows from there on, so
    // the ground under this point, not under the start, must end up at the end of the stroke.
    const Vector2 edge =
        start + glm::normalize(end - start) * static_cast<float>(EventSystem::DragThreshold());
    // The stroke is about 255 pixels long: with one picture all of it and the release fall into a
    // single frame, with 17 each step is about 15 pixels.
    for (int pictures : {1, 2, 4, 17}) {
        // Every pass starts from the same view, and the frame lets the camera follow before the
        // ray is cast.
        seen->transform.SetPosition({});
        stage.Frames(1);
        const Ray ray = camera->ScreenToRay(edge);
        const Vector3 drawn = ray.At(-ray.origin.y / ray.direction.y);
        Input::TellMouse(start);
        Input::TellMouseButton(0, true);
        stage.Frames(1);
        for (int i = 1; i <= pictures; i++) {
            Input::TellMouse(glm::mix(start, end, static_cast<float>(i) / static_cast<float>(pictures)));
            // The release arrives in the same frame as the last movement, so that movement must
            // still count.
            if (i == pictures) Input::TellMouseButton(0, false);
            Program::Frame(0.12f / static_cast<float>(pictures));
        }
        stage.Run(0.5f);
        EXPECT_LT(glm::distance(Vector2(camera->WorldToScreen(drawn)), end), 1) << pictures;
    }
}

TEST_F(CameraMovementTest, TheWheelComesCloserToWhatThePointerShowsInFiveNotches) {
    Vector3 shown(4, 0, 3);
    // Ten notches back are more than the five of the whole range, so the view starts at its
    // widest.
    Input::TellWheel(-10);
    stage.Run(1);
    // Projected only after the zoom has come to rest, since zooming changes where the point
    // appears.
    Vector2 pointer(camera->WorldToScreen(shown));
    Input::TellMouse(pointer);
    for (int notch = 0; notch < 5; notch++) {
        // Checked before each of the five notches, so four of them must not be enough to reach the
        // limit.
        EXPECT_GT(camera->fieldOfView, movement->zoomLimit.Min());
        Input::TellWheel(1);
        stage.Frames(3);
    }
    stage.Run(1);
    EXPECT_FLOAT_EQ(camera->fieldOfView, movement->zoomLimit.Min());
    EXPECT_LT(glm::distance(Vector2(camera->WorldToScreen(shown)), pointer), 3);
}

TEST_F(CameraMovementTest, NothingMovesWithoutThePlayerAlsoBeyondTheEdgeOfTheBoard) {
    auto place = [&] { return seen->transform.Position(); };
    // This place lies beyond x = 60, where the keys stop the view. A signal may lead there, and
    // the view has to stay without being pulled back.
    Signal<GameplayMobileEvent::CenterCameraOnObject>::Send(Vector3(75, 0, 20), 0.25f, false);
    stage.Run(1);
    Vector3 shown = place();
    EXPECT_NEAR(shown.x, 75, 0.1f);
    stage.Run(1);
    EXPECT_EQ(place(), shown);
    // D pushes outwards and must not throw the view back to the limit, so x doesn't fall below its
    // start. A leads inwards, so x must fall.
    for (auto [key, isInward] : {std::pair(Key::D, false), std::pair(Key::A, true)}) {
        Input::Tell(key, true);
        stage.Run(0.3f);
        Input::Tell(key, false);
        stage.Run(0.3f);
        EXPECT_EQ(place().x < shown.x, isInward);
    }
}

TEST_F(CameraMovementTest, TurnsNoFasterWhenTheGameDoes) {
    const float before = rig->heading;
    Time::SetScale(3);
    Input::Tell(Key::E, true);
    // At a game speed of 3, turning by game time would cover 0.9 seconds' worth instead of 0.3.
    stage.Run(0.3f);
    EXPECT_NEAR(rig->heading - before, 0.3f * movement->turnSpeed, 4);
}

TEST_F(CameraMovementTest, StopsAtTheEdgeOfTheWorldAndOfItsLens) {
    Input::Tell(Key::D, true);
    // A minute is ample to reach the limit. The position is held at exactly 60, so it can be
    // compared without a tolerance.
    stage.Run(60);
    EXPECT_EQ(seen->transform.Position().x, 60);
    EXPECT_GT(seen->transform.Position().z, 0) << "to the right as it is seen";
    Input::TellWheel(100);
    stage.Run(1);
    EXPECT_EQ(camera->fieldOfView, movement->zoomLimit.Min());
    Input::TellWheel(-100);
    stage.Run(1);
    EXPECT_EQ(camera->fieldOfView, movement->zoomLimit.Max());
}

// The keys of a zone come with the view, also when that is on its way elsewhere.
TEST_F(CameraMovementTest, TellsWhenAZoneIsInView) {
    int arrivals = 0;
    CameraControl::Instance().onMoveTargetToZoneStop += [&] { arrivals++; };
    for (bool isCentering : {false, true}) {
        if (isCentering) Signal<GameplayMobileEvent::CenterCameraOnObject>::Send(Vector3(0), 0.5f, false);
        Signal<GameplayMobileEvent::OnZonePreviewShown>::Send(Vector3(5, 0, 0), false);
        stage.Run(1);
        // The count runs on through both passes: 1 after the first and 2 after the second, so each
        // preview is reported exactly once.
        EXPECT_EQ(arrivals, 1 + isCentering);
    }
}

TEST_F(CameraMovementTest, ShowsABuildingBesideItsPanelAndComesBack) {
    // The panel begins at this screen x, so the whole building, three units to either side of its
    // middle, has to appear to the left of it.
    constexpr float LeftOfPanel = 700;
    auto select = [](float x) {
        Signal<GameplayMobileEvent::OnBuildingSelected>::Send({Vector3(x - 3, 0, 0), Vector3(x + 3, 0, 0)},
                                                              LeftOfPanel);
    };
    auto close = [] { Signal<GameplayMobileEvent::OnInteractingWithUpgrades>::Send(false); };
    for (float x : {5.0f, 75.0f}) {  // also at the edge of the board
        select(x);
        stage.Run(1);
        for (float side : {-3, 3}) {
            const float at = camera->WorldToScreen(Vector3(x + side, 0, 0)).x;
            EXPECT_TRUE(at > 0 && at < LeftOfPanel) << at;
        }
        EXPECT_LT(camera->fieldOfView, 16);
        const Vector3 first = seen->transform.Position();
        // The second building is almost where the first is and already in sight, so the view must
        // not move at all.
        select(x + 0.1f);
        stage.Run(1);
        EXPECT_EQ(seen->transform.Position(), first) << "he sees the next one well from here";
        close();
        stage.Run(1);
        // Closing leads back to the view from before the first selection, not to the one held when
        // the second was made.
        EXPECT_LT(glm::length(seen->transform.Position()), 0.01f) << x;
        EXPECT_EQ(camera->fieldOfView, 16);
    }
    // No frame runs between opening and closing, so the view must end exactly where it began.
    select(5);
    close();
    stage.Run(1);
    EXPECT_EQ(seen->transform.Position(), Vector3(0)) << "closed at once";
}

TEST_F(CameraMovementTest, StaysWhereNewLandIsInSight) {
    // This point is already in the picture, so neither place nor zoom may change.
    Signal<GameplayMobileEvent::OnZonePreviewShown>::Send(Vector3(3, 0, -2), false);
    stage.Run(1);
    EXPECT_EQ(seen->transform.Position(), Vector3(0));
    EXPECT_EQ(camera->fieldOfView, 16);
}

TEST_F(CameraMovementTest, LooksCloserWhileATowerIsInHandOfSomebodyWhoPlaysWithAFinger) {
    Signal<GameplayMobileEvent::StartBuildingPlacement>::Send(false);
    stage.Run(1);
    EXPECT_EQ(camera->fieldOfView, 16) << "the mouse hits small tiles, too";
    MessageRelay::Dispatch(GameplayMobileEvent::CancelBuildingPlacement);
    // One short touch is enough to mark the player as one who uses a finger; placements after it
    // zoom in.
    Input::TellTouch(1, TouchPhase::Began, {600, 100});
    stage.Frames(1);
    Input::TellTouch(1, TouchPhase::Ended, {600, 100});
    stage.Run(1);
    for (auto end : {GameplayMobileEvent::OnBuildingConfirm, GameplayMobileEvent::CancelBuildingPlacement}) {
        Signal<GameplayMobileEvent::StartBuildingPlacement>::Send(false);
        stage.Run(1);
        EXPECT_LT(camera->fieldOfView, 16);
        for (float x : {600.0f, 620.0f, 700.0f}) {  // he looks round
            Input::TellTouch(1, x == 600 ? TouchPhase::Began : TouchPhase::Moved, {x, 100});
            stage.Frames(2);
        }
        Input::TellTouch(1, TouchPhase::Ended, {700, 100});
        stage.Run(1);
        // Makes sure that the drag has moved the view, since the return to the origin would prove
        // nothing otherwise.
        EXPECT_GT(glm::length(seen->transform.Position()), 0.2f);
        MessageRelay::Dispatch(end);
        stage.Run(1);
        EXPECT_EQ(camera->fieldOfView, 16);
        EXPECT_LT(glm::length(seen->transform.Position()), 0.01f);
    }
    for (auto message :
         {GameplayMobileEvent::StartBuildingPlacement, GameplayMobileEvent::CancelBuildingPlacement,
          GameplayMobileEvent::StartBuildingPlacement, GameplayMobileEvent::OnBuildingConfirm}) {
        MessageRelay::Dispatch(message);
        // No time passes after the cancel, so the next card is taken while the view is still on
        // its way back. The zoom to return to must remain the original 16, not a value from in
        // between.
        if (message != GameplayMobileEvent::CancelBuildingPlacement) stage.Run(1);
    }
    EXPECT_EQ(camera->fieldOfView, 16) << "also when another card was taken in between";
}

TEST_F(CameraMovementTest, TwoFingersDoTheSameHoweverManyPicturesTheScreenShows) {
    // Each finger moves from 100 to 200 pixels from the middle, so the gap between them doubles
    // from 200 to 400 whatever the rate. The twist is in radians.
    auto spread = [&](int rate, float twist) {  // for a second, slowly
        camera->fieldOfView = 16;
        rig->heading = 0;
        for (int i = 0; i <= rate; i++) {
            const float part = static_cast<float>(i) / static_cast<float>(rate), turn = twist * part;
            const Vector2 half = (100 + 100 * part) * Vector2(std::cos(turn), std::sin(turn));
            const TouchPhase phase = i == 0 ? TouchPhase::Began : TouchPhase::Moved;
            Input::TellTouch(1, phase, Vector2(640, 360) - half);
            Input::TellTouch(2, phase, Vector2(640, 360) + half);
            Program::Frame(1.0f / static_cast<float>(rate));
        }
        for (int finger : {1, 2}) Input::TellTouch(finger, TouchPhase::Ended, {640, 360});
        // Read before the run below, so that nothing which happens after the release counts.
        const Vector2 view(camera->fieldOfView, rig->heading);
        stage.Run(1);
        return view;
    };
    const Vector2 few = spread(30, 1), many = spread(144, 1);
    EXPECT_LT(few.x, 15);
    EXPECT_GT(std::abs(few.y), 10);
    EXPECT_LT(glm::distance(few, many), 1) << many.x << ", " << many.y;
    // A twist of 0.1 is under 6 degrees and must leave the heading at exactly 0, while the full
    // radian above turns the view by more than 10.
    EXPECT_EQ(spread(5, 0.1f).y, 0) << "nobody parts them quite straight";
}

TEST(CameraEffect, ShakesTheViewWhenTheHeadquartersFalls) {
    Stage stage;
    RunPlayer player("GREENS");
    player.Prepare();
    Transform& eye = Camera::Main()->GetTransform();
    const OrbitRig& rig = *eye.object.Get<OrbitRig>();
    auto shift = [&] {  // from where the rig would hold it
        stage.Run(0.2f);
        // The rig holds the eye at its distance behind the target along the line of sight. Any gap
        // to that point is the shake, which must still be there 0.2 seconds after the blow.
        Vector3 rest = rig.target->transform.Position() - eye.Forward() * rig.distance;
        return glm::distance(eye.Position(), rest);
    };
    EXPECT_LT(shift(), 1e-3f);
    Services::GameRoundService().hq->ApplyDamage(1e7f, nullptr, 1, true);
    EXPECT_GT(shift(), 0.01f);
}

}  // namespace
}  // namespace keepfront
