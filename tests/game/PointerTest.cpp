/*
 * Feeds raw mouse and touch input to the engine and checks which clicks reach two boxes in the
 * world, and which picture the pointer shows. The Pointer fixture writes every event of the boxes
 * into heard; a test tells Input what happens, lets frames pass and compares the lines. Input
 * takes effect only when frames run, so how many frames lie between two calls is part of each
 * case. Events told without a frame between them have to be handled together.
 */
#include "engine/Application.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "game/board/pointer/MouseCollisionManager.h"
#include "game/board/pointer/MouseCursorManager.h"
#include "game/data/signals/RunningGame.h"
#include "tests/game/BoardStage.h"

namespace keepfront {
namespace {

// Two boxes side by side before a camera, and the pointer between them.
struct Pointer : testing::Test {
    BoardStage stage;
    std::vector<std::string> heard;
    // Make already runs while the members are initialised, in the order of their declaration, so
    // the stage has to stand above these two.
    ClickableCollider *left = Make("left", -2), *right = Make("right", 2);
    Vector2 OnLeft{}, OnRight{};

    Pointer() {
        auto* camera = stage.Add<Camera>();
        camera->GetTransform().SetPosition({0, 0, -10});
        stage.Add<MouseCollisionManager>();
        // Projects the centres of the boxes onto the screen, which gives the right points only
        // once the camera has been moved to its place.
        OnLeft = Vector2(camera->WorldToScreen({-2, 0, 0}));
        OnRight = Vector2(camera->WorldToScreen({2, 0, 0}));
    }

    ClickableCollider* Make(const std::string& name, float x) {
        SceneObject* object = SceneObject::Create(name);
        object->transform.SetPosition({x, 0, 0});
        object->Add<BoxCollider>([](BoxCollider& box) { box.size = Vector3(3); });
        auto* made = object->Add<ClickableCollider>();
        // The capture copies the name; as a reference it would no longer be valid when the event
        // comes.
        made->OnDown += [=, this] { heard.push_back(name + " down"); };
        made->OnLeftClick += [=, this] { heard.push_back(name + " click"); };
        made->OnRightClick += [=, this] { heard.push_back(name + " right"); };
        return made;
    }

    // Lets three frames pass so that waiting input is handled, then hands over the lines and
    // empties the list. Each check therefore sees only what has happened since the one before.
    std::vector<std::string> Heard() {
        stage.Frames(3);
        return std::exchange(heard, {});
    }
    // The frames let the boxes notice the pointer before a test presses anything.
    void Move(Vector2 place) {
        Input::TellMouse(place);
        stage.Frames(3);
    }
};

using Lines = std::vector<std::string>;

TEST_F(Pointer, ClicksHoweverShortThePress) {
    Move(OnLeft);
    // Press and release arrive before the next frame, so looking only at the button's state once a
    // frame would miss the click.
    Input::TellMouseButton(0, true);
    Input::TellMouseButton(0, false);
    EXPECT_EQ(Heard(), (Lines{"left down", "left click"}));
    Input::TellMouseButton(1, true);
    Input::TellMouseButton(1, false);
    EXPECT_EQ(Heard(), Lines{"left right"});

    Input::TellMouseButton(0, true);
    // A mouse button may be held as long as one likes, unlike a touch, which has a time limit.
    stage.Run(2);
    Input::TellMouseButton(0, false);
    EXPECT_EQ(Heard(), (Lines{"left down", "left click"})) << "or how long";

    Input::TellMouseButton(0, true);
    Input::TellMouseButton(0, false);
    // The pointer is already over the other box when the frame runs, yet the click belongs to
    // where the button was pressed and released.
    Input::TellMouse(OnRight);
    EXPECT_EQ(Heard(), (Lines{"left down", "left click"})) << "or how soon he goes on";
}

TEST_F(Pointer, ForgetsAPressThatEndsElsewhere) {
    Move(OnLeft);
    Input::TellMouseButton(0, true);
    stage.Frames(1);
    Move(OnRight);
    Input::TellMouseButton(0, false);
    EXPECT_EQ(Heard(), Lines{"left down"});
    Move(OnLeft);
    // A release without a press before it must not complete the press that was given up on the
    // right.
    Input::TellMouseButton(0, false);
    EXPECT_EQ(Heard(), Lines{});

    RunningGame::Get().isPointerOverUI = [] { return true; };
    Input::TellMouseButton(0, true);
    Input::TellMouseButton(0, false);
    EXPECT_EQ(Heard(), Lines{}) << "the interface lies above the world";
}

TEST_F(Pointer, ClicksNothingWhenItIsDrawn) {
    // Far enough on the screen to count as drawing instead of clicking.
    Vector2 aside(40, 0);
    Move(OnLeft);
    Input::TellMouseButton(0, true);
    // Move lets frames pass, so the detour is really seen and not lost between two positions.
    Move(OnLeft + aside);
    Move(OnLeft);
    Input::TellMouseButton(0, false);
    EXPECT_EQ(Heard(), Lines{"left down"}) << "also when it comes back";
    Input::TellTouch(0, TouchPhase::Began, OnLeft);
    stage.Frames(1);
    Input::TellTouch(0, TouchPhase::Moved, OnLeft + aside);
    stage.Frames(1);
    Input::TellTouch(0, TouchPhase::Ended, OnLeft + aside);
    EXPECT_EQ(Heard(), Lines{"left down"});
}

TEST_F(Pointer, ClicksNothingWhenThePlayerLeavesTheWindow) {
    // Both entries take whether the player is back. Pause expects the opposite, so its argument is
    // turned round.
    const std::function<void(bool)> ways[] = {&Application::Focus,
                                              [](bool isBack) { Application::Pause(!isBack); }};
    for (const auto& turn : ways) {
        // 0 and 1 are mouse buttons, and 2 stands for a touch.
        for (int pointer : {0, 1, 2}) {
            auto press = [&](bool isDown) {
                const TouchPhase phase = isDown ? TouchPhase::Began : TouchPhase::Ended;
                pointer == 2 ? Input::TellTouch(0, phase, OnLeft) : Input::TellMouseButton(pointer, isDown);
            };
            Move(OnLeft);
            press(true);
            stage.Frames(3);
            turn(false);
            // The right button reports no "down" line, while the left one and a touch do. Dropping
            // it lets all three share one expectation.
            std::erase(heard, "left down");
            EXPECT_EQ(Heard(), Lines{}) << pointer;
            turn(true);
            // The press began before the player left, so letting go after the return must not
            // count as a click.
            press(false);
            EXPECT_EQ(Heard(), Lines{}) << pointer;
            press(true);
            press(false);
            // Only the last line is compared, because a "down" line comes before it for all but
            // the right button. It shows that a new press works normally again.
            EXPECT_EQ(Heard().back(), pointer == 1 ? "left right" : "left click");
        }
    }
}

TEST_F(Pointer, TapsOnlyWithOneFinger) {
    using enum TouchPhase;
    // Covers all four orders: who touches first and who is lifted last. Finger 0 is over the left
    // box and finger 1 over the right one.
    for (int first : {0, 1}) {
        for (int last : {0, 1}) {
            for (int finger : {first, 1 - first}) {
                Input::TellTouch(finger, Began, finger == 0 ? OnLeft : OnRight);
                stage.Frames(2);
            }
            for (int finger : {1 - last, last}) {
                Input::TellTouch(finger, Ended, finger == 0 ? OnLeft : OnRight);
                stage.Frames(2);
            }
            // Only the first finger is reported as down, and neither gets a click, whichever
            // leaves last.
            EXPECT_EQ(Heard(), Lines{first == 0 ? "left down" : "right down"}) << last << " goes last";
        }
    }
    // After both fingers are gone a single one can tap again, so nothing of the earlier gesture
    // may linger.
    for (TouchPhase phase : {Began, Ended}) Input::TellTouch(0, phase, OnLeft);
    EXPECT_EQ(Heard(), (Lines{"left down", "left click"}));
}

// However slow the pictures are, and wherever the mouse was left: here over a key.
TEST_F(Pointer, TapsOnlyWithAShortTouch) {
    // Says the pointer is over the interface whenever there is no touch, as if the mouse rested
    // there. A tap must not be refused because of it.
    RunningGame::Get().isPointerOverUI = [] { return Input::Touches().empty(); };
    for (float picture : {1.0f / 60, 0.1f, 0.2f}) {
        // The limit lies at 0.2 seconds. The long touch gets two more pictures on top, 0.61
        // seconds at the slowest rate, so that it stays too long even when time is seen in coarse
        // steps.
        for (float seconds : {0.05f, 0.19f, 0.21f + 2 * picture}) {
            // Shifts the start through the length of one picture, since a touch can begin at any
            // moment between two of them.
            for (float began = 0; began < picture; began += 0.01f) {
                float now = 0;
                // Draws until the given time is reached, and nothing if it has already passed.
                // With pictures of 0.2 s, a touch from 0.01 to 0.06 begins and ends without one
                // between.
                auto draw = [&](float until) {
                    for (; now < until; now += picture) Program::Frame(picture);
                };
                draw(began);
                Input::TellTouch(0, TouchPhase::Began, OnRight);
                draw(began + seconds);
                Input::TellTouch(0, TouchPhase::Ended, OnRight);
                EXPECT_EQ(Heard(),
                          seconds < 0.2f ? (Lines{"right down", "right click"}) : Lines{"right down"})
                    << fmt::format("after {} s, {} s long, in pictures of {} s", began, seconds, picture);
            }
        }
    }
}

TEST_F(Pointer, ShowsWhatAClickWouldDo) {
    MouseCursorManager& cursor = *MouseCursorManager::Instance();
    cursor.cursoZoneSlot = "slot";
    cursor.cursorZone = "zone";
    cursor.SetCursor(CursorType::ZoneSlot, true);
    ZoneBasement& cell = ZoneManager::Instance()->GetZoneBasementByNormalizedPos({1, 0});
    // The callbacks are called directly, with no real pointer over the cell. Entering it changes
    // the picture from the slot to the zone, and leaving it must bring the slot back.
    ZoneManager::Instance()->onZoneBasementHoverInCallback(cell);
    EXPECT_EQ(Input::PointerPicture(), "zone");
    ZoneManager::Instance()->onZoneBasementHoverOutCallback(cell);
    EXPECT_EQ(Input::PointerPicture(), "slot");
    EXPECT_EQ(Input::PointerHotSpot(), Vector2(32));
    cursor.SetCursor(CursorType::Arrow, true);
    // The hot spot differs between the pictures, 32 for the slot and 6 for the arrow, so it can
    // tell them apart.
    EXPECT_EQ(Input::PointerHotSpot(), Vector2(6));

    auto sea = Template::FromText(R"({"components": [{"type": "ClickableCollider"},
                                     {"type": "EmptyCollider", "clickableCollider": "."}]})",
                                  "Sea");
    cursor.SetCursor(CursorType::Block);
    // Hovering over this object has to end with the arrow's hot spot, although Block was asked for
    // just before.
    sea->Instantiate(nullptr)->Get<ClickableCollider>()->Hover();
    EXPECT_EQ(Input::PointerHotSpot(), Vector2(6));
}

}  // namespace
}  // namespace keepfront
