#pragma once

#include "engine/scene/World.h"
#include "game/entities/buildings/BuildingEntity.h"

namespace keepfront {

struct PlaceBuildingContextData {
    Ref<BuildingEntity> BuildingPreview;  // a copy that shows where it would stand
    Ref<BuildingEntity> BuildingToPlace;
    bool Dragging = false;  // the card was dragged onto the board, not tapped

    // The building is the board's now, and the copy has done its work.
    void BuildingPlaced() {
        BuildingToPlace = nullptr;
        if (BuildingPreview) Destroy(&BuildingPreview->GetObject());
        BuildingPreview = nullptr;
    }
};

}  // namespace keepfront
