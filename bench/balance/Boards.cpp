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
#include "game/data/fighters/CharacterData.h"

#include <fmt/format.h>
#include <map>
#include <span>

namespace keepfront {

namespace fs = std::filesystem;

fs::path Boards::Folder() { return Folders::Content().parent_path() / "bench/balance/boards"; }

std::vector<fs::path> Boards::All() {
    std::vector<fs::path> boards;
    for (auto& entry : fs::recursive_directory_iterator(Folder())) {
        if (entry.path().extension() == ".gd") boards.push_back(entry.path());
    }
    std::ranges::sort(boards);
    return boards;
}

void Boards::On(const fs::path& board, const std::function<void(SimplePlayer&)>& play) {
    const fs::path saves = Workers::Saves();
    Program::Begin();
    Log::ShowFrom(LogKind::Warning);
    Time::Hold();
    Folders::SetData(saves);
    fs::create_directories(saves / "SaveFolder");
    fs::copy_file(board, saves / "SaveFolder/Progress.gd");
    {
        SimplePlayer player("", 1, PlayerKind::Practised, "");
        player.PrepareSavedBoard();
        play(player);
    }
    Program::End();
    fs::remove_all(saves);
}

// The wave is the last one of the report, or the one in which it ends.
static void PrintWave(const std::string& wave, std::span<const RunReport> fights) {
    float lost = 0;
    int fallen = 0;
    const RunReport* hardest = &fights.front();
    for (const RunReport& fight : fights) {
        lost += fight.HealthLost() / static_cast<float>(fights.size());
        fallen += !fight.fallenTo.empty();
        if (fight.hardestBlow > hardest->hardestBlow) hardest = &fight;
    }
    std::string blow, end;
    if (hardest->hardestBlow > 0)
        blow =
            fmt::format("{:3.0f}% by {}", hardest->hardestBlow,
                        CharacterData::ResourceLoadEnemy(hardest->hardestFoe).characterNameLocString.Text());
    if (fallen > 0) end = fmt::format("  fell {} of {} times", fallen, fights.size());
    fmt::print("{:>4}{:8.0f}   {}{}\n", wave, lost, blow, end);
}

// How dangerous each part of a run is for those who play well.
static void PrintParts(const std::map<int, std::vector<float>>& losses) {
    fmt::print("\nwaves      median lost   nothing lost   over 800 lost\n");
    for (auto [first, last] : {std::pair{1, 3}, {4, 9}, {10, 15}, {16, 21}, {22, 28}}) {
        std::vector<float> lost;
        for (int wave = first; wave <= last; wave++) {
            if (auto known = losses.find(wave); known != losses.end())
                lost.insert(lost.end(), known->second.begin(), known->second.end());
        }
        if (lost.empty()) continue;
        std::ranges::sort(lost);
        auto part = [&](auto is) {
            return 100 * static_cast<float>(std::ranges::count_if(lost, is)) /
                   static_cast<float>(lost.size());
        };
        fmt::print("{:2} to {:2}{:14.0f}{:14.0f}%{:15.0f}%\n", first, last, lost[lost.size() / 2],
                   part([](float one) { return one < 1; }), part([](float one) { return one > 800; }));
    }
}

// Each board against so many swarms, one board after the other.
static Runs FightAll(const std::vector<fs::path>& boards, int swarms,
                     const std::function<RunReport(SimplePlayer&, int swarm)>& fight) {
    auto file = [](size_t i) { return Workers::Results() / std::to_string(i); };
    Runs runs(boards.size() * swarms);
    Workers::Share(runs.size(), [&](size_t i) {
        Boards::On(boards[i / swarms], [&](SimplePlayer& player) {
            WriteFile(file(i), WriteText(fight(player, static_cast<int>(i) % swarms)));
        });
    });
    for (size_t i = 0; i < runs.size(); i++) ReadText(ReadFile(file(i)).value(), runs[i]);
    fs::remove_all(Workers::Results());
    return runs;
}

using Losses = std::map<int, float>;  // of each wave, on the average

// Whether a careful newcomer is afraid, and whether he would fall if he lay back.
static void PrintNewcomer(const Losses& losses) {
    using Wanted = Targets::CarefulNewcomer;
    constexpr int Tries = 10;
    const fs::path board = Boards::Folder() / Wanted::boards / fmt::format("{:02}.gd", Wanted::stopsBuilding);
    const Runs idle = FightAll({board}, Tries, &SimplePlayer::FightOn);
    const auto wound = std::ranges::find_if(losses, [](auto& one) { return one.second >= Wanted::wound; });
    auto print = [](const std::string& figure, const std::string& wanted, const std::string& measured) {
        fmt::print("{:42}{:>9}{:>11}\n", figure, wanted, measured);
    };
    fmt::print("\n");
    print("a careful newcomer on Calm Water", "wanted", "measured");
    print("is first wounded in wave", fmt::format("<= {}", Wanted::firstWound),
          wound == losses.end() ? "none" : std::to_string(wound->first));
    print("loses in the last wave", fmt::format(">= {}", Wanted::lastWave),
          fmt::format("{:.0f}", losses.rbegin()->second));
    print(fmt::format("wins if he stops building in wave {}, %", Wanted::stopsBuilding),
          fmt::format("<= {}", Wanted::stillWins), fmt::format("{:.0f}", PercentWon(idle)));
}

void Boards::Print(int swarms, float secondsPerPicture) {
    const std::vector<fs::path> boards = All();
    const Runs all = FightAll(boards, swarms, [&](SimplePlayer& player, int swarm) {
        player.secondsPerPicture = secondsPerPicture;
        return player.FightSavedBoard(swarm);
    });

    Program::Begin();
    std::map<std::string, Losses> runs;
    std::map<int, std::vector<float>> losses;  // of each wave, in any run
    for (size_t i = 0; i < boards.size(); i++) {
        const std::string run = boards[i].parent_path().filename().string();
        const int wave = std::stoi(boards[i].stem().string());
        if (!runs.contains(run))
            fmt::print("\n{}\nwave    lost   hardest blow, of the whole headquarters\n", run);
        const std::span fights(&all[i * swarms], swarms);
        for (const RunReport& fight : fights) {
            runs[run][wave] += fight.HealthLost() / static_cast<float>(swarms);
            losses[wave].push_back(fight.HealthLost());
        }
        PrintWave(boards[i].stem().string(), fights);
    }
    fmt::print("\n");
    for (auto& [run, waves] : runs) {
        float sum = 0;
        for (auto& [_, lost] : waves) sum += lost;
        fmt::print("{:14}{:8.0f} lost in all\n", run, sum);
    }
    PrintParts(losses);
    PrintTowers(all);
    Program::End();
    PrintNewcomer(runs.at(Targets::CarefulNewcomer::boards));
}

}  // namespace keepfront
