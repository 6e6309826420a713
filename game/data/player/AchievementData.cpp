/*
 * Fills in what an achievement's entry left out, then reports goals that could not be reached.
 */
#include "game/data/player/AchievementData.h"

namespace keepfront {

void AchievementData::Complete(const JsonReader& entry) {
    nameLocId.SetDefault("Achievements." + name + ".name");
    descriptionLocId.SetDefault("Achievements." + name + ".description");
    if (telemetryName.empty()) telemetryName = name;
    if (triggers.empty()) entry.Mistake("without triggers nobody can reach it");
    // Only direct prerequisites are looked at, not what those need in turn.
    for (const auto& needed : achievementsMustBeComplete) {
        if (!needed->active) entry.Mistake("it needs '" + needed + "', which is not active");
    }
}

}  // namespace keepfront
