/*
 * Chooses the side on which a tooltip opens by scoring the allowed sides against the direction
 * away from the nearest screen edges, then finds the matching point on a rectangle.
 */
#include "ui/parts/tooltips/TooltipPlacement.h"

namespace keepfront {

// From the upper left, row by row: as the alignments, and as the cells of the screen seen from the other end.
constexpr Vector2 Offsets[] = {{-1, 1}, {0, 1}, {1, 1}, {-1, 0}, {0, 0}, {1, 0}, {-1, -1}, {0, -1}, {1, -1}};

TooltipPlacement TooltipPlacement::Choose(const Vector2& screenPoint, const Vector2& screenSize,
                                          TooltipAlignment allowed) {
    Vector2 share = glm::clamp(screenPoint / glm::max(screenSize, 1.0f), 0.0f, 1.0f);
    int column = std::min(static_cast<int>(3 * share.x), 2), row = std::min(static_cast<int>(3 * share.y), 2);
    // Shares of (0.1, 0.9) give column 0 and row 2, so this is Offsets[8], {1, -1}: right and
    // down.
    const Vector2& away = Offsets[3 * row + (2 - column)];

    std::vector<int> sides;
    for (int i = 0; i < 9; i++) {
        if (static_cast<int>(allowed) & (1 << i)) sides.push_back(i);
    }
    int best = sides.size() == 1 ? sides.front() : 0;
    float bestScore = -1;
    for (int side : sides) {
        float score = glm::dot(away, Offsets[side]);
        // A single allowed side wins unscored. Ties keep the earlier side, as in the middle cell,
        // where all score 0.
        if (sides.size() == 1 || score <= bestScore) continue;
        best = side;
        bestScore = score;
    }
    return {best, Offsets[best]};
}

Vector3 TooltipPlacement::PointOn(const std::array<Vector3, 4>& corners) const {
    Vector2 share = (direction + 1.0f) / 2.0f;
    return corners[0] + (corners[3] - corners[0]) * share.x + (corners[1] - corners[0]) * share.y;
}

}  // namespace keepfront
