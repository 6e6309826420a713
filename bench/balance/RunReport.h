#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Fields.h"
#include "engine/core/Ordered.h"

#include <string>
#include <vector>

namespace keepfront {

// The newcomer decides at random, where it isn't plainly wrong. The practised player looks what helps his
// board; the gambler is as good, but takes any crate. The veteran has thirty runs behind him.
ENUM(PlayerKind, Newcomer, Practised, Gambler, Veteran)

// How one run went.
struct RunReport {
    struct Tower {
        int32_t built = 0;
        float damage = 0;    // that it has done,
        float expected = 0;  // and that its price asks of it, when all share each wave's work
        // The same of those that stand high and have all their upgrades, for the supply that lies in them.
        float grownDamage = 0, grownExpected = 0;
        FIELDS(built, damage, expected, grownDamage, grownExpected)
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
        float supplyLeft = 0, cardsLeft = 0;  // when the wave was sent
        float lowestHealth = 100;             // in percent, before repairs
        float healthLost = 0;                 // by the headquarters, in points
        bool isHit = false;
        FIELDS(hqHealth, seconds, supplyEarned, towers, towersDamage, foesHealth, supplyLeft, cardsLeft,
               lowestHealth, healthLost, isHit)
    };
    struct Doctrine {
        int32_t offered = 0, taken = 0;
        FIELDS(offered, taken)
    };
    std::string hero;
    std::vector<Wave> waves;       // that were won
    float healthLostAtTheEnd = 0;  // in the wave that was not won
    bool isWon = false;
    int32_t firstHit = 0;      // the wave that first reached the headquarters, or none
    bool lacksTowers = false;  // after one of the first waves no crate held any
    std::string fallenTo;      // the foe that brought it down
    float hardestBlow = 0;     // by a single foe, in percent of the whole headquarters
    std::string hardestFoe;
    float minutes = 0;  // for a person, thinking included
    OrderedMap<std::string, Tower> towers;
    OrderedMap<std::string, Foe> foes;
    OrderedMap<std::string, Doctrine> doctrines;
    FIELDS(hero, waves, healthLostAtTheEnd, isWon, firstHit, lacksTowers, fallenTo, hardestBlow, hardestFoe,
           minutes, towers, foes, doctrines)

    float HealthLost() const {
        float lost = healthLostAtTheEnd;
        for (const Wave& wave : waves) lost += wave.healthLost;
        return lost;
    }
};

}  // namespace keepfront
