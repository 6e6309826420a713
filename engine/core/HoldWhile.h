#pragma once

#include "engine/core/Routine.h"

namespace keepfront {

// From now on the routine stands still for as long as `test` holds: what it waits for neither comes nor comes
// nearer.
void HoldWhile(const RoutineHandle& routine, std::function<bool()> test);

}  // namespace keepfront
