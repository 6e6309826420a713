/*
 * Gives those who answer and those who ask the same RunningGame.
 */
#include "game/data/signals/RunningGame.h"

#include "engine/core/ProcessState.h"

namespace keepfront {

static ProcessState<RunningGame> game;

RunningGame& RunningGame::Get() { return *game; }

}  // namespace keepfront
