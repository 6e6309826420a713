// Two simple players fight the same runs, a newcomer and a practised one. Prints how far they come, which
// towers earn their price, and which foes get through: balance [RUNS [LEVEL]]

#include "bench/balance/Print.h"
#include "bench/balance/SimplePlayer.h"
#include "bench/balance/Targets.h"
#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "engine/core/Time.h"

#include <fmt/format.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace keepfront;

static std::filesystem::path Folder() {
    return std::filesystem::temp_directory_path() / fmt::format("keepfront-balance-{}", getpid());
}

static std::string GameId(int run) {
    std::string id = "AAAAAA";
    for (size_t i = id.size(); run > 0; run /= 20) id[--i] += static_cast<char>(run % 20);
    return id;
}

static RunReport Fight(int run, int32_t level, bool isNewcomer) {
    std::filesystem::path saves = Folder();
    Program::Begin();
    Time::Hold();
    Folders::SetData(saves);
    RunReport report = SimplePlayer(GameId(run), level, isNewcomer).Play();
    Program::End();
    std::filesystem::remove_all(saves);
    return report;
}

// Each processor fights its share of the runs.
static std::vector<RunReport> FightAll(int runs, int32_t level, bool isNewcomer) {
    int workers = static_cast<int>(std::thread::hardware_concurrency());
    std::filesystem::path results = Folder();
    std::filesystem::create_directories(results);
    for (int worker = 0; worker < workers; worker++) {
        if (fork() != 0) continue;
        for (int run = worker; run < runs; run += workers)
            WriteFile(results / std::to_string(run), WriteText(Fight(run, level, isNewcomer)));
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

int main(int count, char** arguments) {
    int runs = count > 1 ? std::atoi(arguments[1]) : 100;
    int32_t level = count > 2 ? std::atoi(arguments[2]) : 1;
    if (runs < 1 || level < 0 || level >= static_cast<int32_t>(Targets::wins.size())) {
        fmt::print("balance [RUNS [LEVEL]], with levels from 0 to {}\n", Targets::wins.size() - 1);
        return 2;
    }
    std::vector<RunReport> newcomer = FightAll(runs, level, true), practised = FightAll(runs, level, false);
    Program::Begin();
    Print(level, newcomer, practised);
    Program::End();
}
