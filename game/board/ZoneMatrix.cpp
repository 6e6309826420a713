/*
 * Stores the cells as a full rectangle whose north-west corner is `first`, so a position becomes
 * an index by subtracting it. Asking for a cell outside makes the rectangle grow and then calls
 * onBasementNeedInit, so the cell is ready when it is returned. Growing moves the pointers and not
 * the cells, so references to cells hold until Clear.
 */
#include "game/board/ZoneMatrix.h"

namespace keepfront {

ZoneBasement& ZoneMatrix::GetZoneBasementByNormalizedPos(const NormalizedZonePos& pos) {
    if (!IsInside(pos)) {
        Grow(pos);
        if (onBasementNeedInit) onBasementNeedInit();
    }
    return *rows[pos.Y - first.Y][pos.X - first.X];
}

bool ZoneMatrix::IsInside(const NormalizedZonePos& pos) const {
    int32_t column = pos.X - first.X, row = pos.Y - first.Y;
    return column >= 0 && column < columnSize && row >= 0 && row < static_cast<int32_t>(rows.size());
}

void ZoneMatrix::Grow(const NormalizedZonePos& pos) {
    // `end` lies one past the last cell. If only (0, 0) exists and (2, -1) is asked for, the new
    // corner is (0, -1) and the new end (3, 1): two rows of three cells.
    NormalizedZonePos end = first + NormalizedZonePos(columnSize, static_cast<int32_t>(rows.size()));
    NormalizedZonePos newFirst(std::min(first.X, pos.X), std::min(first.Y, pos.Y));
    NormalizedZonePos newEnd(std::max(end.X, pos.X + 1), std::max(end.Y, pos.Y + 1));

    std::vector<std::vector<std::unique_ptr<ZoneBasement>>> grown(newEnd.Y - newFirst.Y);
    for (int32_t y = newFirst.Y; y < newEnd.Y; y++) {
        for (int32_t x = newFirst.X; x < newEnd.X; x++) {
            NormalizedZonePos here(x, y);
            grown[y - newFirst.Y].push_back(IsInside(here) ? std::move(rows[y - first.Y][x - first.X])
                                                           : std::make_unique<ZoneBasement>(here));
        }
    }
    // IsInside and the old indices rely on these three fields, so they change only after every
    // cell has been moved.
    rows = std::move(grown);
    first = newFirst;
    columnSize = newEnd.X - newFirst.X;
}

void ZoneMatrix::GetAllZoneBasement(const std::function<void(ZoneBasement&)>& visit) const {
    for (const auto& row : rows) {
        for (const auto& cell : row) visit(*cell);
    }
}

void ZoneMatrix::ApplyMargin() {
    std::optional<NormalizedZonePos> northWest, southEast;
    GetAllZoneBasement([&](const ZoneBasement& cell) {
        if (!cell.zone) return;
        NormalizedZonePos pos = cell.zonePos;
        if (!northWest) northWest = southEast = pos;
        northWest = {std::min(northWest->X, pos.X), std::min(northWest->Y, pos.Y)};
        southEast = {std::max(southEast->X, pos.X), std::max(southEast->Y, pos.Y)};
    });
    if (!northWest) return;
    // Two opposite corners are enough, since Grow fills the whole rectangle between them. Without
    // a zone there are no corners, and the board stays as it is.
    GetZoneBasementByNormalizedPos(*southEast + NormalizedZonePos(MARGIN, MARGIN));
    GetZoneBasementByNormalizedPos(*northWest - NormalizedZonePos(MARGIN, MARGIN));
}

void ZoneMatrix::Clear() {
    rows.clear();
    first = {};
    columnSize = 0;
}

}  // namespace keepfront
