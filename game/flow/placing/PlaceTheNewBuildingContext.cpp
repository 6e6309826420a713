#include "game/flow/placing/PlaceTheNewBuildingContext.h"

namespace keepfront {

Routine PlaceTheNewBuildingContext::ExecuteCode() {
    while (!isBuildingPlaced) co_await FrameEnd{};
}

void PlaceTheNewBuildingContext::CancelContext() {
    if (!TypedDataIn) return;
    for (auto& building : {TypedDataIn->BuildingToPlace, TypedDataIn->BuildingPreview}) {
        if (building) Destroy(&building->GetObject());
    }
}

}  // namespace keepfront
