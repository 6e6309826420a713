#pragma once

#include "game/board/places/GlobalizedTilePos.h"

#include <string>
#include <vector>

namespace keepfront {

class BuildingEntity;
class GameEntity;

// Foes of one kind that came up one path and reached the headquarters.
struct Breakthrough {
    std::string foe;
    GlobalizedTilePos entry;  // where their path comes in
    int32_t count = 0;
    float damage = 0;
};

// Who got through in this wave.
class Breakthroughs {
public:
    static Breakthroughs& Instance();

    void Watch(BuildingEntity& hq);
    void Clear() { all.clear(); }
    // Who took the most comes first.
    std::vector<Breakthrough> Worst() const;

private:
    std::vector<Breakthrough> all;

    void Add(const BuildingEntity& hq, float damage, GameEntity* source);
};

}  // namespace keepfront
