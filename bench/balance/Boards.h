#pragma once

#include <filesystem>

namespace keepfront {

// Boards that people have built by hand. Each is the save of a run, RUN/WAVE.gd, and fights its next wave: so
// a change of the numbers is felt by who plays better than all simple players.
struct Boards {
    static std::filesystem::path Folder();
    // Prints what the headquarters lose, wave by wave, on the average of so many swarms.
    static void Print(int swarms);
};

}  // namespace keepfront
