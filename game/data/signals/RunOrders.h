#pragma once

#include <string>

namespace keepfront {

// What a room has done by one that stands above it. Each is defined beside whoever does it; without him,
// nothing happens.
struct RunOrders {
    static void Save();                                      // the run, as it is now
    static void AddBlueprint(const std::string& blueprint);  // to the player's hand
    static void ShowBlueprints(bool areShown);
    static void ScoreWave();                // the one just won
    static void DisplayUnlockedFeatures();  // tells the player what he has earned
};

}  // namespace keepfront
