/*
 * Keeps the chosen index into the speed multipliers of the global settings, passes the multiplier
 * on to the engine's time scale, and offers a wait that stands still during a pause.
 */
#include "game/entities/GameSpeed.h"

#include "engine/core/Time.h"
#include "game/data/settings/GlobalSettingsData.h"

namespace keepfront {

static const std::vector<float>& Speeds() {
    return GlobalSettingsData::Instance().generalSettings.speedMultipliers;
}

float GameSpeed::CurrentSpeedMultiplier() const { return Speeds().at(speedMultiplierIndex); }

void GameSpeed::SetSpeedMultiplier(int32_t index) {
    speedMultiplierIndex = index;
    OnSpeedMultiplierChange(index);
    // Listeners have already been told by now. An index outside the table makes at() throw here.
    Time::SetScale(CurrentSpeedMultiplier());
}

bool GameSpeed::IsLastSpeedMultiplierIndex() const {
    return speedMultiplierIndex < static_cast<int32_t>(Speeds().size()) - 1;
}

Routine GameSpeed::WaitForGameTime(float seconds) const {
    for (double left = seconds; left > 0;) {
        double before = Time::Now();
        co_await FrameEnd();
        // A frame that finds the game paused takes nothing off the wait.
        if (!IsPaused()) left -= Time::Now() - before;
    }
}

}  // namespace keepfront
