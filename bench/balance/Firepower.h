#pragma once

#include "framework/util/Ranges.h"
#include "game/board/places/GlobalizedTilePos.h"

#include <functional>
#include <vector>

namespace keepfront {

class BuildingEntity;
class CharacterData;
class TilePath;
class Weapon;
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

    struct Shot {
        bool sees = false, isAntiAircraft = false, breaksArmor = false, breaksShields = false;
        float area = 0;  // in tiles; 0: it hits a single foe
        int32_t mostHit = 1;

        explicit Shot(const WeaponData& weapon);
        explicit Shot(const Weapon& weapon);  // as effects have made it
    };
    // How much of its damage they feel, and how many of them at once.
    float Suits(const Shot& shot) const;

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

    // Who hardly feels what stands here counts more.
    void FindGaps();
    // Foes come one after another: with twice the way in range, a tower doesn't fire twice as long.
    float TimeToFire(const RangeFloat& range, const GlobalizedTilePos& place) const;
    float WorkOf(const BuildingEntity& tower, const std::function<float(const Shot&)>& suits) const;
};

}  // namespace keepfront
