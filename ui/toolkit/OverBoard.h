#pragma once

#include "engine/core/Math.h"
#include "engine/ui/UiBehaviour.h"

#include <vector>

namespace keepfront {

// Marks what stands over the board during a run: keys, counters, the hand. The view keeps the land clear of
// it. What only holds others is as large as they are.
class OverBoard : public UiBehaviour {
public:
    bool folds = false;    // the player opens and closes it
    bool hasGaps = false;  // where the board is seen, and hears clicks
    FIELDS(folds)

    // All that is there now, or only what stays, in pixels from the lower left corner of the screen.
    static std::vector<Rect> Places(bool withUnfolded = true);
    static bool IsAnyUnfolded();
    // Whoever presses there may have reached for what lies beside it.
    static bool IsAmongGaps(const Vector2& screen);

protected:
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace keepfront
