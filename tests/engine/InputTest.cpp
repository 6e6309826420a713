/*
 * Checks how messages told to Input between frames come out as state that the world can read frame
 * by frame. The Tell functions and TellInput, which takes SDL events, put messages in;
 * stage.Frames(1) then makes the next portion visible to queries such as Pressed, Held and
 * Touches. Because a frame shows just a portion, several tests tell a whole gesture first and then
 * step through it.
 */
#include "engine/input/Input.h"
#include "engine/platform/SdlInput.h"
#include "tests/Stage.h"

namespace keepfront {

TEST(Input, APressAndItsReleaseBetweenTwoFramesAreSeenOneAfterTheOther) {
    Stage stage;
    // Press and release of one key cannot share a frame: the first frame shows the press, the
    // second the release. The mouse button gets no release here, so it stays held through both.
    Input::Tell(Key::Space, true);
    Input::Tell(Key::Space, false);
    Input::TellMouseButton(0, true);
    stage.Frames(1);
    EXPECT_TRUE(Input::Pressed(Key::Space) && Input::Held(Key::Space) && !Input::Released(Key::Space));
    EXPECT_TRUE(Input::MousePressed(0) && Input::MouseHeld(0));
    stage.Frames(1);
    EXPECT_TRUE(Input::Released(Key::Space) && !Input::Held(Key::Space));
    EXPECT_FALSE(Input::Pressed(Key::Space) || Input::MousePressed(0));
    EXPECT_TRUE(Input::MouseHeld(0));
    Input::Tell(Key::LeftShift, true);
    // ReleaseAll also takes back the Shift press that no frame has shown yet, while the mouse
    // button, already seen as held, gets a proper release.
    Input::ReleaseAll();
    stage.Frames(1);
    EXPECT_FALSE(Input::Pressed(Key::LeftShift)) << "the desktop has taken the focus with it";
    EXPECT_TRUE(Input::MouseReleased(0));
    EXPECT_FALSE(Input::Released(Key::A)) << "what wasn't held isn't released";
}

TEST(Input, NoQuickClickIsLostNorMovedElsewhere) {
    Stage stage;
    for (float x : {10.0f, 20.0f}) {
        Input::TellMouse({x, 0});
        Input::TellMouseButton(0, true);
        Input::TellMouseButton(0, false);
    }
    // This last move must not overtake the waiting clicks: the four frames still report the places
    // where the buttons went down and up, 10 and 20, and not 90.
    Input::TellMouse({90, 0});
    std::string seen;
    for (int i = 0; i < 4; i++) {
        stage.Frames(1);
        seen += fmt::format("{}{}{:g} ", Input::MouseReleased(0) ? "up " : "",
                            Input::MousePressed(0) ? "down " : "", Input::MousePosition().x);
    }
    EXPECT_EQ(seen, "down 10 up 10 down 20 up 20 ");
}

TEST(Input, AFingerShowsItsBeginningItsWayAndItsEnd) {
    Stage stage;
    Input::TellTouch(0, TouchPhase::Began, {10, 10});
    Input::TellTouch(0, TouchPhase::Moved, {14, 10});
    Input::TellTouch(0, TouchPhase::Ended, {14, 10});
    std::vector<TouchPhase> phases;
    // Three messages give two phases: the move gets no frame of its own between beginning and end,
    // and the third frame finds no finger left.
    for (int i = 0; i < 3; i++) {
        stage.Frames(1);
        for (const Touch& touch : Input::Touches()) phases.push_back(touch.phase);
    }
    EXPECT_EQ(phases, (std::vector{TouchPhase::Began, TouchPhase::Ended}));

    Input::TellTouch(1, TouchPhase::Began, {0, 0});
    stage.Frames(1);
    Input::TellTouch(1, TouchPhase::Moved, {3, 4});
    stage.Frames(1);
    EXPECT_EQ(Input::Touches()[0].delta, Vector2(3, 4));
    // Nothing was told since the last frame, so the finger remains in the list, but as Stationary.
    stage.Frames(1);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Stationary);
    Input::ReleaseAll();
    stage.Frames(1);
    // A finger that is cut off stays for one more frame as Canceled, so that its user can let go,
    // and is gone in the one after.
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Canceled);
    stage.Frames(1);
    EXPECT_TRUE(Input::Touches().empty());
}

TEST(Input, AFingerAndAPenPressOnceThoughTheSystemTellsOfAMouseAsWell) {
    // SDL marks a mouse event that it made from a touch with SDL_TOUCH_MOUSEID. Both events of a
    // pair are told before the frame, and just one press may come of them.
    for (auto [asMouse, asFinger] : {std::pair(SDL_TOUCH_MOUSEID, SDL_TouchID(8)), {Uint32(-2), -2}}) {
        Stage stage;
        SDL_Event mouse{}, finger{};
        // SDL_Event is a union whose members all begin with the type, so setting the whole member
        // also sets mouse.type.
        mouse.button = {.type = SDL_MOUSEBUTTONDOWN, .which = asMouse, .button = SDL_BUTTON_LEFT};
        finger.tfinger = {.type = SDL_FINGERDOWN, .touchId = asFinger};
        TellInput(mouse, {100, 100}, 1);
        TellInput(finger, {100, 100}, 1);
        stage.Frames(1);
        EXPECT_EQ(std::ranges::count(Input::Steps(), InputKind::Press, &InputStep::kind), 1) << asFinger;
    }
}

TEST(Input, NamesStandForKeysAndTheWheel) {
    Stage stage;
    Input::Tell(Key::A, true);
    Input::Tell(Key::Escape, true);
    Input::TellWheel(1.5f);
    Input::TellMouseButton(2, true);
    stage.Frames(1);
    EXPECT_EQ(Input::Axis("Horizontal"), -1);
    EXPECT_EQ(Input::Axis("Mouse ScrollWheel"), 1.5f);
    for (const char* name : {"Horizontal", "Cancel", "Mouse ScrollWheel"})
        EXPECT_TRUE(Input::ButtonPressed(name) && Input::ButtonHeld(name)) << name;
    // A pulls the axis to -1 and Right to +1, which add up to 0.
    Input::Tell(Key::Right, true);
    stage.Frames(1);
    EXPECT_EQ(Input::Axis("Horizontal"), 0) << "both ways at once";
    EXPECT_EQ(Input::Axis("Mouse ScrollWheel"), 0);
    // One name has two meanings here: as an axis it is the wheel's turn, which lasts one frame; as
    // a button it is mouse button 2, which stays held.
    EXPECT_TRUE(Input::ButtonHeld("Mouse ScrollWheel")) << "it is still pressed down";
    EXPECT_FALSE(Input::ButtonPressed("Cancel") || Input::ButtonHeld("Vertical"));
}

// What the system tells of one key: its place on the keyboard, what the layout has there, what else is held.
struct SystemKey {
    SDL_Scancode place;
    SDL_Keycode printed;
    uint16_t held = KMOD_NONE;
    uint32_t type = SDL_KEYDOWN;
};

TEST(Input, KeysArePlacesOnTheKeyboardAndWithAModifierTheyBelongToTheSystem) {
    // Shift is told together with its release, since whether it was meant as a key depends on what
    // comes between: alone it counts, with Alt before or after it nothing is pressed.
    constexpr SystemKey shift{SDL_SCANCODE_LSHIFT, SDLK_LSHIFT, KMOD_LSHIFT},
        shiftUp{SDL_SCANCODE_LSHIFT, SDLK_LSHIFT, KMOD_NONE, SDL_KEYUP};
    struct Case {
        const char* what;
        std::vector<SystemKey> told;
        std::string pressed;
    };
    // The place on the keyboard decides, whatever the layout prints there, except that a key
    // printed as Escape counts as Escape. Caps Lock and Num Lock don't make a shortcut; Alt and
    // Control do, and then no key is pressed.
    const Case cases[] = {
        {"R on a Russian keyboard", {{SDL_SCANCODE_R, 0x43A}}, "R"},
        {"Q on a French keyboard", {{SDL_SCANCODE_Q, SDLK_a}}, "Q"},
        {"digits on a French keyboard",
         {{SDL_SCANCODE_1, SDLK_AMPERSAND}, {SDL_SCANCODE_0, 0xE0}},
         "Digit0 Digit1"},
        {"another key as Escape", {{SDL_SCANCODE_CAPSLOCK, SDLK_ESCAPE}}, "Escape"},
        {"with Caps Lock and Num Lock", {{SDL_SCANCODE_R, SDLK_r, KMOD_CAPS | KMOD_NUM}}, "R"},
        {"Alt and Return", {{SDL_SCANCODE_RETURN, SDLK_RETURN, KMOD_LALT}}, ""},
        {"Control and S", {{SDL_SCANCODE_S, SDLK_s, KMOD_RCTRL}}, ""},
        {"Shift alone", {shift, shiftUp}, "LeftShift"},
        {"Shift, then Alt", {shift, {SDL_SCANCODE_LALT, SDLK_LALT, KMOD_LALT | KMOD_LSHIFT}, shiftUp}, ""},
        {"Alt, then Shift", {{SDL_SCANCODE_LSHIFT, SDLK_LSHIFT, KMOD_LALT | KMOD_LSHIFT}, shiftUp}, ""},
    };
    for (const Case& one : cases) {
        Stage stage;
        for (const SystemKey& key : one.told) {
            SDL_Event event{};
            event.type = key.type;
            event.key.keysym = {.scancode = key.place, .sym = key.printed, .mod = key.held};
            TellInput(event, {100, 100}, 1);
        }
        stage.Frames(1);
        std::string pressed;
        // Names are collected in the order of the Key enumeration, not in that of telling: 1 was
        // told before 0, yet "Digit0 Digit1" is expected.
        for (auto& [key, name] : EnumItems<Key>()) {
            if (Input::Pressed(key)) pressed += (pressed.empty() ? "" : " ") + std::string(name);
        }
        EXPECT_EQ(pressed, one.pressed) << one.what;
    }
}

}  // namespace keepfront
