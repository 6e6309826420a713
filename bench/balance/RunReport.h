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
        int32_t killed = 0, arrived = 0;
        float damage = 0;  // to the headquarters
        FIELDS(killed, arrived, damage)
    };
    struct Wave {
        float hqHealth = 0;  // that is left, in percent
        float duration = 0;  // seconds
        float supplyEarned = 0;
        int32_t towers = 0;
        float damagePerSecond = 0;
        float foeHealth = 0;
        FIELDS(hqHealth, duration, supplyEarned, towers, damagePerSecond, foeHealth)
    };
    std::vector<Wave> waves;  // that were won
    bool isWon = false;
    OrderedMap<std::string, Tower> towers;
    OrderedMap<std::string, Foe> foes;
    FIELDS(waves, isWon, towers, foes)
};

}  // namespace keepfront
