#pragma once

#include "bench/balance/RunReport.h"

#include <filesystem>
#include <optional>

namespace keepfront {

// Boards that people have built by hand. Each is the save of a run, RUN/WAVE.gd, and fights its next wave: so
// a change of the numbers is felt by who plays better than all simple players.
struct Boards {
    static std::filesystem::path Folder();
    static std::vector<std::filesystem::path> All();
    // The owner of the board gets these doctrines before the wave. Nothing when no crate would offer them.
    static std::optional<RunReport> Fight(const std::filesystem::path& board, int swarm,
                                          const std::vector<std::string>& doctrines = {});
    // Prints what the headquarters lose, wave by wave, on the average of so many swarms.
    static void Print(int swarms);
};

}  // namespace keepfront
