#pragma once

#include "game/board/ZoneBasement.h"

namespace keepfront {

// The cells of the board, which grows wherever somebody looks beyond its edge. Cells keep their addresses.
class ZoneMatrix {
public:
    static constexpr int32_t MARGIN = 3;  // empty cells round all zones

    // Raised after each growth: the new cells have no objects yet.
    std::function<void()> onBasementNeedInit;

    ZoneBasement& GetZoneBasementByNormalizedPos(const NormalizedZonePos& pos);
    bool IsInside(const NormalizedZonePos& pos) const;

    // Row by row from north to south, each from west to east.
    void GetAllZoneBasement(const std::function<void(ZoneBasement&)>& visit) const;

    // Grows until there is the margin on all sides.
    void ApplyMargin();
    void Clear();

private:
    std::vector<std::vector<std::unique_ptr<ZoneBasement>>> rows;
    NormalizedZonePos first;  // the place of the first cell of the first row
    int32_t columnSize = 0;

    void Grow(const NormalizedZonePos& pos);
};

}  // namespace keepfront
