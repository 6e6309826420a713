/*
 * Sums up values, hits and time, for the wave and for the game, and makes averages of them.
 * AddValue may come several times for one hit, until IncreaseCounters closes it.
 */
#include "game/saved/LiveStats.h"

namespace keepfront {

void LiveStat::AddValue(float value) {
    valueThisGame += value;
    valueThisWave += value;
    currentValue += value;
}

void LiveStat::IncreaseCounters() {
    countThisGame++;
    countThisWave++;
    // A hit that did nothing still counts, but the last value stays that of an earlier hit.
    if (currentValue > 0) lastValue = currentValue;
    currentValue = 0;
}

void LiveStat::TimeSpent(float seconds) {
    timeSpentThisGame += seconds;
    timeSpentThisWave += seconds;
}

void LiveStat::StartNewWave() {
    valueThisWave = timeSpentThisWave = 0;
    countThisWave = 0;
    entityInstances = 0;
    // While the game's sum is still 0, its time and hits start anew with each wave, so that they
    // don't lower later averages.
    if (valueThisGame != 0) return;
    timeSpentThisGame = 0;
    countThisGame = 0;
}

// With no hits counted the sum comes back undivided: 30 stays 30, while 30 over 4 hits gives 7.5.
static float ForEach(float value, int64_t count) {
    return count == 0 ? value : value / static_cast<float>(count);
}
static float ForEachSecond(float value, float seconds) { return seconds <= 0 ? 0 : value / seconds; }

float LiveStat::AverageThisGame() const { return ForEach(valueThisGame, countThisGame); }
float LiveStat::AverageThisWave() const { return ForEach(valueThisWave, countThisWave); }
float LiveStat::AveragePerSecondsThisGame() const { return ForEachSecond(valueThisGame, timeSpentThisGame); }
float LiveStat::AveragePerSecondsThisWave() const { return ForEachSecond(valueThisWave, timeSpentThisWave); }

void LiveStats::TimeSpent(float seconds) {
    DamageDone.TimeSpent(seconds);
    DamageOverkill.TimeSpent(seconds);
}

void LiveStats::StartNewWave() {
    DamageDone.StartNewWave();
    DamageOverkill.StartNewWave();
}

}  // namespace keepfront
