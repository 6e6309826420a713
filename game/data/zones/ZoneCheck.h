#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace keepfront {

// Holds the zones in a folder (that of the game is content/zones) to what board, roads and ground rely on.
// Answers one line for each mistake: file, zone, and what is wrong.
std::vector<std::string> CheckZones(const std::filesystem::path& folder);

}  // namespace keepfront
