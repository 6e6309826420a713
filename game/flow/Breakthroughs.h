#pragma once

#include "game/meta/WaveScoreSaveComponent.h"

namespace keepfront {

class BuildingEntity;
class GameEntity;

// Who got through. The save of the run keeps them.
class Breakthroughs {
public:
    static void Watch(BuildingEntity& hq);
    static void BeginWave();
    // Who took the most comes first.
    static std::vector<Breakthrough> OfWave(), OfRun();
    static float DamageOfWave();  // whatever was repaired meanwhile

private:
    static void Add(const BuildingEntity& hq, float damage, GameEntity* source);
};

}  // namespace keepfront
