#pragma once

#include "game/flow/GameContext.h"
#include "game/flow/placing/PlaceBuildingContextData.h"

namespace keepfront {

// The player puts one building on the board.
class PlaceTheNewBuildingContext : public GameContext<PlaceBuildingContextData> {
public:
    using GameContext::GameContext;

    bool IsPlacementPending() const { return isPlacementPending; }
    bool IsBuildingBeingDragged() const { return isBuildingBeingDragged; }

    Routine ExecuteCode() override;
    // Also called when it has completed: the placed building stays.
    void CancelContext();

private:
    bool isBuildingBeingDragged = false, isPlacementPending = false, isBuildingPlaced = false;
};

}  // namespace keepfront
