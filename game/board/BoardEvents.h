#pragma once

#include "engine/core/Event.h"

namespace keepfront {

class BuildingEntity;
class TileBasement;
class ZoneBasement;

// What happens on the board, for whoever wants to hear it. Those who see it happen raise it:
//
//     ZoneManager::Instance()->onBuildingLeftClickCallback(*this);
struct BoardEvents {
    Event<TileBasement&> onTileBasementLeftClickCallback, onTileBasementRightClickCallback,
        onTileBasementHoverInCallback, onTileBasementHoverOutCallback;
    Event<ZoneBasement&> onZoneBasementLeftClickCallback, onZoneBasementRightClickCallback,
        onZoneBasementHoverInCallback, onZoneBasementHoverOutCallback;
    Event<BuildingEntity&> onBuildingLeftClickCallback, onBuildingRightClickCallback, onBuildingDownCallback,
        onBuildingHoverInCallback, onBuildingHoverOutCallback;
    Event<> onClickEmptiness;     // whatever is open may close
    Event<> onCloseBuildingView;  // the panel of a building is going

    Event<> onZonePlacementPhaseBegin, onZonePlacementPhaseEnd;
    Event<BuildingEntity&> onBuildingPlacementPhaseBegin, onBuildingPlacementPhaseEnd;

    Event<ZoneBasement&> onZonePlaced;
    // Raised by every test of a placement, with the cell when the zone would close all ways of a gate on
    // themselves, and with nothing otherwise.
    Event<ZoneBasement*> onZonePlacementInvalidNoExit;
};

}  // namespace keepfront
