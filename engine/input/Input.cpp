/*
 * Turns what the window tells into the state of one frame. The Tell methods only queue steps;
 * Update and GoOn let Hear take them in order, and Answer applies each to the keys, the mouse or a
 * finger. What can't happen in this frame goes back to the head of the queue for the next. The
 * questions read just the settled state, so their answers stay the same throughout a frame, save
 * for a press that Use has taken.
 */
#include "engine/input/Input.h"

#include "engine/core/ProcessState.h"

#include <algorithm>
#include <bitset>
#include <vector>

namespace keepfront {

// What a step comes to: nothing new, a change, or one that must wait for the next frame.
enum class Outcome { Nothing, Change, Later };

// Keys or buttons: those that are down, and what happened to them in this frame.
template <size_t Count>
struct Switches {
    std::bitset<Count> held, pressed, released;

    Outcome Turn(size_t index, bool down) {
        // A repeated press of something already down is dropped here, before the test for waiting,
        // so it never fills the queue. The bound also drops mouse buttons beyond the three that
        // are kept.
        if (index >= Count || held.test(index) == down) return Outcome::Nothing;
        // Press and release told together would hide the press from whoever asks for Held, so the
        // second change is put off.
        if (pressed.test(index) || released.test(index)) return Outcome::Later;
        held.set(index, down);
        (down ? pressed : released).set(index);
        return Outcome::Change;
    }
    void BeginFrame() {
        pressed.reset();
        released.reset();
    }
};

struct InputState {
    Switches<EnumItems<Key>().size()> keys;
    Switches<3> buttons;
    // mouse is the place in this frame, toldMouse the latest one told. Button and wheel steps come
    // without a place and take theirs from toldMouse.
    Vector2 mouse{}, toldMouse{};
    float wheel = 0;
    std::vector<Touch> touches;
    std::vector<InputStep> steps, told, later;
    std::vector<int> waiting;  // the devices whose next steps belong to the next frame
    bool simulatesMouse = true, mayClick = false;
    std::string pointer;
    Vector2 hotSpot{};
    Event<> onPointerChanged;
};
static ProcessState<InputState> state;

static size_t At(Key key) { return static_cast<size_t>(key); }

// -- asking ------------------------------------------------------------------------

Vector2 Input::MousePosition() { return state->mouse; }
// The bitset throws for a button outside 0 to 2.
bool Input::MouseHeld(int button) { return state->buttons.held.test(button); }
bool Input::MousePressed(int button) { return state->buttons.pressed.test(button); }
bool Input::MouseReleased(int button) { return state->buttons.released.test(button); }
bool Input::MayClick() { return state->mayClick; }
float Input::Wheel() { return state->wheel; }
bool Input::Held(Key key) { return state->keys.held.test(At(key)); }
bool Input::Pressed(Key key) { return state->keys.pressed.test(At(key)); }
bool Input::Released(Key key) { return state->keys.released.test(At(key)); }
// Just the press is taken back: Held still says yes, and Steps still lists it.
void Input::Use(Key key) { state->keys.pressed.reset(At(key)); }

// For an axis first those that push it down.
static std::span<const Key> KeysOf(std::string_view name) {
    static constexpr Key Horizontal[] = {Key::Left, Key::A, Key::Right, Key::D};
    static constexpr Key Vertical[] = {Key::Down, Key::S, Key::Up, Key::W};
    static constexpr Key Cancel[] = {Key::Escape};
    if (name == "Horizontal") return Horizontal;
    if (name == "Vertical") return Vertical;
    return name == "Cancel" ? std::span<const Key>(Cancel) : std::span<const Key>();
}

constexpr std::string_view WheelName = "Mouse ScrollWheel";
constexpr int WheelButton = 2;

float Input::Axis(std::string_view name) {
    if (name == WheelName) return Wheel();
    std::span<const Key> keys = KeysOf(name);
    // Only the axes have four keys, the first two for -1 and the last two for 1. Cancel and
    // unknown names give 0, and so do opposite keys held together.
    if (keys.size() < 4) return 0;
    return static_cast<float>((Held(keys[2]) || Held(keys[3])) - (Held(keys[0]) || Held(keys[1])));
}

bool Input::ButtonHeld(std::string_view name) {
    return name == WheelName ? MouseHeld(WheelButton) : std::ranges::any_of(KeysOf(name), Held);
}

bool Input::ButtonPressed(std::string_view name) {
    return name == WheelName ? MousePressed(WheelButton) : std::ranges::any_of(KeysOf(name), Pressed);
}

std::span<const InputStep> Input::Steps() { return state->steps; }
std::span<const Touch> Input::Touches() { return state->touches; }
bool Input::SimulatesMouse() { return state->simulatesMouse; }
void Input::SetSimulatesMouse(bool simulates) { state->simulatesMouse = simulates; }

void Input::SetPointer(const std::string& picture, Vector2 hotSpot) {
    if (state->pointer == picture && state->hotSpot == hotSpot) return;
    state->pointer = picture;
    state->hotSpot = hotSpot;
    state->onPointerChanged();
}

const std::string& Input::PointerPicture() { return state->pointer; }
Vector2 Input::PointerHotSpot() { return state->hotSpot; }
Event<>& Input::OnPointerChanged() { return state->onPointerChanged; }

// -- telling -----------------------------------------------------------------------

static void AddStep(const InputStep& step) {
    auto& told = state->told;
    // Moves of one pointer in a row shrink to the last. Any other step between them keeps them
    // apart, so a press still comes after the move that led to it.
    bool goesOn = step.kind == InputKind::Move && !told.empty() && told.back().kind == InputKind::Move &&
                  told.back().pointer == step.pointer;
    if (goesOn) told.pop_back();
    told.push_back(step);
}

void Input::Tell(Key key, bool down) {
    AddStep({.kind = down ? InputKind::KeyDown : InputKind::KeyUp, .key = key});
}

void Input::TellMouse(Vector2 position) {
    state->toldMouse = position;
    AddStep({.kind = InputKind::Move, .position = position});
}

void Input::TellMouseButton(int button, bool down) {
    // Buttons 0, 1 and 2 become pointers -1, -2 and -3, which leaves 0 and up to the fingers.
    // Answer turns them back the same way.
    AddStep({.kind = down ? InputKind::Press : InputKind::Release,
             .pointer = -1 - button,
             .position = state->toldMouse});
}

void Input::TellWheel(float steps) {
    AddStep({.kind = InputKind::Wheel, .position = state->toldMouse, .wheel = steps});
}

void Input::TellTouch(int fingerId, TouchPhase phase, Vector2 position, float radius) {
    InputKind kind = phase == TouchPhase::Began      ? InputKind::Press
                     : phase == TouchPhase::Ended    ? InputKind::Release
                     : phase == TouchPhase::Canceled ? InputKind::Cancel
                                                     : InputKind::Move;
    AddStep({.kind = kind, .pointer = fingerId, .position = position, .radius = radius});
}

void Input::ReleaseAll() {
    state->told.clear();  // what came in the same moment was meant for whoever has the focus now
    // Keys and buttons that aren't down need no check here, since Turn drops their steps. The
    // buttons get Cancel and not Release, so that a press cut short doesn't pass for a click.
    for (const auto& key : EnumItems<Key>()) Tell(key.value, false);
    for (int button = 0; button < 3; button++)
        AddStep({.kind = InputKind::Cancel, .pointer = -1 - button, .position = state->toldMouse});
    for (const Touch& one : state->touches)
        TellTouch(one.fingerId, TouchPhase::Canceled, one.position, one.radius);
}

// -- the frame ------------------------------------------------------------------------

static bool HasEnded(const Touch& touch) {
    return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
}

static Outcome MoveFinger(const InputStep& step) {
    auto touch = std::ranges::find(state->touches, step.pointer, &Touch::fingerId);
    if (touch == state->touches.end()) {
        // A finger counts from its press on. Moves and ends of one that isn't known, such as after
        // ReleaseAll has dropped its press from the queue, change nothing.
        if (step.kind != InputKind::Press) return Outcome::Nothing;
        state->touches.push_back(
            {.fingerId = step.pointer, .position = step.position, .radius = step.radius});
        state->mayClick = state->touches.size() == 1;
    } else {
        // Several moves may reach one frame, so the way is summed up; BeginFrame sets it back to
        // zero.
        touch->delta += step.position - touch->position;
        touch->position = step.position;
        touch->radius = step.radius;
        touch->phase = step.kind == InputKind::Release  ? TouchPhase::Ended
                       : step.kind == InputKind::Cancel ? TouchPhase::Canceled
                                                        : TouchPhase::Moved;
        if (step.kind == InputKind::Cancel) state->mayClick = false;
    }
    // The finger's own step is the one that gets listed, so the outcome of the button isn't
    // needed. toldMouse follows as well, or the next wheel step would jump back to the old place.
    if (state->simulatesMouse && step.pointer == 0) {
        state->mouse = state->toldMouse = step.position;
        if (step.kind != InputKind::Move) state->buttons.Turn(0, step.kind == InputKind::Press);
    }
    return Outcome::Change;
}

static Outcome Answer(const InputStep& step) {
    if (step.kind == InputKind::KeyDown || step.kind == InputKind::KeyUp)
        return state->keys.Turn(At(step.key), step.kind == InputKind::KeyDown);
    if (step.pointer >= 0) return MoveFinger(step);
    if (step.kind == InputKind::Wheel) state->wheel += step.wheel;
    if (step.kind != InputKind::Move && step.kind != InputKind::Wheel) {
        Outcome turned = state->buttons.Turn(-1 - step.pointer, step.kind == InputKind::Press);
        // Leaves before the mouse is moved: a button step that waits or changes nothing must not
        // shift the place in this frame.
        if (turned != Outcome::Change) return turned;
        // A release leaves mayClick alone, so that whoever sees the button go up can still ask
        // whether it was a click.
        if (step.kind != InputKind::Release) state->mayClick = step.kind == InputKind::Press;
    }
    state->mouse = step.position;
    return Outcome::Change;
}

// The mouse with all its buttons, all keys together, and each finger go on by themselves.
static int DeviceOf(const InputStep& step) {
    constexpr int Keyboard = -2, Mouse = -1;
    // Key steps carry the default pointer -1 and would pass for the mouse if they weren't sorted
    // out first.
    if (step.kind == InputKind::KeyDown || step.kind == InputKind::KeyUp) return Keyboard;
    return std::max(step.pointer, Mouse);
}

static void BeginFrame() {
    state->keys.BeginFrame();
    state->buttons.BeginFrame();
    state->wheel = 0;
    // An ended finger stays through the frame in which it ended and goes at the start of the next.
    // The same id can then begin anew.
    std::erase_if(state->touches, HasEnded);
    for (Touch& touch : state->touches) {
        touch.phase = TouchPhase::Stationary;
        touch.delta = {};
    }
    state->steps.clear();
}

static void Hear(bool withPresses) {
    using enum InputKind;
    BeginFrame();
    state->waiting.clear();
    for (const InputStep& step : state->told) {
        const int device = DeviceOf(step);
        const bool isNew = step.kind == Press || step.kind == KeyDown;
        // Once one step of a device waits, all that follow from it wait too, which keeps their
        // order. Say a press, a move and a release of the left button are told at once. Update
        // takes the press and holds the mouse there, so the other two wait; the next frame takes
        // both. Another press after them would wait for Update if that frame came from GoOn.
        const bool waits = std::ranges::count(state->waiting, device) || (isNew && !withPresses);
        const Outcome outcome = waits ? Outcome::Later : Answer(step);
        if (outcome == Outcome::Change) state->steps.push_back(step);
        if (outcome == Outcome::Later) state->later.push_back(step);
        // Where it is pressed or let go, a pointer stays in this frame.
        const bool stays = step.kind == Press || step.kind == Release || step.kind == Cancel;
        if (outcome == Outcome::Later || (outcome == Outcome::Change && stays))
            state->waiting.push_back(device);
    }
    // The waiting steps become the head of the queue, and whatever is told from now on lines up
    // behind them.
    std::swap(state->told, state->later);
    state->later.clear();
}

void Input::Update() { Hear(true); }
void Input::GoOn() { Hear(false); }

}  // namespace keepfront
