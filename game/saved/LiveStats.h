#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Fields.h"
#include "engine/core/Ordered.h"

#include <cstdint>
#include <string>

namespace keepfront {

// Damage that took away shield or health, and what went beyond the health that was left.
ENUM(LiveStatType, DamageDone, DamageOverkill)

// A sum over many hits, for the wave and for the game.
class LiveStat {
public:
    LiveStat() = default;
    LiveStat(float thisGame, float thisWave) : valueThisGame(thisGame), valueThisWave(thisWave) {}

    int64_t countThisGame = 0, countThisWave = 0;  // hits
    float valueThisGame = 0, valueThisWave = 0;
    float timeSpentThisGame = 0, timeSpentThisWave = 0;  // seconds in which its owner was moving
    float lastValue = 0;                                 // of the last hit that did anything
    float currentValue = 0;                              // of the hit under way
    int32_t entityInstances = 0;                         // of this kind that came in this wave
    FIELDS(countThisGame, countThisWave, valueThisGame, valueThisWave, timeSpentThisGame, timeSpentThisWave,
           lastValue, currentValue, entityInstances)

    void AddValue(float value);
    void IncreaseCounters();  // closes the hit
    void TimeSpent(float seconds);
    void IncrementEntityInstances() { entityInstances++; }
    void StartNewWave();

    // For each hit, and for each second.
    float AverageThisGame() const;
    float AverageThisWave() const;
    float AveragePerSecondsThisGame() const;
    float AveragePerSecondsThisWave() const;
};

// What one entity has done, or all children of one kind.
class LiveStats {
public:
    LiveStat DamageDone, DamageOverkill;
    FIELDS(DamageDone, DamageOverkill)

    LiveStat& GetLiveStatByType(LiveStatType type) {
        return type == LiveStatType::DamageDone ? DamageDone : DamageOverkill;
    }
    void AddValue(LiveStatType type, float value) { GetLiveStatByType(type).AddValue(value); }
    void IncreaseCounters(LiveStatType type) { GetLiveStatByType(type).IncreaseCounters(); }
    void TimeSpent(float seconds);
    void StartNewWave();
};

// By the type of the child: a weapon, a bullet, a character, a building.
using ChildLiveStats = OrderedMap<std::string, LiveStats>;

}  // namespace keepfront
