#pragma once

#include <SDL.h>

namespace keepfront {

// The desktop takes a key for itself, which nobody else hears then: the picture of a screen, another window.
bool TakesKeys(const SDL_SysWMEvent& event);

}  // namespace keepfront
