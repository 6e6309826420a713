#pragma once

#include <string>
#include <vector>

namespace keepfront {

// Doctrines, and every other skill: of heroes, factions, difficulties, the endless mode and the tutorial.
// They keep their places, since a GAME ID draws by them. Whatever else stands in content/skills/ comes after
// them: Database::All<SkillData>() has it all.
struct SkillsType {
    static const std::vector<std::string> Keys;
};

}  // namespace keepfront
