#pragma once

#include "engine/core/Fields.h"
#include "engine/core/Ordered.h"

#include <string>
#include <vector>

namespace keepfront {

// How one run went.
struct RunReport {
    struct Tower {
        int32_t built = 0;
        float damage = 0;    // that it has done,
        float expected = 0;  // and that its price asks of it, when all share each wave's work
        FIELDS(built, damage, expected)
    };
    struct Foe {
        int32_t came = 0, arrived = 0;
        float damage = 0;  // to the headquarters
        FIELDS(came, arrived, damage)
    };
    struct Wave {
        float hqHealth = 0;  // that is left, in percent
        float seconds = 0;
        float supplyEarned = 0;  // by rounds and kills, in the run so far
        float towers = 0;
        float towersDamage = 0;  // a second, on one foe, when all of them fire
        float foesHealth = 0;
        FIELDS(hqHealth, seconds, supplyEarned, towers, towersDamage, foesHealth)
    };
    std::vector<Wave> waves;  // that were won
    bool isWon = false;
    OrderedMap<std::string, Tower> towers;
    OrderedMap<std::string, Foe> foes;
    FIELDS(waves, isWon, towers, foes)
};

}  // namespace keepfront
