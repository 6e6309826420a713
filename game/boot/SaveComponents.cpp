/*
 * Builds the list of components that the save system works through. Create turns a list of types
 * into a list of freshly made objects, each owned by the list through a unique_ptr, and
 * CreateSaveComponents supplies the types. Nothing is shared between calls: each call makes a new
 * set of components.
 */
#include "game/boot/SaveComponents.h"

#include "device/analytics/AnalyticsSaveComponent.h"
#include "device/rating/RateThisAppSaveComponent.h"
#include "device/telemetry/TelemetrySaveComponent.h"
#include "game/meta/ExtendedLogSaveComponent.h"
#include "game/meta/HighscoreSaveComponent.h"
#include "game/meta/SettingsSaveComponent.h"
#include "game/meta/WaveScoreSaveComponent.h"
#include "game/meta/achievements/AchievementProgressSaveComponent.h"
#include "game/meta/achievements/AchievementsSaveComponent.h"
#include "game/meta/progression/CeremonySaveComponent.h"
#include "game/meta/progression/ContentUnlockSaveComponent.h"
#include "game/meta/progression/CurrencySaveComponent.h"
#include "game/meta/progression/InventorySaveComponent.h"
#include "game/meta/unlockables/UnlockablesSaveComponent.h"
#include "game/saved/CompanionSaveComponent.h"
#include "game/saved/ProgressSaveComponent.h"

namespace keepfront {

template <class... Component>
static SaveSystem::Components Create() {
    // The fold below runs from left to right, so the objects end up in the same order as the
    // template arguments.
    SaveSystem::Components components;
    (components.push_back(std::make_unique<Component>()), ...);
    return components;
}

SaveSystem::Components CreateSaveComponents() {
    // Moving a name here moves the component's turn in loading and writing. A component left out
    // of this list is not made here, so the save system doesn't get it from this function.
    return Create<AchievementProgressSaveComponent, CompanionSaveComponent, ExtendedLogSaveComponent,
                  HighscoreSaveComponent, ProgressSaveComponent, SettingsSaveComponent,
                  WaveScoreSaveComponent, UnlockablesSaveComponent, AnalyticsSaveComponent,
                  TelemetrySaveComponent, RateThisAppSaveComponent, InventorySaveComponent,
                  CurrencySaveComponent, ContentUnlockSaveComponent, CeremonySaveComponent,
                  AchievementsSaveComponent>();
}

}  // namespace keepfront
