#pragma once

#include "engine/core/Event.h"

namespace keepfront {

// Counts who wants the framework's time to stand still.
class PauseSystem {
public:
    static void Pause();
    static void Resume();
    static bool IsPaused();

    static Event<>& OnPause();   // at the first pause
    static Event<>& OnResume();  // when the last has ended
};

}  // namespace keepfront
