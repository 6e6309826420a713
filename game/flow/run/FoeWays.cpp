/*
 * Builds the paths of the foes and removes the invalid ones. If the rest fails the check, it
 * cleans the companion and does both once more, without a second check. Sorting and counting come
 * last, on the final paths.
 */
#include "game/flow/run/FoeWays.h"

#include "engine/core/Log.h"
#include "game/Services.h"
#include "game/board/paths/PathsManager.h"
#include "game/meta/ProgressDataService.h"

namespace keepfront {

Routine FoeWays::Find() {
    PathsManager& paths = *PathsManager::Instance();
    co_await paths.CreateAllPaths();
    co_await paths.RemoveInvalidPaths();
    if (!paths.ValidatePaths()) {
        Log::Info("Invalid paths detected, recreate all paths without the companion.");
        Services::ProgressDataService().CleanCompanion();
        co_await paths.CreateAllPaths();
        co_await paths.RemoveInvalidPaths();
    }
    paths.SortPaths();
    paths.UpdateDistinctPathCountFromHQ();
}

}  // namespace keepfront
