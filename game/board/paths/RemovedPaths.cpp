/*
 * Carries the removed marks of a zone's pieces of road into the save and back onto the zone. A
 * zone is found by the position of its basement, a piece by its key in pathsCached and its index
 * in the list there. The saved marks therefore fit only while the pieces come in the same order as
 * when they were saved.
 */
#include "game/board/paths/RemovedPaths.h"

#include "game/board/Zone.h"
#include "game/board/ZoneBasement.h"
#include "game/saved/CompanionSaveData.h"

namespace keepfront {

void AddRemovedPathsFromZone(CompanionSaveData& save, const Zone& zone) {
    if (zone.pathsCached.empty()) return;
    auto& zones = save.RemovedPathsByZone.zones;
    if (!zones) zones.emplace();
    CompanionRemovedPathSavedData& saved = (*zones)[zone.basement->zonePos.Key()];
    if (saved.ZoneId.empty()) saved.ZoneId = zone.id.ToString();
    for (const auto& [tileKey, pieces] : zone.pathsCached) {
        for (size_t i = 0; i < pieces.size(); i++) {
            if (!pieces[i]->IsRemoved) continue;
            std::vector<int32_t>& removed = saved.paths[tileKey];
            auto index = static_cast<int32_t>(i);
            // An index enters the list once, so a zone can be added again after more of its pieces
            // went.
            if (!std::ranges::count(removed, index)) removed.push_back(index);
        }
    }
}

void MarkRemovedPathsInTheZone(const CompanionSaveData& save, Zone& zone) {
    const auto& zones = save.RemovedPathsByZone.zones;
    const auto* saved = zones ? zones->Find(zone.basement->zonePos.Key()) : nullptr;
    if (!saved) return;
    for (const auto& [tileKey, removed] : saved->paths) {
        auto* pieces = zone.pathsCached.Find(tileKey);
        if (!pieces) continue;
        for (int32_t i : removed) {
            // A saved index that the list doesn't have is skipped, as is a tile without pieces
            // above.
            if (i >= 0 && i < static_cast<int32_t>(pieces->size())) (*pieces)[i]->MarkAsRemoved();
        }
    }
}

}  // namespace keepfront
