/*
 * Turns the reports of many runs into tables on the standard output. Small helpers first add up
 * foes, towers or waves over the runs, and the printers then divide by the number of runs and sort
 * the lines by a multimap's key. PrintStories tells how each player's runs on a level went, while
 * PrintDetails compares newcomer and practised player. The worths of towers are also handed out as
 * maps. Names and wave counts come from the game's data, which is why Main.cpp begins the Program
 * before it prints.
 */
#include "bench/balance/Print.h"

#include "bench/balance/Targets.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/GlobalSettingsData.h"

#include <array>
#include <fmt/format.h>

namespace keepfront {

using Wave = RunReport::Wave;

// An average over the runs given, also those in which the thing never occurred. There must be at
// least one run.
static float ForEach(const Runs& runs, float sum) { return sum / static_cast<float>(runs.size()); }

float PercentWon(const Runs& runs) {
    return 100 * ForEach(runs, static_cast<float>(std::ranges::count(runs, true, &RunReport::isWon)));
}

static void PrintFalls(PlayerKind player, const Runs& runs) {
    std::map<size_t, int> falls;
    for (const RunReport& run : runs) {
        // A report lists the waves that were survived, so a lost run with 7 of them fell in wave
        // 8.
        if (!run.isWon) falls[run.waves.size() + 1]++;
    }
    std::vector<std::string> waves;
    // The map keeps the waves in order. Three runs lost in wave 8 print as "8 (x3)".
    for (auto& [wave, count] : falls)
        waves.push_back(count == 1 ? std::to_string(wave) : fmt::format("{} (x{})", wave, count));
    fmt::print("{:10}{:4.0f}% won, fell in wave {}\n", NameOf(player), PercentWon(runs),
               fmt::join(waves, " "));
}

// These are sums over the runs; whoever prints them divides.
static std::map<std::string, RunReport::Foe> Foes(const Runs& runs) {
    std::map<std::string, RunReport::Foe> foes;
    for (const RunReport& run : runs) {
        for (auto& [kind, foe] : run.foes) {
            foes[kind].came += foe.came;
            foes[kind].arrived += foe.arrived;
            foes[kind].damage += foe.damage;
        }
    }
    return foes;
}

// Who hurt the headquarters most.
static void PrintWorst(const Runs& runs) {
    constexpr size_t most = 5;
    // Sorted by damage, the largest first. It is a multimap so that two kinds with equal damage
    // both stay.
    std::multimap<float, std::string, std::greater<>> worst;
    for (auto& [kind, foe] : Foes(runs)) worst.emplace(ForEach(runs, foe.damage), kind);
    std::vector<std::string> names;
    for (auto& [damage, kind] : worst) {
        if (names.size() == most) break;
        names.push_back(fmt::format(
            "{} {:.0f}", CharacterData::ResourceLoadEnemy(kind).characterNameLocString.Text(), damage));
    }
    fmt::print("{:10}hurt by {}\n", "", fmt::join(names, ", "));
}

// What each fifth of a run has cost.
static void PrintStory(int32_t level, PlayerKind player, const Runs& runs) {
    constexpr size_t parts = 5;
    // Selects the level in the shared settings, which must happen before the wave count is read.
    // It stays selected afterwards.
    GlobalSettingsData::Instance().SetRunData(level);
    auto last = static_cast<size_t>(GlobalSettingsData::Instance().runData->regularWaveCount);
    std::array<float, parts> lost{}, unspent{}, waves{};
    for (const RunReport& run : runs) {
        for (size_t wave = 0; wave < run.waves.size(); wave++) {
            // Whole-number division finds the fifth: of 30 waves, indices 0 to 5 fall into part 0
            // and index 29 into part 4. The index has to stay below last, or it would leave the
            // arrays.
            size_t part = wave * parts / last;
            // Lost health is averaged over all the runs, also those that fell before. Unspent
            // supply is only added up here and later divided by the waves really played in that
            // fifth.
            lost[part] += ForEach(runs, run.waves[wave].healthLost);
            unspent[part] += run.waves[wave].supplyLeft;
            waves[part]++;
        }
        // The wave that ended a lost run isn't in the list, so its index is the size of the list.
        // After 12 of 30 waves, the loss goes to part 12 * 5 / 30 = 2.
        if (!run.isWon) lost[run.waves.size() * parts / last] += ForEach(runs, run.healthLostAtTheEnd);
    }
    fmt::print("{} {:10}{:4.0f}% won; health lost", level, NameOf(player), PercentWon(runs));
    for (float part : lost) fmt::print("{:6.0f}", part);
    fmt::print("; unspent");
    for (size_t part = 0; part < parts; part++)
        fmt::print("{:5.0f}", unspent[part] / std::max(waves[part], 1.0f));
    fmt::print("\n");
}

void PrintStories(int32_t level, const RunsOfLevel& runs) {
    for (auto& [player, played] : runs) {
        PrintStory(level, player, played);
        PrintFalls(player, played);
        PrintWorst(played);
    }
}

// Of the runs that came so far.
static Wave Average(const Runs& runs, int wave) {
    Wave sum;
    float count = 0;
    for (const RunReport& run : runs) {
        // Waves are numbered from 1. Runs that ended earlier are left out, so late waves show the
        // average of the survivors alone.
        if (static_cast<int>(run.waves.size()) < wave) continue;
        const Wave& one = run.waves[wave - 1];
        count++;
        sum.hqHealth += one.hqHealth;
        sum.seconds += one.seconds;
        sum.supplyEarned += one.supplyEarned;
        sum.towers += one.towers;
        sum.towersDamage += one.towersDamage;
        sum.foesHealth += one.foesHealth;
        sum.supplyLeft += one.supplyLeft;
        sum.cardsLeft += one.cardsLeft;
    }
    // An empty wave tells PrintWaves that nobody came so far.
    if (count == 0) return {};
    // The values are given by position and must follow the order in which the fields of Wave are
    // declared.
    return {sum.hqHealth / count,   sum.seconds / count,      sum.supplyEarned / count,
            sum.towers / count,     sum.towersDamage / count, sum.foesHealth / count,
            sum.supplyLeft / count, sum.cardsLeft / count};
}

// The measured value with the wanted one in brackets, as in "412 (380)".
static std::string Beside(float value, float wanted) { return fmt::format("{:.0f} ({:.0f})", value, wanted); }

static void PrintWaves(const Runs& newcomer, const Runs& practised) {
    fmt::print(
        "\n      Health left to the HQ   The practised player (and the one of Targets.h)\n"
        "wave   newcomer   practised   seconds     Supply earned    towers   damage/s   foes' health   "
        "unspent   cards\n");
    for (const Targets::Wave& wanted : Targets::waves) {
        Wave wave = Average(practised, wanted.number);
        // The table ends at the first wave that no practised run has survived. Newcomers may be
        // gone before that and then show an empty average.
        if (wave.seconds == 0) break;
        fmt::print("{:4}{:10.0f}%{:11.0f}%{:10.0f}{:>18}{:>10}{:>11}{:>15}{:10.0f}{:8.0f}\n", wanted.number,
                   Average(newcomer, wanted.number).hqHealth, wave.hqHealth, wave.seconds,
                   Beside(wave.supplyEarned, wanted.supplyEarned), Beside(wave.towers, wanted.towers),
                   Beside(wave.towersDamage, wanted.towersDamage), Beside(wave.foesHealth, wanted.foesHealth),
                   wave.supplyLeft, wave.cardsLeft);
    }
}

// Lines of a table with what they are sorted by, the largest first.
using Lines = std::multimap<float, std::string, std::greater<>>;
// The key serves to sort and isn't printed.
static void Print(const char* title, const Lines& lines) {
    fmt::print("\n{}\n", title);
    for (auto& [_, line] : lines) fmt::print("{}\n", line);
}

// Sums for each kind of tower. The grown figures are kept apart, as they belong to fully upgraded
// towers.
static std::map<std::string, RunReport::Tower> Towers(const Runs& runs) {
    std::map<std::string, RunReport::Tower> towers;
    for (const RunReport& run : runs) {
        for (auto& [kind, tower] : run.towers) {
            towers[kind].built += tower.built;
            towers[kind].damage += tower.damage;
            towers[kind].expected += tower.expected;
            towers[kind].grownDamage += tower.grownDamage;
            towers[kind].grownExpected += tower.grownExpected;
        }
    }
    return towers;
}

// Towers that hold foes, slow them, or send somebody: what they save, `balance doctrines CB20` tells.
static constexpr std::array Helpers{"CB08", "CB11", "CB20",      "F101",     "F101R",
                                    "F106", "F302", "F2H09CB01", "F2H10CB01"};

std::map<std::string, float> WorthOfTowers(const Runs& runs) {
    std::map<std::string, float> worths;
    for (auto& [kind, tower] : Towers(runs)) {
        // Helpers are left out because their damage doesn't show what they are good for. The test
        // of expected also protects the division: 30000 done of 40000 expected gives 0.75.
        if (tower.damage > 0 && tower.expected > 0 && !std::ranges::count(Helpers, kind))
            worths[kind] = tower.damage / tower.expected;
    }
    return worths;
}

std::map<std::string, float> WorthOfGrownTowers(const Runs& runs) {
    constexpr float leastWork = 20000;  // else chance decides
    std::map<std::string, float> worths;
    for (auto& [kind, tower] : Towers(runs)) {
        // The threshold keeps the division defined, too.
        if (tower.grownExpected > leastWork && !std::ranges::count(Helpers, kind))
            worths[kind] = tower.grownDamage / tower.grownExpected;
    }
    return worths;
}

void PrintTowers(const Runs& runs) {
    auto towers = Towers(runs);
    Lines lines;
    // The rows come from WorthOfTowers, so helpers and towers that did no damage don't appear.
    for (auto& [kind, worth] : WorthOfTowers(runs)) {
        const RunReport::Tower& tower = towers[kind];
        // The last column is taken straight from the sums, without the threshold of
        // WorthOfGrownTowers, so it may rest on little work. A tower that was never fully upgraded
        // shows 0%.
        lines.emplace(worth, fmt::format("{:12}{:18}{:8.2f}{:14.0f}%{:16.0f}%", kind,
                                         BuildingData::ResourceLoadRegular(kind).buildingNameLocString.Text(),
                                         ForEach(runs, static_cast<float>(tower.built)), 100 * worth,
                                         100 * tower.grownDamage / std::max(tower.grownExpected, 1.0f)));
    }
    Print("tower                         each run   earned of its price   of its supply, fully upgraded",
          lines);
}

static void PrintDoctrines(const Runs& runs) {
    std::map<std::string, RunReport::Doctrine> doctrines;
    for (const RunReport& run : runs) {
        for (auto& [name, doctrine] : run.doctrines) {
            doctrines[name].offered += doctrine.offered;
            doctrines[name].taken += doctrine.taken;
        }
    }
    Lines lines;
    for (auto& [name, doctrine] : doctrines) {
        // Sorted by how often a doctrine was taken when it was offered: 10 of 40 is 25%, and
        // stands above 30 of 200.
        float taken = static_cast<float>(doctrine.taken) / static_cast<float>(doctrine.offered);
        lines.emplace(taken, fmt::format("{:10}{:22}{:6}{:8.0f}%", name,
                                         SkillData::ResourceLoad(name).skillTitleLocString.Text(),
                                         doctrine.offered, 100 * taken));
    }
    Print("doctrine                       offered   taken", lines);
}

static void PrintFoes(const Runs& newcomer, const Runs& practised) {
    auto figures = [](const Runs& runs, const RunReport::Foe& foe) {
        // A foe that never came counts as one here, which gives 0% instead of a division by zero.
        float came = static_cast<float>(std::max(foe.came, 1));
        return fmt::format("{:14.1f}%{:10.0f}", 100 * static_cast<float>(foe.arrived) / came,
                           ForEach(runs, foe.damage));
    };
    auto others = Foes(practised);
    Lines lines;
    for (auto& [kind, foe] : Foes(newcomer)) {
        // Looking up a kind that practised players never met adds an empty entry, so its figures
        // print as 0. This sum only sorts the rows and drops those below 1; each column divides by
        // the number of its own runs.
        float damage = ForEach(newcomer, foe.damage + others[kind].damage);
        if (damage < 1) continue;
        lines.emplace(damage,
                      fmt::format("{:6}{:18}{}{}", kind,
                                  CharacterData::ResourceLoadEnemy(kind).characterNameLocString.Text(),
                                  figures(newcomer, foe), figures(practised, others[kind])));
    }
    Print(
        "                                   newcomer               practised\n"
        "foe                         got through    damage    got through    damage to the HQ in a run",
        lines);
}

void PrintDetails(const RunsOfLevel& runs) {
    fmt::print("\n");
    for (auto& [player, played] : runs) PrintFalls(player, played);
    // Throws if one of the two players has no runs. Main.cpp gets here only when no single player
    // was asked for.
    const Runs &newcomer = runs.at(PlayerKind::Newcomer), &practised = runs.at(PlayerKind::Practised);
    PrintWaves(newcomer, practised);
    PrintTowers(practised);
    PrintDoctrines(practised);
    PrintFoes(newcomer, practised);
}

}  // namespace keepfront
