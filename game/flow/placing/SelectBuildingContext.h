#pragma once

#include "game/flow/GameContext.h"

namespace keepfront {

// The player looks at a building of his, and upgrades it.
class SelectBuildingContext : public GameContext<> {
public:
    // Whether it comes back after a placement.
    static bool IsWanted();

    Routine ExecuteCode() override;
    void CancelContext(bool stayWanted);
};

}  // namespace keepfront
