#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Event.h"
#include "engine/core/Math.h"

#include <span>
#include <string>
#include <string_view>

namespace keepfront {

ENUM(Key, A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z, Digit0, Digit1,
     Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, Left, Right, Up, Down, Escape, Return,
     KeypadEnter, Space, Tab, Backspace, Delete, Home, End, PageUp, PageDown, LeftShift, RightShift,
     LeftControl, RightControl, LeftAlt, RightAlt, Plus, Minus, F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11,
     F12)

ENUM(TouchPhase, Began, Moved, Stationary, Ended, Canceled)

struct Touch {
    int fingerId = 0;
    TouchPhase phase = TouchPhase::Began;
    Vector2 position{};
    Vector2 delta{};  // since the last frame
    float radius = 0;
    float altitudeAngle = Pi / 2;
};

ENUM(InputKind, Move, Press, Release, Cancel, Wheel, KeyDown, KeyUp)

// One thing that the player did with the mouse, a finger or a key.
struct InputStep {
    InputKind kind;
    int pointer = -1;  // -1 to -3 are the mouse's buttons, from 0 on fingers
    Vector2 position{};
    float wheel = 0, radius = 0;
    Key key{};
};

// What the player does, as it stands in this frame. Screen places are pixels from the lower left corner.
//
// Each key, button and finger goes down or up at most once in a frame, and a pointer that does so stays there
// for this frame. However short a click is, one frame sees the press and the next one the release; what its
// device did afterwards waits.
class Input {
public:
    static Vector2 MousePosition();
    static bool MouseHeld(int button);      // 0 left, 1 right, 2 middle
    static bool MousePressed(int button);   // went down in this frame
    static bool MouseReleased(int button);  // went up in this frame
    // Whether the press that lasts, or has just ended, is a click or may become one. It is none with a second
    // finger, nor when the player has left the window meanwhile.
    static bool MayClick();
    static float Wheel();

    static bool Held(Key key);
    static bool Pressed(Key key);
    static bool Released(Key key);
    static void Use(Key key);  // this press has been answered: nobody after this one sees it

    // "Horizontal" and "Vertical" from arrows and letters, -1 to 1; "Mouse ScrollWheel" from the wheel.
    static float Axis(std::string_view name);
    // The keys of an axis are buttons as well, and so is the wheel itself. "Cancel" is Escape, or the
    // device's back key.
    static bool ButtonHeld(std::string_view name);
    static bool ButtonPressed(std::string_view name);

    // All that happened in this frame, in its order. A finger that moves the mouse isn't told twice.
    static std::span<const InputStep> Steps();

    static std::span<const Touch> Touches();
    // The first finger also moves the mouse.
    static bool SimulatesMouse();
    static void SetSimulatesMouse(bool simulates);

    // The pointer's picture, and the pixel of it that points. Without a picture the system's own.
    static void SetPointer(const std::string& picture, Vector2 hotSpot = {});
    static const std::string& PointerPicture();
    static Vector2 PointerHotSpot();
    static Event<>& OnPointerChanged();

    // Told by the window, or by whoever plays in its place. It counts from the next frame on.
    static void Tell(Key key, bool down);
    static void TellMouse(Vector2 position);
    static void TellMouseButton(int button, bool down);
    static void TellWheel(float steps);
    static void TellTouch(int fingerId, TouchPhase phase, Vector2 position, float radius = 0);
    static void ReleaseAll();  // nobody will tell the rest: the player has left the window

    // Begins the first frame before a picture with all that was told, and the others with what waits. Only a
    // new press waits for the picture: it means what the player sees there.
    static void Update();
    static void GoOn();
};

}  // namespace keepfront
