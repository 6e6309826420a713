#pragma once

#include "game/data/CurrencyType.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace keepfront {

class GameEffect;
class Skill;

// What definitions and formulas ask of the game in progress. Whoever knows the answer takes the question
// over:
//
//     RunningGame::Get().roundIndex = [this] { return roundIndex; };
struct RunningGame {
    std::function<int32_t()> roundIndex = [] { return 0; };  // from 0
    std::function<bool()> isTutorial = [] { return false; };
    std::function<bool()> isPointerOverUI = [] { return false; };
    std::function<bool()> isLoading = [] { return false; };    // a saved run is being restored
    std::function<bool()> isSwarmReady = [] { return true; };  // the foes of the wave are known
    std::function<int32_t()> hqTension = [] { return 0; };     // makes foes tougher
    std::function<int32_t()> completedGames = [] { return 0; };
    std::function<std::string()> nextNestZone = [] { return std::string(); };  // its kind, or empty
    std::function<int32_t()> distinctPaths = [] { return 0; };      // from the HQ: the battlefronts
    std::function<int32_t()> exitPoints = [] { return 0; };         // of the paths
    std::function<bool()> isWaveInProgress = [] { return false; };  // and not paused
    std::function<std::string()> faction = [] { return std::string(); };
    std::function<int32_t(const std::string& tower)> placedTowers = [](auto&) { return 0; };
    std::function<bool(const std::string& skill)> ownsDoctrine = [](auto&) { return false; };
    std::function<float(CurrencyType)> currency = [](auto) { return 0.0f; };
    std::function<void(const std::string& blueprint)> addBlueprint = [](auto&) {};  // to the player's hand
    // Whether the upgrades of a building go beyond their first level.
    std::function<bool(const std::string& building)> hasAdvancedUpgrades = [](auto&) { return true; };
    std::function<int32_t(const GameEffect&)> ownedBlueprints = [](auto&) { return 0; };  // that it counts

    // The unique ids of effects that must not come back. The save of the run keeps them.
    std::function<std::vector<std::string>&()> expiredGameEffects =
        [ids = std::vector<std::string>()]() mutable -> std::vector<std::string>& { return ids; };

    // Keeps a skill in force that is none of the player's doctrines.
    std::function<void(std::shared_ptr<Skill>)> addPublicSkill =
        [kept = std::vector<std::shared_ptr<Skill>>()](std::shared_ptr<Skill> skill) mutable {
            kept.push_back(std::move(skill));
        };

    static RunningGame& Get();
};

}  // namespace keepfront
