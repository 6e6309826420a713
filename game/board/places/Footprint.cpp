/*
 * Works out which tiles a turned building covers. The constructor turns two opposite corners of
 * the shape onto the board, and Covers goes the other way, from a tile back to a cell of the
 * unturned shape. The shape is held by reference and has to outlive the footprint.
 */
#include "game/board/places/Footprint.h"

#include "game/board/places/ZoneMatrixTools.h"
#include "game/data/fighters/BuildingData.h"

namespace keepfront {

static GlobalizedTilePos Turned(const Vector2& way, float angle) {
    Vector2 turned = ZoneMatrixTools::RotateVector(way, angle);
    return {RoundToInt(turned.x), RoundToInt(turned.y)};
}

// Cells count against the board's x. A shape of 2 x 1 with its rotation point at {0, 0} and no
// turn reaches from one tile left of the root to the root itself. Turning may swap the corners,
// hence min and max.
Footprint::Footprint(const BuildingData& shape, const GlobalizedTilePos& root, float angle)
    : shape(shape), root(root), angle(angle) {
    const Vector2& point = shape.rotationPoint;
    float width = static_cast<float>(shape.sizeWidth), height = static_cast<float>(shape.sizeHeight);
    GlobalizedTilePos one = Turned({point.x + 1 - width, -point.y}, -angle);
    GlobalizedTilePos other = Turned({point.x, height - point.y - 1}, -angle);
    start = {root.X + std::min(one.X, other.X), root.Y + std::min(one.Y, other.Y)};
    end = {root.X + std::max(one.X, other.X), root.Y + std::max(one.Y, other.Y)};
}

std::vector<GlobalizedTilePos> Footprint::Tiles() const {
    std::vector<GlobalizedTilePos> tiles;
    for (int32_t y = start.Y; y <= end.Y; y++) {
        for (int32_t x = start.X; x <= end.X; x++) {
            if (Covers({x, y})) tiles.emplace_back(x, y);
        }
    }
    return tiles;
}

bool Footprint::Covers(const GlobalizedTilePos& tile) const {
    GlobalizedTilePos way = Turned({tile.X - root.X, tile.Y - root.Y}, angle);
    int32_t x = static_cast<int32_t>(shape.rotationPoint.x) - way.X;
    int32_t y = static_cast<int32_t>(shape.rotationPoint.y) + way.Y;
    if (x < 0 || y < 0 || x >= shape.sizeWidth || y >= shape.sizeHeight) return false;
    size_t cell = x + static_cast<size_t>(y) * shape.sizeWidth;
    // Without a list of cells the rectangle is full. With one, cells beyond its end count as gaps.
    return shape.tilePositions.empty() || (cell < shape.tilePositions.size() && shape.tilePositions[cell]);
}

bool Footprint::IsInRange(const GlobalizedTilePos& tile, int32_t expandedBy) const {
    for (int32_t y = -expandedBy; y <= expandedBy; y++) {
        for (int32_t x = -expandedBy; x <= expandedBy; x++) {
            // With 1, the tile and its four direct neighbours are left of the nine.
            bool isCorner = std::abs(x) == expandedBy && std::abs(y) == expandedBy;
            if (!isCorner && Covers({tile.X + x, tile.Y + y})) return true;
        }
    }
    return false;
}

}  // namespace keepfront
