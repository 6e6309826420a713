#pragma once

#include <array>

namespace keepfront {

// How an expedition should go.
struct Targets {
    // Runs won, in percent, for each level from the tutorial on. These newcomers decide at random. On the
    // last two levels people win more often than all of them, and their numbers suit people: see `careful`.
    struct Wins {
        int newcomer, practised, veteran;
    };
    static constexpr std::array<Wins, 7> wins{
        {{100, 100, 100}, {45, 90, 95}, {25, 70, 90}, {25, 70, 85}, {5, 50, 70}, {0, 35, 40}, {0, 5, 10}}};
    static constexpr float winsTolerance = 5;

    // What a careful one feels, who thinks about each tower: on Calm Water a newcomer, on the two hardest
    // expeditions somebody who knows the game. Their boards are these runs by hand, which ended in the last
    // wave.
    struct Careful {
        const char* boards;
        int stopsBuilding;  // with what stands in this wave
        float stillWins;    // at most, in percent
    };
    static constexpr std::array<Careful, 3> careful{
        {{"calm-water-11", 13, 20}, {"full-storm", 19, 35}, {"expert", 26, 25}}};
    static constexpr int firstWound = 7;         // in this wave at the latest
    static constexpr float wound = 20;           // in points
    static constexpr float withoutAScratch = 3;  // so many waves in a row, at most
    static constexpr float lastWave = 200;       // at least, that it costs

    // What a practised player feels, on every level.
    static constexpr float lowestHealth[] = {30,
                                             65};  // of the headquarters in a won run: the median, in percent
    static constexpr float wavesThatHit[] = {50, 85};  // in percent, from the fourth on
    static constexpr float lostInOneWave = 40;         // at most, in percent of the lost runs
    static constexpr float unspent = 100;    // supply, in the last third: under the price of a tower
    static constexpr float lacksTowers = 5;  // at most, in percent of the runs, in the first crates

    static constexpr float lostInTheSecondHalf =
        50;  // at least, in percent of all health that a veteran loses

    static constexpr float leastWorthOfATower = 0.5f, mostWorthOfATower = 2;  // of the median
    static constexpr float winsBetweenHeroes = 10;  // in percent, also between factions
    static constexpr float winsByGoodCrates = 10;   // at least
    static constexpr float mostTaken = 90;          // of one doctrine, in percent of the times it is offered
    static constexpr float fallenToOldOnes = 60;    // at most, in percent of the lost runs
    static constexpr float leastMinutes = 35, mostMinutes = 50;

    // What a practised player has after a wave, on one battlefront.
    struct Wave {
        int number;
        float supplyEarned, towers, towersDamage, foesHealth;
    };
    static constexpr std::array<Wave, 10> waves{{{1, 95, 3, 33, 540},
                                                 {3, 300, 5, 60, 1700},
                                                 {5, 570, 8, 90, 3100},
                                                 {7, 900, 11, 150, 5800},
                                                 {11, 1450, 17, 300, 11000},
                                                 {15, 2100, 24, 500, 20000},
                                                 {20, 3000, 31, 850, 40000},
                                                 {25, 4000, 38, 1700, 72000},
                                                 {30, 5300, 46, 2600, 150000},
                                                 {35, 7200, 56, 4000, 290000}}};
};

}  // namespace keepfront
