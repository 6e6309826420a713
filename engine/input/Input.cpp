#include "engine/input/Input.h"

#include "engine/core/ProcessState.h"

#include <algorithm>
#include <bitset>
#include <vector>

namespace keepfront {

// Keys or buttons: those that are down, and what happened to them in this frame.
template <size_t Count>
struct Switches {
    std::bitset<Count> held, pressed, released;
    std::bitset<Count> toldPressed, toldReleased;

    void Tell(size_t index, bool down) {
        if (index < Count) (down ? toldPressed : toldReleased).set(index);
    }

    // A press and its release between two frames are both seen in the next.
    void Update() {
        pressed = toldPressed & ~held;
        released = toldReleased & (held | pressed);
        held = (held | toldPressed) & ~toldReleased;
        toldPressed.reset();
        toldReleased.reset();
    }
};

struct InputState {
    Switches<EnumItems<Key>().size()> keys;
    Switches<3> buttons;
    Vector2 mouse{}, toldMouse{};
    float wheel = 0, toldWheel = 0;
    std::vector<Touch> touches, told;
    bool simulatesMouse = true;
    std::string pointer;
    Vector2 hotSpot{};
    Event<> onPointerChanged;
};
static ProcessState<InputState> state;

static size_t At(Key key) { return static_cast<size_t>(key); }

// -- asking ------------------------------------------------------------------------

Vector2 Input::MousePosition() { return state->mouse; }
bool Input::MouseHeld(int button) { return state->buttons.held.test(button); }
bool Input::MousePressed(int button) { return state->buttons.pressed.test(button); }
bool Input::MouseReleased(int button) { return state->buttons.released.test(button); }
float Input::Wheel() { return state->wheel; }
bool Input::Held(Key key) { return state->keys.held.test(At(key)); }
bool Input::Pressed(Key key) { return state->keys.pressed.test(At(key)); }
bool Input::Released(Key key) { return state->keys.released.test(At(key)); }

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
    if (keys.size() < 4) return 0;
    return static_cast<float>((Held(keys[2]) || Held(keys[3])) - (Held(keys[0]) || Held(keys[1])));
}

bool Input::ButtonHeld(std::string_view name) {
    return name == WheelName ? MouseHeld(WheelButton) : std::ranges::any_of(KeysOf(name), Held);
}

bool Input::ButtonPressed(std::string_view name) {
    return name == WheelName ? MousePressed(WheelButton) : std::ranges::any_of(KeysOf(name), Pressed);
}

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

void Input::Tell(Key key, bool down) { state->keys.Tell(At(key), down); }
void Input::TellMouse(Vector2 position) { state->toldMouse = position; }
void Input::TellMouseButton(int button, bool down) { state->buttons.Tell(button, down); }
void Input::TellWheel(float steps) { state->toldWheel += steps; }

void Input::TellTouch(int fingerId, TouchPhase phase, Vector2 position, float radius) {
    state->told.push_back({.fingerId = fingerId, .phase = phase, .position = position, .radius = radius});
    if (!state->simulatesMouse || fingerId != 0) return;
    TellMouse(position);
    if (phase == TouchPhase::Began) TellMouseButton(0, true);
    if (phase == TouchPhase::Ended || phase == TouchPhase::Canceled) TellMouseButton(0, false);
}

void Input::ReleaseAll() {
    state->keys.toldReleased.set();
    state->buttons.toldReleased.set();
    for (const Touch& touch : state->touches) {
        TellTouch(touch.fingerId, TouchPhase::Canceled, touch.position, touch.radius);
    }
}

static bool HasEnded(const Touch& touch) {
    return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
}

// A finger shows one phase a frame: its beginning is never skipped, its end waits for the next frame if need
// be.
static void UpdateTouches() {
    std::erase_if(state->touches, HasEnded);
    for (Touch& touch : state->touches) {
        touch.phase = TouchPhase::Stationary;
        touch.delta = {};
    }
    std::vector<Touch> later;
    for (const Touch& told : std::exchange(state->told, {})) {
        auto touch = std::ranges::find(state->touches, told.fingerId, &Touch::fingerId);
        if (touch == state->touches.end()) {
            if (told.phase == TouchPhase::Began) state->touches.push_back(told);
        } else if (HasEnded(*touch) ||
                   (touch->phase == TouchPhase::Began && told.phase != TouchPhase::Moved)) {
            later.push_back(told);
        } else {
            touch->delta += told.position - touch->position;
            touch->position = told.position;
            touch->radius = told.radius;
            if (touch->phase != TouchPhase::Began) touch->phase = told.phase;
        }
    }
    state->told = std::move(later);
}

void Input::Update() {
    state->keys.Update();
    state->buttons.Update();
    state->mouse = state->toldMouse;
    state->wheel = std::exchange(state->toldWheel, 0.0f);
    UpdateTouches();
}

}  // namespace keepfront
