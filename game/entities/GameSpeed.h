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

    float GameTimeToRealTime(float seconds) const { return seconds / CurrentSpeedMultiplier(); }
    float RealTimeToGameTime(float seconds) const { return seconds * CurrentSpeedMultiplier(); }

    // What belongs to a wave waits with these: a pause holds it. How long game time takes is settled when the
    // wait begins.
    Routine WaitForGameTime(float seconds) const { return WaitForRealTime(GameTimeToRealTime(seconds)); }
    Routine WaitForRealTime(float seconds) const;

protected:
    ~GameSpeed() = default;
    virtual bool IsPaused() const = 0;

private:
    int32_t speedMultiplierIndex = 0;
};

}  // namespace keepfront
