/*
 * Turns names in the interface tree, or places on the screen or the board, into faked mouse, touch
 * and key input, and runs the frames in which the game answers it. A path goes through Find to an
 * object, from there to the middle of its rectangle on the screen, and then to Click. Input and
 * the program are shared by the whole process, so nothing happens between two calls unless one of
 * them runs frames. The scripts at the end chain waiting and pressing, and they must be called in
 * the order of a run, since each one expects the view that the one before leads to.
 */
#include "tools/FingerPlayer.h"

#include "engine/Application.h"
#include "engine/Program.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "ui/toolkit/UICamera.h"
#include "ui/toolkit/controls/SelectableFeedback.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

constexpr float Frame = 1.0f / 30;

// Looks through the whole canvas for an active object with the first name, then follows the rest
// of the path below it: "Menu/NewGame" splits into "Menu" and "NewGame". The walk doesn't stop at
// a match, so of several the last one visited is returned.
SceneObject* FingerPlayer::Find(const std::string& path) {
    SceneObject* found = nullptr;
    size_t slash = path.find('/');
    // Without a slash the first name is the whole path and the rest is empty, which means the
    // object itself.
    std::string first = path.substr(0, slash), rest = slash == path.npos ? "" : path.substr(slash + 1);
    ViewManager::Instance().MainUICanvas().GetObject().Walk([&](SceneObject& one) {
        if (one.name != first || !one.IsActive()) return;
        Transform* whole = rest.empty() ? &one.transform : one.transform.Find(rest);
        if (whole && whole->object.IsActive()) found = &whole->object;
    });
    return found;
}

// The pointer rests on the place for two frames before the button goes down. Down and up are told
// before the same frame, and three more frames let the game answer.
static void Click(const Vector2& place) {
    Input::TellMouse(place);
    Program::Frame(Frame);
    Program::Frame(Frame);
    Input::TellMouseButton(0, true);
    Input::TellMouseButton(0, false);
    for (int i = 0; i < 3; i++) Program::Frame(Frame);
}

void FingerPlayer::Press(const std::string& path) {
    SceneObject* target = Find(path);
    if (!target) throw std::runtime_error("nobody sees " + path);
    Press(*target);
}

// Halfway between two opposite corners lies the middle, even when the rectangle is turned. The
// target must have a RectTransform.
Vector2 FingerPlayer::MiddleOf(const SceneObject& target) {
    auto corners = target.Get<RectTransform>()->WorldCorners();
    return UICamera::ToScreen((corners[0] + corners[2]) / 2.0f);
}

// Asks for the first thing hit, and accepts one inside the target too, so a label on a key doesn't
// count as covering it.
bool FingerPlayer::IsOnTop(const SceneObject& target) {
    auto hits = EventSystem::RaycastAll(MiddleOf(target));
    return !hits.empty() && hits[0].object->transform.IsChildOf(target.transform);
}

// Checks before any input is told, so a covered target raises the error without anything being
// pressed. The second raycast is there to name what lies on top.
void FingerPlayer::Press(SceneObject& target) {
    if (!IsOnTop(target)) {
        auto hits = EventSystem::RaycastAll(MiddleOf(target));
        throw std::runtime_error(target.name + " lies under " +
                                 (hits.empty() ? "nothing" : hits[0].object->name));
    }
    Click(MiddleOf(target));
}

void FingerPlayer::PressInAllWays(const std::string& path) {
    SceneObject& target = *Find(path);
    const Vector2 place = MiddleOf(target);
    const auto* lamp = target.Get<SelectableFeedback>();
    // Asked before the frames below run, so the answer belongs to the moment of the call.
    const bool answersReturn = lamp && lamp->IsNextStep();
    Input::TellMouse(place);
    Program::Frame(Frame);
    Program::Frame(Frame);
    // Return goes down in the first round and up in the second, while mouse and finger do a full
    // press in both.
    for (bool isReturnDown : {true, false}) {
        Input::TellMouseButton(0, true);
        Input::TellMouseButton(0, false);
        for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) Input::TellTouch(1, phase, place);
        if (answersReturn) Input::Tell(Key::Return, isReturnDown);
        Program::Frame(Frame);
    }
    Program::Frame(Frame);
}

// A missing object or one without a Selectable gives false. Whether something covers it isn't
// asked here; Press does that.
bool FingerPlayer::CanPress(const std::string& path) {
    SceneObject* target = Find(path);
    auto* control = target ? target->Get<Selectable>() : nullptr;
    return control && control->IsInteractable();
}

void FingerPlayer::PressScreen(const Vector2& place) { Click(place); }
void FingerPlayer::PressWorld(const Vector3& place) { Click(Vector2(Camera::Main()->WorldToScreen(place))); }

void FingerPlayer::Type(int key) {
    Input::Tell(static_cast<Key>(key), true);
    Program::Frame(Frame);
    Input::Tell(static_cast<Key>(key), false);
    Program::Frame(Frame);
}

// Counts game time, not real time: Wait(Frame) runs exactly one frame. A failure of the game is
// raised after the last of the frames, and even Wait(0) looks for one.
void FingerPlayer::Wait(float seconds) {
    for (float time = 0; time < seconds; time += Frame) Program::Frame(Frame);
    if (std::string failure = Application::Failure(); !failure.empty()) throw std::runtime_error(failure);
}

// Looks before it waits, so a view that is already there costs no frame. Waiting goes through
// Wait, so that a game that failed raises its own error and not "never came".
void FingerPlayer::WaitFor(const std::string& path, float seconds) {
    for (float time = 0; !Find(path); time += Frame) {
        if (time > seconds) throw std::runtime_error(path + " never came");
        Wait(Frame);
    }
}

void FingerPlayer::BeginRun() {
    WaitFor("TitleView");
    Wait(1);
    Press("Menu/NewGame");
    WaitFor("CharacterSelectionView");
    Wait(0.5f);
    Press("Navigation/Start/Key");
    WaitFor("ZoneExpansionView");
    Wait(2);
}

void FingerPlayer::PlaceZone() {
    // Turns at most four times and stops as soon as the confirm key would answer.
    for (int turn = 0; turn < 4 && !CanPress("Decide/Ftue_Btn_Confirm"); turn++)
        Press("Decide/Ftue_Btn_Rotate");
    Press("Decide/Ftue_Btn_Confirm");
}

void FingerPlayer::FightToTheCrates() {
    WaitFor("SendWaveView");
    Wait(2);
    Press("SendWaveView/Send");
    // A wave is given 240 seconds of game time, since the usual 20 are meant for views that open
    // soon.
    WaitFor("WaveEndView/Content/Continue", 240);
    Wait(0.5f);
    Press("WaveEndView/Content/Continue");
    Wait(1);
}

}  // namespace keepfront
