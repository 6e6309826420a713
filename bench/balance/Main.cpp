// Fights a run over and over, and prints how far a simple player comes, which towers earn their price, and
// which foes get through: balance [RUNS [LEVEL]]

#include "bench/balance/SimplePlayer.h"
#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

#include <fmt/format.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace keepfront;

namespace {

std::filesystem::path Folder() {
    return std::filesystem::temp_directory_path() / fmt::format("keepfront-balance-{}", getpid());
}

std::string GameId(int run) {
    std::string id = "AAAAAA";
    for (size_t i = id.size(); run > 0; run /= 20) id[--i] += static_cast<char>(run % 20);
    return id;
}

RunReport Fight(int run, int32_t level) {
    std::filesystem::path saves = Folder();
    Program::Begin();
    Time::Hold();
    Folders::SetData(saves);
    RunReport report = SimplePlayer(GameId(run), level).Play();
    Program::End();
    std::filesystem::remove_all(saves);
    return report;
}

// Each processor fights its share of the runs.
std::vector<RunReport> FightAll(int runs, int32_t level) {
    int workers = static_cast<int>(std::thread::hardware_concurrency());
    std::filesystem::path results = Folder();
    std::filesystem::create_directories(results);
    for (int worker = 0; worker < workers; worker++) {
        if (fork() != 0) continue;
        for (int run = worker; run < runs; run += workers) {
            WriteFile(results / std::to_string(run), WriteText(Fight(run, level)));
        }
        _exit(0);
    }
    while (wait(nullptr) > 0) {
    }
    std::vector<RunReport> reports;
    for (int run = 0; run < runs; run++) {
        if (auto text = ReadFile(results / std::to_string(run))) {
            ReadText(*text, reports.emplace_back());
        } else {
            fmt::print("run {} ({}) was not finished\n", run, GameId(run));
        }
    }
    std::filesystem::remove_all(results);
    return reports;
}

void PrintWaves(const std::vector<RunReport>& reports) {
    size_t longest = 0, won = 0;
    for (const RunReport& run : reports) {
        longest = std::max(longest, run.waves.size());
        won += run.isWon;
    }
    fmt::print("\n{} runs, {} won\n\n", reports.size(), won);
    fmt::print("wave  fallen  HQ left  seconds  towers  damage/s  foes' health  Supply earned\n");
    for (size_t wave = 0; wave < longest; wave++) {
        RunReport::Wave sum;
        float count = 0;
        size_t fallen = 0;
        for (const RunReport& run : reports) {
            fallen += !run.isWon && run.waves.size() == wave;
            if (run.waves.size() <= wave) continue;
            const RunReport::Wave& one = run.waves[wave];
            count++;
            sum.hqHealth += one.hqHealth;
            sum.duration += one.duration;
            sum.towers += one.towers;
            sum.damagePerSecond += one.damagePerSecond;
            sum.foeHealth += one.foeHealth;
            sum.supplyEarned += one.supplyEarned;
        }
        fmt::print("{:4}  {:6}  {:6.0f}%  {:7.0f}  {:6.1f}  {:8.0f}  {:12.0f}  {:13.0f}\n", wave + 1, fallen,
                   sum.hqHealth / count, sum.duration / count, static_cast<float>(sum.towers) / count,
                   sum.damagePerSecond / count, sum.foeHealth / count, sum.supplyEarned / count);
    }
}

// 1 is what its price asks of a tower. Walls, platforms and workshops earn theirs through others.
void PrintTowers(const std::vector<RunReport>& reports) {
    std::map<std::string, RunReport::Tower> towers;
    for (const RunReport& run : reports) {
        for (auto& [kind, tower] : run.towers) {
            towers[kind].built += tower.built;
            towers[kind].damage += tower.damage;
            towers[kind].expected += tower.expected;
        }
    }
    std::vector<std::pair<float, std::string>> lines;
    for (auto& [kind, tower] : towers) {
        float earned = tower.expected > 0 ? tower.damage / tower.expected : 0;
        lines.emplace_back(earned, fmt::format("{:8}  {:5}  {:6.2f}", kind, tower.built, earned));
    }
    std::ranges::sort(lines, std::greater());
    fmt::print("\ntower     built  earned\n");
    for (auto& [_, line] : lines) fmt::print("{}\n", line);
}

void PrintFoes(const std::vector<RunReport>& reports) {
    std::map<std::string, RunReport::Foe> foes;
    for (const RunReport& run : reports) {
        for (auto& [kind, foe] : run.foes) {
            foes[kind].killed += foe.killed;
            foes[kind].arrived += foe.arrived;
            foes[kind].damage += foe.damage;
        }
    }
    fmt::print("\nfoe       came  got through  damage to the HQ in a run\n");
    for (auto& [kind, foe] : foes) {
        fmt::print("{:5}  {:7}  {:10.1f}%  {:10.0f}\n", kind, foe.killed,
                   100.0f * static_cast<float>(foe.arrived) / static_cast<float>(std::max(foe.killed, 1)),
                   foe.damage / static_cast<float>(reports.size()));
    }
}

}  // namespace

int main(int count, char** arguments) {
    int runs = count > 1 ? std::atoi(arguments[1]) : 100;
    int32_t level = count > 2 ? std::atoi(arguments[2]) : 1;
    std::vector<RunReport> reports = FightAll(runs, level);
    PrintWaves(reports);
    PrintTowers(reports);
    PrintFoes(reports);
}
