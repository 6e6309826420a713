#pragma once

#include "engine/render/Decal.h"
#include "game/entities/buildings/BuildingEntity.h"

namespace keepfront {

// The ground round a building that the player is about to place: one sees its tiles, and under the building
// which of them are in its way.
class PlacingGround final : public Decal {
public:
    Color validColor, invalidColor;
    FIELDS_OF(Decal, validColor, invalidColor)

    static PlacingGround& Make();
    void ShowUnder(const BuildingEntity& building);
    void Hide() { GetObject().SetActive(false); }
};

}  // namespace keepfront
