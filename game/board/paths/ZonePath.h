#pragma once

#include "game/data/zones/NormalizedZonePos.h"
#include "game/data/zones/PathDirection.h"

#include <memory>
#include <vector>

namespace keepfront {

class TilePath;

// The zones that a way crosses. Ways over the same zones share one object, so that they can be told apart by
// it.
struct ZonePath {
    struct Dot {
        NormalizedZonePos ZonePos;
        PathDirection Direction = PathDirection::none;  // on the first tile there
        bool operator==(const Dot&) const = default;
    };
    std::vector<Dot> Zones;
    bool operator==(const ZonePath&) const = default;

    static std::shared_ptr<const ZonePath> ConvertFromTiles(const TilePath& path);
    // Ways that are found from now on share nothing with those of before.
    static void ClearGlobalZonePaths();
};

}  // namespace keepfront
