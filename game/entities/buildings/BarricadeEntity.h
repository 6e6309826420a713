#pragma once

#include "game/entities/buildings/TowerEntity.h"

namespace keepfront {

// On which sides the road goes on.
struct PathRestrictions {
    bool north = false, east = false, south = false, west = false;
    FIELDS(north, east, south, west)
};

// Stands across the road, turned so that the road fits.
class BarricadeEntity : public TowerEntity {
public:
    PathRestrictions pathRestrictions;
    bool autoRotate = true;
    FIELDS_OF(TowerEntity, pathRestrictions, autoRotate)

    bool ValidatePlacement() override;
    void RotateToRight(bool updateVisualState) override;
    GameEffectTypes GetSupportedGameEffectTypes() const override;

    bool DoesRoadFit() const;  // where it is, as it is turned
};

}  // namespace keepfront
