#include "engine/platform/SdlInput.h"

#include "engine/core/ProcessState.h"
#include "engine/input/Input.h"

namespace keepfront {

static std::optional<Key> KeyOf(SDL_Keycode code) {
    auto from = [&](SDL_Keycode first, Key key) {
        return static_cast<Key>(static_cast<int>(key) + code - first);
    };
    if (code >= SDLK_a && code <= SDLK_z) return from(SDLK_a, Key::A);
    if (code >= SDLK_0 && code <= SDLK_9) return from(SDLK_0, Key::Digit0);
    if (code >= SDLK_F1 && code <= SDLK_F12) return from(SDLK_F1, Key::F1);
    switch (code) {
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
            if (auto key = KeyOf(event.key.keysym.sym); key && !event.key.repeat) {
                Input::Tell(*key, event.type == SDL_KEYDOWN);
            }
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
