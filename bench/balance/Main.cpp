// Simple players fight the same runs. Prints what Targets.h wants beside what they came to, and for a single
// level who did what: balance [RUNS [LEVEL [PLAYER]]]. With level 0 it plays all of them, and of a single
// player it only tells how his runs went. `taskset` leaves processors to others.
//
// balance boards [SWARMS [PICTURES]] fights the next wave of boards that people have built by hand, each
// against so many swarms, and prints what it costs, and whether careful players are afraid. A machine that
// draws fewer pictures a second than 30 is to fight the same. To record more, play with KEEPFRONT_DATA=FOLDER
// ./play and copy FOLDER/SaveFolder/Progress.gd to boards/RUN/WAVE.gd before each wave. It holds what stood
// as the round began.

#include "bench/balance/Boards.h"
#include "bench/balance/Doctrines.h"
#include "bench/balance/Print.h"
#include "bench/balance/SimplePlayer.h"
#include "bench/balance/Targets.h"
#include "bench/balance/VeteranPlayer.h"
#include "bench/balance/Workers.h"
#include "engine/Program.h"
#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/models/Occlusion.h"
#include "game/data/settings/GlobalSettingsData.h"

#include <fmt/format.h>

using namespace keepfront;

struct Task {
    int run;
    int32_t level;
    PlayerKind player;
    // Each level of a run has a board of its own, so that no hero always fights on the same few.
    size_t Board() const { return static_cast<size_t>(run) * Targets::wins.size() + level; }
    std::string File() const { return fmt::format("{}-{}-{}", run, level, NameOf(player)); }
};

static std::string GameId(size_t board) {
    std::string id = "AAAAAA";
    for (size_t i = id.size(); board > 0; board /= 20) id[--i] += static_cast<char>(board % 20);
    return id;
}

// A newcomer has only those who are there from the start. The others come one after another.
static std::string HeroOf(const Task& task, const std::vector<std::string>& heroes) {
    constexpr size_t step = 7;  // so that factions take turns
    size_t count = task.player == PlayerKind::Newcomer ? 2 : heroes.size();
    return heroes[(task.Board() + static_cast<size_t>(task.player)) * step % count];
}

static RunReport Fight(const Task& task, const std::string& hero) {
    std::filesystem::path saves = Workers::Saves();
    Program::Begin();
    Log::ShowFrom(LogKind::Warning);
    Time::Hold();
    Folders::SetData(saves);
    const std::string id = GameId(task.Board());
    RunReport report = task.player == PlayerKind::Veteran
                           ? VeteranPlayer(id, task.level, task.player, hero).Play()
                           : SimplePlayer(id, task.level, task.player, hero).Play();
    Program::End();
    std::filesystem::remove_all(saves);
    return report;
}

static void FightAll(const std::vector<Task>& tasks) {
    Program::Begin();
    std::vector<std::string> heroes;
    for (auto& hero : GlobalSettingsData::Instance().heroesSettings.heroesOrder) heroes.push_back(hero);
    Program::End();
    Workers::Share(tasks.size(), [&](size_t i) {
        WriteFile(Workers::Results() / tasks[i].File(), WriteText(Fight(tasks[i], HeroOf(tasks[i], heroes))));
    });
}

int main(int count, char** arguments) {
    Occlusion::isSkipped = true;
    if (count > 1 && std::string_view(arguments[1]) == "boards") {
        auto number = [&](int word, int usual) {
            return count > word ? std::max(std::atoi(arguments[word]), 1) : usual;
        };
        return Boards::Print(number(2, 1), 1 / static_cast<float>(number(3, 30))), 0;
    }
    if (count > 1 && std::string_view(arguments[1]) == "doctrines")
        return Doctrines::Print({arguments + 2, arguments + count}) ? 0 : 2;
    const int runs = count > 1 ? std::atoi(arguments[1]) : 100;
    const int32_t last = static_cast<int32_t>(Targets::wins.size()) - 1;
    const int32_t level = count > 2 ? std::atoi(arguments[2]) : 0;
    const std::string only = count > 3 ? arguments[3] : "";
    if (runs < 1 || level < 0 || level > last || (!only.empty() && !ValueOf<PlayerKind>(only))) {
        std::string players;
        for (auto& one : EnumItems<PlayerKind>()) players += fmt::format(" {}", one.name);
        fmt::print(
            "balance [RUNS [LEVEL [PLAYER]]], with levels from 1 to {} and the players{}\n"
            "balance boards [SWARMS [PICTURES]]\nbalance doctrines [ID...]\n",
            last, players);
        return 2;
    }
    std::vector<Task> tasks;
    for (int run = 0; run < runs; run++) {
        for (int32_t one = level ? level : 1; one <= (level ? level : last); one++) {
            for (auto& player : EnumItems<PlayerKind>()) {
                if (only.empty() || only == player.name) tasks.emplace_back(run, one, player.value);
            }
        }
    }
    FightAll(tasks);

    AllRuns all;
    for (const Task& task : tasks) {
        if (auto text = ReadFile(Workers::Results() / task.File())) {
            ReadText(*text, all[task.level][task.player].emplace_back());
        } else {
            fmt::print("run {} was not finished\n", task.File());
        }
    }
    std::filesystem::remove_all(Workers::Results());
    Program::Begin();
    if (!only.empty()) {
        for (auto& [one, runs] : all) PrintStories(one, runs);
        return Program::End(), 0;
    }
    PrintTable(all);
    if (level) PrintDetails(all.at(level));
    Program::End();
}
