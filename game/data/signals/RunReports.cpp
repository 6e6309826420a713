/*
 * Gives senders and listeners the same RunReports, so their events meet.
 */
#include "game/data/signals/RunReports.h"

#include "engine/core/ProcessState.h"

namespace keepfront {

static ProcessState<RunReports> reports;
RunReports& RunReports::Instance() { return *reports; }

}  // namespace keepfront
