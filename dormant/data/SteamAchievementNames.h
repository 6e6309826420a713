#pragma once

#include <string>

namespace keepfront {

// The names of achievements on a store that keeps a list of its own.
struct SteamAchievementNames {
    static constexpr const char* HAS_LOGGED_IN_01 = "HAS_LOGGED_IN_01";
    static std::string HeroStringToAchievement(const std::string& hero) {
        return "RUN_COMPLETED_" + hero + "_NAME";
    }
};

}  // namespace keepfront
