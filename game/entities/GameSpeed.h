#pragma once

#include "engine/core/Event.h"
#include "engine/core/Routine.h"

#include <cstdint>

namespace keepfront {

// How fast the game runs. The player chooses among three speeds.
class GameSpeed {
public:
    Event<int32_t> OnSpeedMultiplierChange;  // its index

    int32_t SpeedMultiplierIndex() const { return speedMultiplierIndex; }
    float CurrentSpeedMultiplier() const;
    void SetSpeedMultiplier(int32_t index);
    void ApplySpeedMultiplier() { SetSpeedMultiplier((speedMultiplierIndex + 1) % 3); }
    void ResetSpeedMultiplier() { SetSpeedMultiplier(0); }
    bool IsLastSpeedMultiplierIndex() const;  // true as long as there is a faster one

    // What belongs to a wave waits with this: a pause holds it.
    Routine WaitForGameTime(float seconds) const;

protected:
    ~GameSpeed() = default;
    virtual bool IsPaused() const = 0;

private:
    int32_t speedMultiplierIndex = 0;
};

}  // namespace keepfront
