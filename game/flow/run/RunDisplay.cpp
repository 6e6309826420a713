/*
 * Keeps the single RunDisplay that Instance hands to its callers.
 */
#include "game/flow/run/RunDisplay.h"

#include "engine/core/ProcessState.h"

namespace keepfront {

static ProcessState<RunDisplay> display;
RunDisplay& RunDisplay::Instance() { return *display; }

}  // namespace keepfront
