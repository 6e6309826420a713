#pragma once

#include "game/rules/CurrencyType.h"

#include <functional>
#include <string>

namespace keepfront {

// What definitions and formulas ask of the game in progress. Whoever knows the answer takes the question
// over:
//
//     RunningGame::Get().roundIndex = [this] { return roundIndex; };
struct RunningGame {
    std::function<int32_t()> roundIndex = [] { return 0; };  // from 0
    std::function<bool()> isTutorial = [] { return false; };
    std::function<bool()> isPointerOverUI = [] { return false; };
    std::function<int32_t()> completedGames = [] { return 0; };
    std::function<std::string()> nextNestZone = [] { return std::string(); };  // its kind, or empty
    std::function<int32_t()> distinctPaths = [] { return 0; };  // from the HQ: the battlefronts
    std::function<std::string()> faction = [] { return std::string(); };
    std::function<int32_t(const std::string& tower)> placedTowers = [](auto&) { return 0; };
    std::function<bool(const std::string& skill)> ownsDoctrine = [](auto&) { return false; };
    std::function<float(CurrencyType)> currency = [](auto) { return 0.0f; };

    static RunningGame& Get();
};

}  // namespace keepfront
