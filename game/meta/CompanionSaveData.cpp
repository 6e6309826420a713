/*
 * Notes which path pieces of a zone are removed and marks them again on the zone later. A piece is
 * known only by its place: the key of the zone's cell, the key of the tile and the index within
 * that tile. Both directions therefore need pathsCached to be filled, with its pieces in the same
 * order.
 */
#include "game/meta/CompanionSaveData.h"

#include "engine/core/TextHash.h"
#include "framework/logging/StaticLogger.h"
#include "game/board/Zone.h"
#include "game/board/ZoneBasement.h"

namespace keepfront {

void CompanionSaveData::Clean() {
    securityCheck = 0;
    RemovedPathsByZone = {};
}

void CompanionSaveData::AddRemovedPathsFromZone(const Zone& zone) {
    if (zone.pathsCached.empty()) {
        return StaticLogger::LogWarning("The {0} zone has no PathsCached", zone.id.ToString());
    }
    auto& zones = RemovedPathsByZone.zones;
    if (!zones) zones.emplace();
    CompanionRemovedPathSavedData& saved = (*zones)[zone.basement->zonePos.Key()];
    if (saved.ZoneId.empty()) saved.ZoneId = zone.id.ToString();
    for (const auto& [tileKey, pieces] : zone.pathsCached) {
        for (size_t i = 0; i < pieces.size(); i++) {
            if (!pieces[i]->IsRemoved) continue;
            std::vector<int32_t>& removed = saved.paths[tileKey];
            auto index = static_cast<int32_t>(i);
            // The same zone may be recorded again and again; an index already noted isn't added
            // twice.
            if (!std::ranges::count(removed, index)) removed.push_back(index);
        }
    }
}

void CompanionSaveData::MarkRemovedPathsInTheZone(Zone& zone) const {
    const auto& zones = RemovedPathsByZone.zones;
    const auto* saved = zones ? zones->Find(zone.basement->zonePos.Key()) : nullptr;
    if (!saved) return;
    for (const auto& [tileKey, removed] : saved->paths) {
        auto* pieces = zone.pathsCached.Find(tileKey);
        if (!pieces) continue;
        for (int32_t i : removed) {
            // Indices that the tile doesn't have are skipped: with 3 pieces, 0 to 2 count and 3 is
            // ignored.
            if (i >= 0 && i < static_cast<int32_t>(pieces->size())) (*pieces)[i]->MarkAsRemoved();
        }
    }
}

// Hashes the three values written one after another: hero "A", seed "B" and round 4 give the hash
// of "AB4". A change in any of them is meant to show.
int32_t CompanionSaveData::GetSecurityCode(const std::string& heroType, const std::string& encodedSeed,
                                           int32_t roundIndex) {
    return TextHash(fmt::format("{}{}{}", heroType, encodedSeed, roundIndex));
}

}  // namespace keepfront
