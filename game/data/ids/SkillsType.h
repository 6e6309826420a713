#pragma once

#include <string>
#include <vector>

namespace keepfront {

// Doctrines, and every other skill: of heroes, factions, difficulties, the endless mode and the tutorial.
struct SkillsType {
    static const std::vector<std::string> Keys;
};

}  // namespace keepfront
