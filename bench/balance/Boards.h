#pragma once

#include <filesystem>
#include <functional>
#include <vector>

namespace keepfront {

class SimplePlayer;

// Boards that people have built by hand. Each is the save of a run, RUN/WAVE.gd, and fights its next wave: so
// a change of the numbers is felt by who plays better than all simple players.
struct Boards {
    static std::filesystem::path Folder();
    static std::vector<std::filesystem::path> All();
    // Somebody stands before it, ready for the next wave.
    static void On(const std::filesystem::path& board, const std::function<void(SimplePlayer&)>& play);
    // Prints what the headquarters lose, wave by wave, on the average of so many swarms.
    static void Print(int swarms, float secondsPerPicture);
};

}  // namespace keepfront
