/*
 * Prints the outcome of simulated runs as a table on the console, each row with a figure, what is
 * wanted of it and what was measured. PrintTable leads through the sections; small functions
 * reduce a list of runs to one number, and Row writes it down and marks a miss. The bounds come
 * largely from Targets, while a few, such as waves 3 to 5 for the first hit, stand here. Level
 * names and the count of waves are read from GlobalSettingsData, whose run data is switched from
 * level to level on the way, so whatever depends on a level has to set it first.
 */
#include "bench/balance/Print.h"
#include "bench/balance/Targets.h"
#include "game/data/player/HeroData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/GlobalSettingsData.h"

#include <fmt/format.h>

namespace keepfront {

// The widths 58, 12 and 20 are also those of the heading in PrintTable and have to change together
// with it. A row that misses its target ends in "<".
static void Row(const std::string& figure, const std::string& wanted, const std::string& measured,
                bool isMet) {
    fmt::print("{:<58}{:>12}{:>20}  {}\n", figure, wanted, measured, isMet ? "" : "<");
}

// Copies the runs of one kind of player from all levels into one list. `at` throws if a level
// lacks that player, so each level must hold the kind that is asked for.
static Runs OfAll(const AllRuns& all, PlayerKind player) {
    Runs runs;
    for (auto& [_, level] : all) runs.insert(runs.end(), level.at(player).begin(), level.at(player).end());
    return runs;
}

// -- runs won ----------------------------------------------------------------------------

static std::string NameOfLevel(int32_t level) {
    // The title belongs to the current run data, so the level is switched before it is read. The
    // switch outlasts the call.
    GlobalSettingsData::Instance().SetRunData(level);
    return GlobalSettingsData::Instance().runData->titleLocString.Text();
}

static void PrintWins(int32_t level, const RunsOfLevel& runs) {
    // `at` throws for a level without an entry in Targets: with seven entries, levels 0 to 6 are
    // valid.
    const Targets::Wins& wanted = Targets::wins.at(level);
    auto print = [&](PlayerKind player, const char* name, int wins) {
        float won = PercentWon(runs.at(player));
        // The check takes the share before rounding. With 70 wanted, 65 to 75 passes, but 64.6 is
        // printed as 65 and marked all the same.
        Row(fmt::format("{}, won by {}, %", NameOfLevel(level), name), std::to_string(wins),
            fmt::format("{:.0f}", won), std::abs(won - static_cast<float>(wins)) <= Targets::winsTolerance);
    };
    print(PlayerKind::Newcomer, "newcomers", wanted.newcomer);
    print(PlayerKind::Practised, "practised players", wanted.practised);
    print(PlayerKind::Veteran, "veterans", wanted.veteran);
}

// Runs won more often than on the average of their levels, in percent, by some trait of the run. Part of what
// few runs differ by is chance: that part is taken out.
static std::map<std::string, float> Advantage(const AllRuns& all,
                                              const std::function<std::string(const RunReport&)>& trait) {
    // First sums over the runs of a group, then, after the division below, its mean difference and
    // the variance that chance alone gives that mean.
    struct Group {
        float difference = 0, chance = 0, count = 0;
    };
    std::map<std::string, Group> groups;
    for (auto& [_, level] : all) {
        for (PlayerKind player : {PlayerKind::Practised, PlayerKind::Gambler}) {
            const Runs& runs = level.at(player);
            // Each run is held against the average of its own level and player, so a hero who was
            // played more often on hard levels does not look weak for it.
            float average = PercentWon(runs);
            for (const RunReport& run : runs) {
                Group& group = groups[trait(run)];
                group.difference += (run.isWon ? 100.0f : 0.0f) - average;
                // The variance of a single run that is won with this chance, in squared percent:
                // at an average of 50 it is 2500.
                group.chance += average * (100 - average);
                group.count++;
            }
        }
    }
    float spread = 0;
    for (auto& [_, group] : groups) {
        group.difference /= group.count;
        // The variance of a mean is the sum of the variances over the squared count: 100 runs at
        // 2500 each give 250000 / 10000 = 25, a standard deviation of 5 points.
        group.chance /= group.count * group.count;
        // Squared differences contain chance as well, so it is subtracted; what remains estimates
        // how far the groups truly lie apart. Two groups at +6 and -6 with a chance of 11 each
        // give (25 + 25) / 2 = 25.
        spread += group.difference * group.difference - group.chance;
    }
    // The estimate can fall to zero or below when chance explains everything. The lower limit
    // keeps the division below defined and shrinks the advantages almost to nothing.
    spread = std::max(spread / static_cast<float>(groups.size()), 0.01f);
    std::map<std::string, float> advantages;
    // Shrinks each difference towards zero, the more so the fewer runs stand behind it. With a
    // spread of 25 and a chance of 11, a difference of 6 becomes 6 * 25 / 36, about 4.2.
    for (auto& [name, group] : groups) advantages[name] = group.difference * spread / (spread + group.chance);
    return advantages;
}

static void PrintAdvantages(const char* figure, const std::map<std::string, float>& advantages) {
    // Both iterators are dereferenced at once, so there must be at least one group. Best at +4 and
    // worst at -7 make 11, which is over the limit of 10.
    auto [least, most] = std::ranges::minmax_element(advantages, {}, [](auto& one) { return one.second; });
    float difference = most->second - least->second;
    Row(fmt::format("{}, best ({}) - worst ({}), %", figure, most->first, least->first),
        fmt::format("<= {:.0f}", Targets::winsBetweenHeroes), fmt::format("{:.0f}", difference),
        difference <= Targets::winsBetweenHeroes);
}

// -- danger ------------------------------------------------------------------------------

static void PrintDanger(const Runs& newcomers, const AllRuns& all) {
    std::vector<int32_t> hits;
    int early = 0;
    for (const RunReport& run : newcomers) {
        // A run without any hit counts as wave 99, which sorts it behind all real waves instead of
        // before them.
        hits.push_back(run.firstHit > 0 ? run.firstHit : 99);
        // `waves` holds the waves before the one that ended a lost run, so fewer than 5 means that
        // it fell in the fifth or earlier.
        if (!run.isWon && run.waves.size() < 5) early++;
    }
    std::ranges::sort(hits);
    // The upper of the two middle values if their number is even. At least one newcomer run is
    // needed.
    int32_t median = hits[hits.size() / 2];
    Row("Calm Water, newcomers first hit in wave (median)", "3 - 5", std::to_string(median),
        median >= 3 && median <= 5);
    Row("Calm Water, newcomers lost before wave 6", "0", std::to_string(early), early == 0);

    // Counted over all levels, unlike the two rows above, which look at one level only.
    float lost = 0, toOldOnes = 0;
    for (PlayerKind player : {PlayerKind::Newcomer, PlayerKind::Practised}) {
        for (const RunReport& run : OfAll(all, player)) {
            if (run.isWon) continue;
            lost++;
            if (run.fallenTo.starts_with("FW")) toOldOnes++;
        }
    }
    float part = 100 * toOldOnes / std::max(lost, 1.0f);
    Row("Lost runs that an Old One ended, %", fmt::format("<= {:.0f}", Targets::fallenToOldOnes),
        fmt::format("{:.0f}", part), part <= Targets::fallenToOldOnes);
}

// Takes its values as a copy because nth_element reorders them. It puts only the middle one in its
// place, which is all that is needed; 10, 20, 30, 40 give 30. No values give 0.
static float Median(std::vector<float> values) {
    if (values.empty()) return 0;
    auto middle = values.begin() + static_cast<ptrdiff_t>(values.size() / 2);
    std::ranges::nth_element(values, middle);
    return *middle;
}

// The lowest point of each won run first, then the median of those. Lost runs are left out, and
// without any won run the result is 0.
static float LowestHealth(const Runs& runs) {
    std::vector<float> lowest;
    for (const RunReport& run : runs) {
        if (run.isWon)
            lowest.push_back(std::ranges::min(run.waves, {}, &RunReport::Wave::lowestHealth).lowestHealth);
    }
    return Median(lowest);
}

static float WavesThatHit(const Runs& runs) {
    constexpr size_t calm = 3;
    float waves = 0, hits = 0;
    for (const RunReport& run : runs) {
        // Indices start at 0, so 3 is the fourth wave. Waves of all runs are pooled: long runs
        // weigh more, and those with three waves or fewer add nothing.
        for (size_t wave = calm; wave < run.waves.size(); wave++) {
            waves++;
            if (run.waves[wave].isHit) hits++;
        }
    }
    return 100 * hits / std::max(waves, 1.0f);
}

// By the wave that ends the most.
static float LostInOneWave(const Runs& runs) {
    std::map<size_t, float> falls;
    float lost = 0, most = 0;
    for (const RunReport& run : runs) {
        if (run.isWon) continue;
        lost++;
        // The key is the number of waves before the fall, and `most` follows the highest counter
        // as it grows. If 4 of 10 lost runs share a key, the result is 40.
        most = std::max(most, ++falls[run.waves.size()]);
    }
    return 100 * most / std::max(lost, 1.0f);
}

static float Unspent(const Runs& runs) {
    std::vector<float> unspent;
    for (const RunReport& run : runs) {
        // Whole-number division: 20 waves start at index 13, so the last seven count.
        for (size_t wave = run.waves.size() * 2 / 3; wave < run.waves.size(); wave++)
            unspent.push_back(run.waves[wave].supplyLeft);
    }
    return Median(unspent);
}

static float LacksTowers(const Runs& runs) {
    return 100 * static_cast<float>(std::ranges::count(runs, true, &RunReport::lacksTowers)) /
           static_cast<float>(runs.size());
}

// Of all health that the headquarters lost.
static float LostInTheSecondHalf(const Runs& runs) {
    float all = 0, late = 0;
    auto half = static_cast<size_t>(GlobalSettingsData::Instance().runData->regularWaveCount / 2);
    for (const RunReport& run : runs) {
        // Goes one step past the recorded waves on purpose: the last step adds the health lost at
        // the end, which has no entry of its own.
        for (size_t wave = 0; wave <= run.waves.size(); wave++) {
            float lost = wave < run.waves.size() ? run.waves[wave].healthLost : run.healthLostAtTheEnd;
            all += lost;
            // Half of 15 waves is 7, so counting begins with the eighth wave. The run data must be
            // that of the level measured, which PrintCurve sees to.
            if (wave >= half) late += lost;
        }
    }
    return 100 * late / std::max(all, 1.0f);
}

// One figure for each level.
static void PrintCurve(const AllRuns& all, const char* figure, float least, float most,
                       float (*measure)(const Runs&), PlayerKind player = PlayerKind::Practised) {
    std::vector<std::string> measured;
    bool isMet = true;
    for (auto& [number, level] : all) {
        GlobalSettingsData::Instance().SetRunData(number);
        float value = measure(level.at(player));
        measured.push_back(fmt::format("{:.0f}", value));
        // A single level outside the bounds marks the whole row, though the row shows the values
        // of all levels.
        isMet &= value >= least && value <= most;
    }
    // A bound of 0 below or 100 above is left out of the text. The lower one is asked first, so 0
    // and 100 together, as for unspent supply, read "<= 100".
    std::string wanted = least == 0    ? fmt::format("<= {:.0f}", most)
                         : most == 100 ? fmt::format(">= {:.0f}", least)
                                       : fmt::format("{:.0f} - {:.0f}", least, most);
    Row(figure, wanted, fmt::to_string(fmt::join(measured, " ")), isMet);
}

static void PrintCurves(const AllRuns& all) {
    auto [lowest, highest] = Targets::lowestHealth;
    PrintCurve(all, "Lowest health of the HQ in a won run, % (median)", lowest, highest, LowestHealth);
    auto [fewest, most] = Targets::wavesThatHit;
    PrintCurve(all, "Waves from the fourth on that hit the HQ, %", fewest, most, WavesThatHit);
    PrintCurve(all, "Lost runs that the same wave ended, %", 0, Targets::lostInOneWave, LostInOneWave);
    PrintCurve(all, "Supply unspent in the last third (median)", 0, Targets::unspent, Unspent);
    PrintCurve(all, "Veterans' health lost in the second half, %", Targets::lostInTheSecondHalf, 100,
               LostInTheSecondHalf, PlayerKind::Veteran);
    PrintCurve(all, "Supply that veterans leave in the last third (median)", 0, Targets::unspent, Unspent,
               PlayerKind::Veteran);
    PrintCurve(all, "Runs whose first crates lacked towers, %", 0, Targets::lacksTowers, LacksTowers);
}

// -- towers, crates and doctrines -----------------------------------------------------------

static float MedianOf(const std::map<std::string, float>& worths) {
    std::vector<float> values;
    for (auto& [_, worth] : worths) values.push_back(worth);
    return Median(std::move(values));
}

static void PrintNames(const char* figure, const std::vector<std::string>& names) {
    Row(figure, "0", std::to_string(names.size()), names.empty());
    if (!names.empty()) fmt::print("    {}\n", fmt::join(names, " "));
}

// Those that are too weak, or too strong, at every level, where somebody plays them well.
static void PrintTowers(const AllRuns& all) {
    std::map<std::string, std::pair<bool, bool>> isAlways;
    for (auto& [_, level] : all) {
        auto worths = WorthOfTowers(level.at(PlayerKind::Veteran));
        float median = MedianOf(worths);
        for (auto& [kind, worth] : worths) {
            // Each kind starts as both weak and strong and loses either claim at the first level
            // that contradicts it. Levels where it has no worth do not count against it.
            auto& [weak, strong] = isAlways.try_emplace(kind, true, true).first->second;
            // With a median of 40, below 20 is weak and above 80 is strong; the bounds themselves
            // are neither.
            weak &= worth < Targets::leastWorthOfATower * median;
            strong &= worth > Targets::mostWorthOfATower * median;
        }
    }
    std::vector<std::string> weak, strong, grown;
    for (auto& [kind, is] : isAlways) {
        if (is.first) weak.push_back(kind);
        if (is.second) strong.push_back(kind);
    }
    // Grown towers are judged over all levels at once and against their own median.
    auto worths = WorthOfGrownTowers(OfAll(all, PlayerKind::Veteran));
    float median = MedianOf(worths);
    for (auto& [kind, worth] : worths) {
        if (worth > Targets::mostWorthOfATower * median) grown.push_back(kind);
    }
    PrintNames("Towers always under half the median worth", weak);
    PrintNames("Towers always over twice the median worth", strong);
    PrintNames("Fully upgraded towers over twice the median worth", grown);
}

static void PrintCrates(const AllRuns& all) {
    float difference = 0;
    for (auto& [_, level] : all)
        difference += PercentWon(level.at(PlayerKind::Practised)) - PercentWon(level.at(PlayerKind::Gambler));
    // The mean of the differences by level, so each level weighs the same however many runs it
    // has.
    difference /= static_cast<float>(all.size());
    Row("Won more often by who picks crates for his board, %",
        fmt::format(">= {:.0f}", Targets::winsByGoodCrates), fmt::format("{:.0f}", difference),
        difference >= Targets::winsByGoodCrates);
}

static void PrintDoctrines(const AllRuns& all) {
    constexpr int32_t fewest = 20;
    std::map<std::string, RunReport::Doctrine> doctrines;
    for (const RunReport& run : OfAll(all, PlayerKind::Practised)) {
        for (auto& [name, doctrine] : run.doctrines) {
            doctrines[name].offered += doctrine.offered;
            doctrines[name].taken += doctrine.taken;
        }
    }
    std::vector<std::string> names;
    for (auto& [name, doctrine] : doctrines) {
        float taken = 100 * static_cast<float>(doctrine.taken) / static_cast<float>(doctrine.offered);
        // Rarely offered doctrines prove nothing, so fewer than 20 offers are passed over. 18
        // taken out of 20 is exactly 90 % and is listed.
        if (doctrine.offered >= fewest && taken >= Targets::mostTaken) names.push_back(name);
    }
    PrintNames("Doctrines taken nine times out of ten", names);
}

static void PrintLength(int32_t level, const Runs& runs) {
    float minutes = 0, count = 0;
    for (const RunReport& run : runs) {
        if (!run.isWon) continue;
        minutes += run.minutes;
        count++;
    }
    // Without a won run there is no length to judge, and the row is dropped rather than marked.
    if (count == 0) return;
    minutes /= count;
    Row(fmt::format("{}, minutes of a won run", NameOfLevel(level)),
        fmt::format("{:.0f} - {:.0f}", Targets::leastMinutes, Targets::mostMinutes),
        fmt::format("{:.0f}", minutes), minutes >= Targets::leastMinutes && minutes <= Targets::mostMinutes);
}

void PrintTable(const AllRuns& all) {
    // The number in the heading is taken from the first player of the first level, so `all` must
    // not be empty, and it speaks for the rest only if all played equally often.
    fmt::print("\n{} runs of each player at each level\n\n{:<58}{:>12}{:>20}\n",
               all.begin()->second.begin()->second.size(), "figure", "wanted", "measured");
    for (auto& [level, runs] : all) PrintWins(level, runs);
    // Without level 1 the whole section on danger is skipped, including its row over all levels.
    if (auto calm = all.find(1); calm != all.end()) PrintDanger(calm->second.at(PlayerKind::Newcomer), all);
    PrintCurves(all);
    PrintTowers(all);
    // The first two characters of the hero's name serve as the faction.
    PrintAdvantages("Factions", Advantage(all, [](auto& run) { return run.hero.substr(0, 2); }));
    PrintAdvantages("Heroes", Advantage(all, [](auto& run) { return run.hero; }));
    PrintCrates(all);
    PrintDoctrines(all);
    for (auto& [level, runs] : all) PrintLength(level, runs.at(PlayerKind::Practised));
}

}  // namespace keepfront
