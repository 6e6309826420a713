/*
 * Marks ways as removed together with the pieces they are made of, and turns a way into the list
 * of zones it crosses. Equal lists are kept once in a set for the whole process, so that comparing
 * two pointers tells whether two ways cross the same zones in the same directions.
 */
#include "game/board/paths/TilePath.h"

#include "engine/core/ProcessState.h"
#include "game/board/Zone.h"
#include "game/board/ZoneBasement.h"
#include "game/board/paths/ZonePath.h"

#include <unordered_set>

namespace keepfront {

void TilePath::MarkAsRemoved(int32_t tileKey, PathDirection direction) {
    IsRemoved = true;
    for (const TilePathDot& dot : Tiles) {
        // The dots of a composed way still point to the zones' own pieces, so the mark also
        // reaches other ways that share the piece.
        if (dot.Direction == direction && dot.Pos.Key() == tileKey) dot.ParentTilePath->IsRemoved = true;
    }
}

struct ZonePathHash {
    size_t operator()(const std::shared_ptr<const ZonePath>& path) const {
        size_t hash = 0;
        for (const ZonePath::Dot& dot : path->Zones) {
            hash = MixHash(hash, dot.ZonePos.Hash() * 5 + static_cast<size_t>(dot.Direction));
        }
        return hash;
    }
};
struct SameZones {
    bool operator()(const auto& a, const auto& b) const { return *a == *b; }
};
static ProcessState<std::unordered_set<std::shared_ptr<const ZonePath>, ZonePathHash, SameZones>>
    globalZonePaths;

std::shared_ptr<const ZonePath> ZonePath::ConvertFromTiles(const TilePath& path) {
    auto zones = std::make_shared<ZonePath>();
    for (const auto& piece : path.pieces) {
        zones->Zones.push_back({piece->zone->basement->zonePos, piece->Tiles.front().Direction});
    }
    // Where an equal list is already there, insert gives back that one and the new one is dropped.
    return *globalZonePaths->insert(std::move(zones)).first;
}

void ZonePath::ClearGlobalZonePaths() { globalZonePaths->clear(); }

}  // namespace keepfront
