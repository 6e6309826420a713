/*
 * Declares a building's card, which adds a faction picture and a damage label to EntityCard, and a
 * separate footprint icon with a cell size and colour of its own.
 */
#pragma once

#include "engine/ui/Plate.h"
#include "ui/parts/cards/EntityCard.h"

namespace keepfront {

class BuildingData;

class BuildingUI : public EntityCard {
public:
    Ref<Picture> factionIcon;
    Ref<Label> damageLabel;
    FIELDS_OF(EntityCard, factionIcon, damageLabel)

    void Initialize(const BuildingData& building, int32_t count, float damageDone, ProgressionState state);
    // Goes through the virtual SetCodexActive, so an override of that changes this as well.
    void SetActive(bool value) { SetCodexActive(value); }

private:
    void ShowFaction(const BuildingData& building);
};

// The tiles that a building covers.
class BuildingFootprintIcon : public UiBehaviour {
public:
    static constexpr float DEFAULT_CELL_SIZE = 24, Gap = 4;
    float cellSize = DEFAULT_CELL_SIZE;
    Color color;
    FIELDS(cellSize, color)

    void Initialize(const BuildingData& building);
    void ChangeTileColor(const Color& value);
};

}  // namespace keepfront
