#pragma once

#include "engine/core/Fields.h"
#include "engine/core/Math.h"
#include "game/data/zones/GridPos.h"

#include <string>

namespace keepfront {

struct NormalizedTilePos;
struct WorldTilePos;

// A tile of the board. The headquarters stands on (0, 0), and a tile is one unit of the world wide.
struct GlobalizedTilePos : GridPos<GlobalizedTilePos> {
    using GridPos::GridPos;
    FIELDS(X, Y)
    explicit GlobalizedTilePos(int32_t key);

    // The tile below or above a place in the world.
    static GlobalizedTilePos ConvertFromWorldPos(const Vector3& worldPosition);
    WorldTilePos ConvertToWorldPosition() const;

    static NormalizedTilePos ConvertToNormalizedTilePos(int32_t globalTileX, int32_t globalTileY);
    NormalizedTilePos ConvertToNormalizedTilePos() const;

    std::string ToString() const;  // "(3,-2)"
};

}  // namespace keepfront
