/*
 * Lets a player fight the next wave of each saved board, against several swarms, and prints what
 * the headquarters lose. FightAll spreads the fights over the workers, which hand back their
 * reports as files, and gathers them by run and wave for the printing functions. Boards::On begins
 * and ends the program for every fight, so no fights may be started while the program is already
 * open. That is why Boards::Print opens it only after its fights, to look up names, and closes it
 * before PrintCareful fights again.
 */
#include "bench/balance/Boards.h"

#include "bench/balance/Print.h"
#include "bench/balance/SimplePlayer.h"
#include "bench/balance/Targets.h"
#include "bench/balance/Workers.h"
#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "game/Services.h"
#include "game/data/fighters/CharacterData.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/GameRoundService.h"

#include <fmt/format.h>
#include <map>

namespace keepfront {

namespace fs = std::filesystem;

fs::path Boards::Folder() { return Folders::Content().parent_path() / "bench/balance/boards"; }

std::vector<fs::path> Boards::All() {
    std::vector<fs::path> boards;
    for (auto& entry : fs::recursive_directory_iterator(Folder())) {
        if (entry.path().extension() == ".gd") boards.push_back(entry.path());
    }
    // By run first, then by wave as a number, so that 10 follows 9 however the names are padded.
    // FightAll relies on this order to carry boldness from one wave to the next. A file name has
    // to begin with its wave, or std::stoi throws.
    std::ranges::sort(boards, {}, [](const fs::path& board) {
        return std::pair(board.parent_path(), std::stoi(board.stem().string()));
    });
    return boards;
}

void Boards::On(const fs::path& board, const std::function<void(SimplePlayer&)>& play) {
    const fs::path saves = Workers::Saves();
    Program::Begin();
    Log::ShowFrom(LogKind::Warning);
    Time::Hold();
    Folders::SetData(saves);
    fs::create_directories(saves / "SaveFolder");
    // The fight works on a copy under the name of the saved progress, so the board itself stays as
    // it is. It has to be there before the player loads it.
    fs::copy_file(board, saves / "SaveFolder/Progress.gd");
    {
        // The player lives in a block of its own, so that it is gone before Program::End.
        SimplePlayer player("", 1, PlayerKind::Practised, "");
        player.PrepareSavedBoard();
        play(player);
    }
    Program::End();
    fs::remove_all(saves);
}

// A board, and how each swarm went there.
struct Fought {
    int wave = 0;
    Runs swarms;

    // The average over the swarms, summed share by share. Without swarms it is 0.
    float Lost() const {
        float lost = 0;
        for (const RunReport& one : swarms) lost += one.HealthLost() / static_cast<float>(swarms.size());
        return lost;
    }
    // How far the dearest swarm and the cheapest one lie apart.
    float Luck() const {
        // With losses of 100, 250 and 400 this gives 300. It needs at least one swarm.
        const auto [least, most] = std::ranges::minmax(swarms, {}, &RunReport::HealthLost);
        return most.HealthLost() - least.HealthLost();
    }
    int Fallen() const {
        return static_cast<int>(
            std::ranges::count_if(swarms, [](auto& one) { return !one.fallenTo.empty(); }));
    }
};
using RecordedRuns = std::map<std::string, std::vector<Fought>>;

// Each run against so many swarms, one board after the other. How bold a wave leaves the swarm, the next one
// feels.
static RecordedRuns FightAll(const std::vector<fs::path>& boards, int swarms,
                             const std::function<RunReport(SimplePlayer&, int swarm)>& fight) {
    // Groups the boards by the name of their folder, which is the run. They keep the order they
    // come in, so the waves of a run stay sorted.
    std::map<std::string, std::vector<fs::path>> runs;
    for (const fs::path& board : boards) runs[board.parent_path().filename()].push_back(board);
    std::vector<std::string> names;
    for (auto& [name, _] : runs) names.push_back(name);
    auto file = [](const fs::path& board, int swarm) {
        return Workers::Results() /
               fmt::format("{}-{}-{}", board.parent_path().filename().string(), board.stem().string(), swarm);
    };
    // The unit of work is one run against one swarm, since its waves depend on each other and
    // cannot be split. With 3 swarms, i = 7 is swarm 1 of the run names[2].
    Workers::Share(names.size() * swarms, [&](size_t i) {
        const int swarm = static_cast<int>(i) % swarms;
        std::optional<int32_t> boldness;
        for (const fs::path& board : runs[names[i / swarms]]) {
            Boards::On(board, [&](SimplePlayer& player) {
                // A reference into the service, so after the fight it holds what the wave has made
                // of it. It is fetched for each board because the program begins anew there. The
                // first board has no forerunner and keeps its saved value.
                int32_t& now = Services::GameRoundService().hqTension;
                now = boldness.value_or(now);
                WriteFile(file(board, swarm), WriteText(fight(player, swarm)));
                boldness = now;
            });
        }
    });
    RecordedRuns all;
    for (auto& [name, run] : runs) {
        for (const fs::path& board : run) {
            // Swarms are read in the order of their numbers, so the same index means the same
            // swarm on every board of a run. WithoutAScratch depends on that.
            Fought& fought = all[name].emplace_back(std::stoi(board.stem().string()));
            for (int swarm = 0; swarm < swarms; swarm++)
                ReadText(ReadFile(file(board, swarm)).value(), fought.swarms.emplace_back());
        }
    }
    // The next call uses the same file names, so old reports must not be left lying about.
    fs::remove_all(Workers::Results());
    return all;
}

static void PrintWave(const Fought& fought) {
    // The hardest blow of any swarm, not an average. When nothing hit the headquarters the column
    // stays empty, and no foe is looked up.
    const RunReport& hardest = *std::ranges::max_element(fought.swarms, {}, &RunReport::hardestBlow);
    std::string blow, end;
    if (hardest.hardestBlow > 0)
        blow =
            fmt::format("{:3.0f}% by {}", hardest.hardestBlow,
                        CharacterData::ResourceLoadEnemy(hardest.hardestFoe).characterNameLocString.Text());
    if (fought.Fallen() > 0)
        end = fmt::format("  fell {} of {} times", fought.Fallen(), fought.swarms.size());
    fmt::print("{:4}{:8.0f}   {}{}\n", fought.wave, fought.Lost(), blow, end);
}

// How dangerous each part of a run is for those who play well.
static void PrintParts(const RecordedRuns& runs) {
    fmt::print("\nwaves      median lost   nothing lost   over 600 lost\n");
    // Both ends are included. A wave beyond 35 falls into none of these parts.
    for (auto [first, last] : {std::pair{1, 3}, {4, 9}, {10, 15}, {16, 21}, {22, 28}, {29, 35}}) {
        std::vector<float> lost;
        for (auto& [_, run] : runs) {
            for (const Fought& fought : run) {
                if (fought.wave < first || fought.wave > last) continue;
                for (const RunReport& one : fought.swarms) lost.push_back(one.HealthLost());
            }
        }
        // Parts without boards are left out, as there would be no median and a division by zero.
        if (lost.empty()) continue;
        std::ranges::sort(lost);
        auto part = [&](auto is) {
            return 100 * static_cast<float>(std::ranges::count_if(lost, is)) /
                   static_cast<float>(lost.size());
        };
        // The middle one of the sorted losses. Of an even number it is the upper of the two in the
        // middle: of four, the third.
        fmt::print("{:2} to {:2}{:14.0f}{:14.0f}%{:15.0f}%\n", first, last, lost[lost.size() / 2],
                   part([](float one) { return one < 1; }), part([](float one) { return one > 600; }));
    }
}

// The longest row of waves that cost nothing, on the average of the swarms. The first three may.
static float WithoutAScratch(const std::vector<Fought>& run) {
    float sum = 0;
    const size_t swarms = run.front().swarms.size();
    for (size_t swarm = 0; swarm < swarms; swarm++) {
        // Losses of 0, 0, 50, 0, 0 and 0 from wave 4 on make row count 1, 2, 0, 1, 2, 3, so
        // longest is 3. The first three waves neither lengthen a row nor break it.
        int row = 0, longest = 0;
        for (const Fought& fought : run) {
            if (fought.wave <= 3) continue;
            row = fought.swarms[swarm].HealthLost() < 1 ? row + 1 : 0;
            longest = std::max(longest, row);
        }
        sum += static_cast<float>(longest);
    }
    return sum / static_cast<float>(swarms);
}

// Whether the board decides, or the draw: how much lies between two swarms on one board, and between two
// waves.
static void PrintRuns(const RecordedRuns& runs) {
    fmt::print("\n{:16}{:>8}{:>8}{:>18}{:>17}{:>21}\n", "", "lost", "fell", "between swarms", "between waves",
               "without a scratch");
    for (auto& [name, run] : runs) {
        float lost = 0, luck = 0, steps = 0;
        int fallen = 0;
        // Lost and fallen are sums over the run, while luck and steps are averages. Average losses
        // of 100, 300 and 200 give steps of (200 + 100) / 2 = 150. A run with a single board has
        // no steps and never reaches the division by zero.
        for (size_t i = 0; i < run.size(); i++) {
            lost += run[i].Lost();
            luck += run[i].Luck() / static_cast<float>(run.size());
            fallen += run[i].Fallen();
            if (i > 0)
                steps += std::abs(run[i].Lost() - run[i - 1].Lost()) / static_cast<float>(run.size() - 1);
        }
        fmt::print("{:16}{:8.0f}{:8}{:18.0f}{:17.0f}{:15.1f} waves\n", name, lost, fallen, luck, steps,
                   WithoutAScratch(run));
    }
}

// A run draws one of the Old Ones for its last wave, and the next run another.
constexpr int OldOnes = 11;
static RunReport FightWithOldOne(SimplePlayer& player, int number) {
    // Leaves only the chosen swarm in a final wave that still has some, so the draw cannot pick
    // another. The number runs from 0 to OldOnes - 1, and at() throws if the data holds fewer.
    // Other waves are fought as usual.
    for (auto& threat : Services::EnemySwarmService().ThreatLevels()) {
        if (threat->data.IsFinalWave() && !threat->availableSwarms.empty())
            threat->availableSwarms = {&threat->data.enemySwarms.at(number)};
    }
    return player.FightSavedBoard(number);
}

// Whether careful players are afraid, and whether they would fall if they lay back.
static void PrintCareful() {
    constexpr int Tries = 10;
    std::vector<fs::path> all = Boards::All(), boards;
    // Only runs that Targets::careful names are fought here.
    std::erase_if(all, [](const fs::path& board) {
        return !std::ranges::count(Targets::careful, board.parent_path().filename(),
                                   &Targets::Careful::boards);
    });
    // One board for each careful run, the one where building stops: wave 7 would be 07.gd. From
    // there FightOn plays the idle runs.
    for (auto& one : Targets::careful)
        boards.push_back(Boards::Folder() / one.boards / fmt::format("{:02}.gd", one.stopsBuilding));
    const RecordedRuns runs = FightAll(all, OldOnes, FightWithOldOne);
    const RecordedRuns idle = FightAll(boards, Tries, &SimplePlayer::FightOn);
    auto print = [](const std::string& figure, const std::string& wanted, const std::string& measured) {
        fmt::print("{:42}{:>9}{:>11}\n", figure, wanted, measured);
    };
    for (auto& [name, stopsBuilding, stillWins] : Targets::careful) {
        const std::vector<Fought>& run = runs.at(name);
        // The boards are in the order of their waves, so the first match is the earliest wound.
        // The same order makes run.back() the last wave.
        const auto wound = std::ranges::find_if(run, [](auto& one) { return one.Lost() >= Targets::wound; });
        fmt::print("\n");
        print(fmt::format("a careful player on {}", name), "wanted", "measured");
        print("is first wounded in wave", fmt::format("<= {}", Targets::firstWound),
              wound == run.end() ? "none" : std::to_string(wound->wave));
        print("has so many waves without a scratch", fmt::format("<= {}", Targets::withoutAScratch),
              fmt::format("{:.1f}", WithoutAScratch(run)));
        print("loses in the last wave", fmt::format(">= {}", Targets::lastWave),
              fmt::format("{:.0f}", run.back().Lost()));
        print(fmt::format("falls to so many of the {} Old Ones", OldOnes), "0",
              std::to_string(run.back().Fallen()));
        print(fmt::format("wins if he stops building in wave {}, %", stopsBuilding),
              fmt::format("<= {}", stillWins),
              fmt::format("{:.0f}", PercentWon(idle.at(name).front().swarms)));
    }
}

void Boards::Print(int swarms, float secondsPerPicture) {
    const RecordedRuns runs = FightAll(All(), swarms, [&](SimplePlayer& player, int swarm) {
        // Set for each fight, because every board gets a new player.
        player.secondsPerPicture = secondsPerPicture;
        return player.FightSavedBoard(swarm);
    });

    Program::Begin();
    Runs all;
    for (auto& [name, run] : runs) {
        fmt::print("\n{}\nwave    lost   hardest blow, of the whole headquarters\n", name);
        for (const Fought& fought : run) {
            PrintWave(fought);
            all.insert(all.end(), fought.swarms.begin(), fought.swarms.end());
        }
    }
    PrintRuns(runs);
    PrintParts(runs);
    PrintTowers(all);
    Program::End();
    PrintCareful();
}

}  // namespace keepfront
