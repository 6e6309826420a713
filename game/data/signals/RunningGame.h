#pragma once

#include "engine/core/Event.h"
#include "engine/core/Ordered.h"
#include "game/data/ids/CurrencyType.h"
#include "game/data/ids/EntityLabel.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace keepfront {

class CharacterData;
class GameEffect;
struct GameEffectData;

// What definitions and formulas ask of the game in progress. Whoever knows the answer takes the question
// over:
//
//     RunningGame::Get().roundIndex = [this] { return roundIndex; };
struct RunningGame {
    std::function<int32_t()> roundIndex = [] { return 0; };  // from 0
    std::function<int32_t()> nextRound = [] { return 0; };   // the one whose income comes next
    std::function<bool()> isTutorial = [] { return false; };
    std::function<bool()> isEndless = [] { return false; };  // it goes on after its last regular wave
    std::function<bool()> isPointerOverUI = [] { return false; };
    std::function<bool()> isLoading = [] { return false; };    // a saved run is being restored
    std::function<bool()> isSwarmReady = [] { return true; };  // the foes of the wave are known
    std::function<int32_t()> hqTension = [] { return 0; };     // makes foes tougher
    std::function<int32_t()> completedGames = [] { return 0; };
    std::function<std::vector<std::string>&()> nextNestZones =  // the kinds of those still to be placed
        [kinds = std::vector<std::string>()]() mutable -> std::vector<std::string>& { return kinds; };
    std::function<int32_t()> distinctPaths = [] { return 0; };      // from the HQ: the battlefronts
    std::function<int32_t()> exitPoints = [] { return 0; };         // of the paths
    std::function<float()> hqHealth = [] { return 0.0f; };          // on which its percentages are reckoned
    std::function<bool()> isWaveInProgress = [] { return false; };  // and not paused
    // In percent, without what this effect has brought already; 0 where there is no run.
    std::function<float(const GameEffectData&)> hqArmorWithout = [](auto&) { return 0.0f; };
    std::function<std::string()> faction = [] { return std::string(); };
    std::function<std::string()> hero = [] { return std::string(); };
    std::function<int32_t(const std::string& tower)> placedTowers = [](auto&) { return 0; };
    std::function<bool(const std::string& skill)> ownsDoctrine = [](auto&) { return false; };
    std::function<float(CurrencyType)> currency = [](auto) { return 0.0f; };
    // Whether the upgrades of a building go beyond their first level.
    std::function<bool(const std::string& building)> hasAdvancedUpgrades = [](auto&) { return true; };
    // Whether the player has earned it in his games so far.
    std::function<bool(const std::string& building)> isBuildingUnlocked = [](auto&) { return true; };
    std::function<bool(const std::string& skill)> isSkillUnlocked = [](auto&) { return true; };
    // Whether the player may be asked how he likes the game.
    std::function<bool()> isRatingPending = [] { return false; };
    // Whether a threat opens with this wave.
    std::function<bool(int32_t wave)> isWaveAThreat = [](int32_t) { return false; };
    // Of whom the player is warned, before their first wave.
    std::function<OrderedSet<const CharacterData*>()> announcedFoes = [] {
        return OrderedSet<const CharacterData*>();
    };
    std::function<int32_t(const GameEffect&)> ownedBlueprints = [](auto&) { return 0; };   // that it counts
    std::function<int32_t(const GameEffect&)> countedBuildings = [](auto&) { return 0; };  // round its entity

    Event<const std::vector<EntityLabel>&> foeKilled;

    // The unique ids of effects that must not come back. The save of the run keeps them.
    std::function<std::vector<std::string>&()> expiredGameEffects =
        [ids = std::vector<std::string>()]() mutable -> std::vector<std::string>& { return ids; };

    static RunningGame& Get();
};

// The run as it will be, for who asks what it would bring then. What isn't said stays as it is.
struct RunAhead {
    std::optional<int32_t> roundIndex, distinctPaths, exitPoints;

    int32_t RoundIndex() const { return roundIndex ? *roundIndex : RunningGame::Get().roundIndex(); }
    int32_t DistinctPaths() const {
        return distinctPaths ? *distinctPaths : RunningGame::Get().distinctPaths();
    }
    int32_t ExitPoints() const { return exitPoints ? *exitPoints : RunningGame::Get().exitPoints(); }
};

}  // namespace keepfront
