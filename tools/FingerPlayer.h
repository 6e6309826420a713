#pragma once

#include "engine/scene/SceneObject.h"

#include <string>

namespace keepfront {

// Plays the game as a person does: presses what it sees, by the names that the templates give it,
// "Menu/NewGame". What lies under something else, or can't be seen, can't be pressed: that raises an error.
class FingerPlayer {
public:
    static void Press(const std::string& path);
    static void Press(SceneObject& target);
    // By mouse, finger and, if the lamp shines on it, Return in the same frame, and by mouse again in the
    // next one.
    static void PressInAllWays(const std::string& path);
    static Vector2 MiddleOf(const SceneObject& target);  // on the screen
    static bool IsOnTop(const SceneObject& target);      // in its middle
    static bool CanPress(const std::string& path);       // a control that would answer
    static void PressWorld(const Vector3& place);
    static void PressScreen(const Vector2& place);  // whatever is there
    static void Type(int key);                      // a Key

    // Nothing when it isn't there, or not active.
    static SceneObject* Find(const std::string& path);
    static void WaitFor(const std::string& path, float seconds = 20);
    static void Wait(float seconds);

    // From the title, with the hero and the difficulty that are offered, to the first zone in hand.
    static void BeginRun();
    static void PlaceZone();  // where it is shown, turned until it fits
    static void FightToTheCrates();
};

}  // namespace keepfront
