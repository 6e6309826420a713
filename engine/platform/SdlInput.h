#pragma once

#include "engine/core/Math.h"

#include <SDL.h>

namespace keepfront {

// Passes on what keys, mouse and fingers did. `scale` is the number of pixels for each unit of the mouse.
void TellInput(const SDL_Event& event, glm::ivec2 screen, float scale);

}  // namespace keepfront
