/*
 * Keeps the one CameraControl that Instance gives to its callers.
 */
#include "game/data/signals/CameraControl.h"

#include "engine/core/ProcessState.h"

namespace keepfront {

static ProcessState<CameraControl> control;
CameraControl& CameraControl::Instance() { return *control; }

}  // namespace keepfront
