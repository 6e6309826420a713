#pragma once

#include "engine/core/Math.h"
#include "engine/input/Input.h"

#include <SDL.h>

namespace keepfront {

// Passes on what keys, mouse and fingers did. `scale` is the number of pixels for each unit of the mouse.
void TellInput(const SDL_Event& event, glm::ivec2 screen, float scale);

// What the player's keyboard shows on this letter's place.
std::string PrintedOn(Key letter);

}  // namespace keepfront
