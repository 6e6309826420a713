#pragma once

#include <vector>

namespace keepfront {

class BuildingData;
class BuildingEntity;

// What a building has done in a wave, for the screens at its end: by then it may have fallen.
struct BuildingFigures {
    const BuildingData* building;
    bool isNeutral, isActive;  // somebody stands beside a neutral one
    float damage;

    explicit BuildingFigures(BuildingEntity& entity);

    // Those on the board, and the headquarters in any case.
    static std::vector<BuildingFigures> OfAll();
};

}  // namespace keepfront
