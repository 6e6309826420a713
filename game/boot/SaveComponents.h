#pragma once

#include "framework/save/SaveSystem.h"

namespace keepfront {

// All that the game saves, in the order in which it is loaded and written.
SaveSystem::Components CreateSaveComponents();

}  // namespace keepfront
