#include "game/meta/SaveComponents.h"

#include "game/meta/CompanionSaveComponent.h"
#include "game/meta/HighscoreSaveComponent.h"
#include "game/meta/ProgressSaveComponent.h"
#include "game/meta/WaveScoreSaveComponent.h"

namespace keepfront {

template <class... Component>
static SaveSystem::Components Create() {
    SaveSystem::Components components;
    (components.push_back(std::make_unique<Component>()), ...);
    return components;
}

// New ones take their place in this order of files: AchievementsProgress, Companion, ExtendedLog,
// HighScoreData, Progress, Settings, WaveScoreData, Unlockables, AnalyticsParameters, Telemetry, RateThisApp,
// Inventory, Currency, ContentUnlockV2, Ceremony, AchievementsV2.
SaveSystem::Components CreateSaveComponents() {
    return Create<CompanionSaveComponent, HighscoreSaveComponent, ProgressSaveComponent, WaveScoreSaveComponent>();
}

}  // namespace keepfront
