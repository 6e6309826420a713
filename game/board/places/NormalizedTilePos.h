#pragma once

#include "game/board/places/GlobalizedTilePos.h"
#include "game/data/zones/NormalizedZonePos.h"

#include <optional>

namespace keepfront {

struct WorldTilePos {
    Vector3 Position{0};
};

// A tile of a zone: from -2 to 2 on both axes, with (0, 0) in the middle.
struct NormalizedTilePos {
    int32_t X = 0, Y = 0;
    std::optional<NormalizedZonePos> ZonePos;

    // In steps, with the platforms on the tile; -1 where there is no land.
    int32_t TileHeight() const;

    // The place on the board, and in the world: only with ZonePos.
    GlobalizedTilePos ConvertToGlobalizedTilePos() const { return {X + 5 * ZonePos->X, Y + 5 * ZonePos->Y}; }
    WorldTilePos ConvertToWorldPosition() const;

    bool operator==(const NormalizedTilePos&) const = default;
};

}  // namespace keepfront
