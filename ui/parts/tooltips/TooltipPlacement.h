#pragma once

#include "engine/core/Math.h"
#include "engine/ui/Layout.h"
#include "ui/parts/tooltips/TooltipData.h"

#include <array>

namespace keepfront {

// On which side of its element a tooltip opens: away from the nearest edges of the screen.
struct TooltipPlacement {
    int side = 0;          // from the upper left, row by row
    Vector2 direction{0};  // from the middle of the element to that side

    static TooltipPlacement Choose(const Vector2& screenPoint, const Vector2& screenSize,
                                   TooltipAlignment allowed);

    // The corner or edge of the tooltip that faces the element.
    Vector2 Pivot() const { return (Vector2(1) - direction) / 2.0f; }
    ChildAlignment Alignment() const { return static_cast<ChildAlignment>(8 - side); }
    // The corner, the middle of an edge or the centre of a rectangle: lower left, upper left, upper right,
    // lower right.
    Vector3 PointOn(const std::array<Vector3, 4>& corners) const;
};

}  // namespace keepfront
