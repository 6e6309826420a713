#pragma once

#include "framework/util/Ranges.h"
#include "game/board/places/GlobalizedTilePos.h"

#include <vector>

namespace keepfront {

class BuildingEntity;
class CharacterData;
class TilePath;
class WeaponData;

// What somebody who has seen it often expects of a tower: how much it does to a foe that passes, on the
// average of those who come now or are announced, and of their ways.
class Firepower {
public:
    Firepower();

    float Of(const BuildingEntity& tower) const;
    float Of(const WeaponData& weapon, const GlobalizedTilePos& place, int32_t height) const;

    // Everybody looks after each way: one that his towers hardly reach yet counts more.
    static float Neglect(const TilePath& path);

private:
    struct Step {
        GlobalizedTilePos tile;
        float foes;  // the part of them that comes along here. What few towers reach counts more
    };
    std::vector<Step> steps;
    struct Foe {
        const CharacterData* data;
        int32_t together;  // how many come at once
        float part;        // of the wave
    };
    std::vector<Foe> foes;

    float StepsWithin(const RangeFloat& range, const GlobalizedTilePos& place) const;
    // How much of its damage the foes feel, and how many of them at once.
    float Suits(const WeaponData& weapon) const;
};

}  // namespace keepfront
