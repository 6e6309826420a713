#pragma once

#include "engine/core/Event.h"
#include "engine/core/Routine.h"

namespace keepfront {

// What the flow of a run says to its display, which listens if it is there. The camera has a place of its
// own: CameraControl.
struct RunDisplay {
    Event<> updatedTooltips;        // what stands under the pointer has changed
    Event<bool> onAutoStartWave;    // the next wave begins by itself
    Event<bool> onShowUpgrades;     // the marks over buildings that can be improved
    bool areUpgradesShown = false;  // as it was said last
    Event<> resetDoctrinesContainer;
    Event<> onRoundSet;  // by hand
    Event<> onRunLeft;   // its board is gone
    // Of the threat report: what it has told, and the banners that tell it.
    Event<> restartThreatLevelWarnings, stopAnimations, pauseAnimations, continueAnimations;

    // From sending the wave until its reward is taken.
    bool IN_ROUND = false;

    // Awaited until the player has read of a threat that is here, or that will come.
    std::function<Routine()> waitForEndOfIncomingMessage = [] { return Routine(); };
    std::function<Routine()> waitForEndOfWarningMessage = [] { return Routine(); };
    // The curtain between the title and a run. Awaited until it has fallen or risen.
    std::function<Routine()> showLoadingView = [] { return Routine(); };
    std::function<Routine()> hideLoadingView = [] { return Routine(); };

    RunDisplay() {
        onShowUpgrades.Add([this](bool isShown) { areUpgradesShown = isShown; });
    }
    RunDisplay(const RunDisplay&) = delete;
    static RunDisplay& Instance();
};

}  // namespace keepfront
