#include "engine/platform/SdlInput.h"

#include "engine/core/ProcessState.h"
#include "engine/input/Input.h"
#include "engine/platform/X11Keys.h"

namespace keepfront {

// Letters and digits are places on the keyboard, the same in each layout. All others are what the system
// calls them.
static std::optional<Key> KeyOf(const SDL_Keysym& pressed) {
    auto from = [&](SDL_Scancode first, Key key) {
        return static_cast<Key>(static_cast<int>(key) + pressed.scancode - first);
    };
    if (pressed.scancode >= SDL_SCANCODE_A && pressed.scancode <= SDL_SCANCODE_Z)
        return from(SDL_SCANCODE_A, Key::A);
    if (pressed.scancode == SDL_SCANCODE_0) return Key::Digit0;  // stands behind the 9
    if (pressed.scancode >= SDL_SCANCODE_1 && pressed.scancode <= SDL_SCANCODE_9)
        return from(SDL_SCANCODE_1, Key::Digit1);
    if (pressed.scancode >= SDL_SCANCODE_F1 && pressed.scancode <= SDL_SCANCODE_F12)
        return from(SDL_SCANCODE_F1, Key::F1);
    switch (pressed.sym) {
        case SDLK_LEFT:
            return Key::Left;
        case SDLK_RIGHT:
            return Key::Right;
        case SDLK_UP:
            return Key::Up;
        case SDLK_DOWN:
            return Key::Down;
        case SDLK_AC_BACK:
        case SDLK_ESCAPE:
            return Key::Escape;
        case SDLK_RETURN:
            return Key::Return;
        case SDLK_KP_ENTER:
            return Key::KeypadEnter;
        case SDLK_SPACE:
            return Key::Space;
        case SDLK_TAB:
            return Key::Tab;
        case SDLK_BACKSPACE:
            return Key::Backspace;
        case SDLK_DELETE:
            return Key::Delete;
        case SDLK_HOME:
            return Key::Home;
        case SDLK_END:
            return Key::End;
        case SDLK_PAGEUP:
            return Key::PageUp;
        case SDLK_PAGEDOWN:
            return Key::PageDown;
        case SDLK_LSHIFT:
            return Key::LeftShift;
        case SDLK_RSHIFT:
            return Key::RightShift;
        case SDLK_LCTRL:
            return Key::LeftControl;
        case SDLK_RCTRL:
            return Key::RightControl;
        case SDLK_LALT:
            return Key::LeftAlt;
        case SDLK_RALT:
            return Key::RightAlt;
        case SDLK_PLUS:
        case SDLK_KP_PLUS:
            return Key::Plus;
        case SDLK_MINUS:
        case SDLK_KP_MINUS:
            return Key::Minus;
        default:
            return {};
    }
}

// With a modifier that the game doesn't know, a key belongs to the system: Alt and Return, Control and S. So
// does Shift with another key, which may come after it: by itself it counts once it is let go.
static ProcessState<bool> isShiftAlone;

static void TellKey(const SDL_KeyboardEvent& event) {
    if (event.repeat) return;
    std::optional<Key> key = KeyOf(event.keysym);
    const bool isDown = event.type == SDL_KEYDOWN;
    const bool isForSystem = isDown && event.keysym.mod & (KMOD_CTRL | KMOD_ALT | KMOD_GUI);
    const bool isShift = key == Key::LeftShift || key == Key::RightShift;
    if (isDown) *isShiftAlone = isShift && !isForSystem;
    if (isShift ? isDown || !*isShiftAlone : isForSystem || !key) return;
    if (isShift) Input::Tell(*key, true);
    Input::Tell(*key, isDown);
}

std::string PrintedOn(Key letter) {
    const int place = static_cast<int>(letter) - static_cast<int>(Key::A);
    SDL_Keycode printed = SDL_GetKeyFromScancode(static_cast<SDL_Scancode>(SDL_SCANCODE_A + place));
    // SDL makes capitals of Latin letters only.
    constexpr SDL_Keycode FirstCyrillic = 0x430, LastCyrillic = 0x44F, ToCapitals = 0x20;
    if (printed >= FirstCyrillic && printed <= LastCyrillic) printed -= ToCapitals;
    // The typefaces end there; a keyboard with other letters has the Latin ones, too.
    constexpr SDL_Keycode FirstNotDrawn = 0x530;
    std::string name = printed < FirstNotDrawn ? SDL_GetKeyName(printed) : "";
    return name.empty() ? std::string(NameOf(letter)) : name;
}

static int ButtonOf(uint8_t button) {
    return button == SDL_BUTTON_LEFT ? 0 : button == SDL_BUTTON_RIGHT ? 1 : 2;
}

// Fingers are numbered as they come, from 0 on; the system's own numbers may be any.
static int NumberOf(SDL_FingerID finger, bool leaves) {
    constexpr SDL_FingerID Nobody = std::numeric_limits<SDL_FingerID>::min();
    static ProcessState<std::vector<SDL_FingerID>> fingers;
    auto known = std::ranges::find(*fingers, finger);
    if (known == fingers->end()) known = std::ranges::find(*fingers, Nobody);
    if (known == fingers->end()) known = fingers->insert(known, finger);
    *known = leaves ? Nobody : finger;
    return static_cast<int>(known - fingers->begin());
}

void TellInput(const SDL_Event& event, glm::ivec2 screen, float scale) {
    auto fromCorner = [&](float x, float y) { return Vector2(x, static_cast<float>(screen.y) - y); };
    switch (event.type) {
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            TellKey(event.key);
            break;
        case SDL_SYSWMEVENT:
            if (TakesKeys(event.syswm)) *isShiftAlone = false;
            break;
        // Fingers move the mouse as well, but the input sees to that itself.
        case SDL_MOUSEMOTION:
            if (event.motion.which == SDL_TOUCH_MOUSEID) break;
            Input::TellMouse(fromCorner(event.motion.x * scale, event.motion.y * scale));
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.which == SDL_TOUCH_MOUSEID) break;
            Input::TellMouse(fromCorner(event.button.x * scale, event.button.y * scale));
            Input::TellMouseButton(ButtonOf(event.button.button), event.type == SDL_MOUSEBUTTONDOWN);
            break;
        case SDL_MOUSEWHEEL:
            Input::TellWheel(event.wheel.preciseY);
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: {
            constexpr SDL_TouchID Pen = -2;  // newer SDL tells of it as a mouse, too
            if (event.tfinger.touchId == Pen) break;
            TouchPhase phase = event.type == SDL_FINGERDOWN ? TouchPhase::Began
                               : event.type == SDL_FINGERUP ? TouchPhase::Ended
                                                            : TouchPhase::Moved;
            Vector2 place = fromCorner(event.tfinger.x * screen.x, event.tfinger.y * screen.y);
            Input::TellTouch(NumberOf(event.tfinger.fingerId, phase == TouchPhase::Ended), phase, place);
            break;
        }
        default:
            break;
    }
}

}  // namespace keepfront
