/*
 * Counts open pauses, so nested ones raise an event just at the first and the last.
 */
#include "dormant/time/PauseSystem.h"

#include "engine/core/ProcessState.h"

namespace keepfront {

struct Pauses {
    int32_t count = 0;
    Event<> onPause, onResume;
};
static ProcessState<Pauses> pauses;

void PauseSystem::Pause() {
    // Raised before the count goes up, so listeners still find IsPaused() false.
    if (pauses->count == 0) pauses->onPause();
    pauses->count++;
}

void PauseSystem::Resume() {
    if (--pauses->count == 0) pauses->onResume();
}

bool PauseSystem::IsPaused() { return pauses->count > 0; }
Event<>& PauseSystem::OnPause() { return pauses->onPause; }
Event<>& PauseSystem::OnResume() { return pauses->onResume; }

}  // namespace keepfront
