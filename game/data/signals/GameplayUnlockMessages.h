#pragma once

#include "framework/messaging/Message.h"
#include "game/data/ids/CurrencyType.h"
#include "game/data/signals/GameplayUnlockCondition.h"
#include "game/data/signals/GameplayUnlockEvent.h"

#include <optional>
#include <tuple>

namespace keepfront {

// What a GameplayUnlockEvent carries behind its condition. Senders and readers find the types here alone.
template <GameplayUnlockCondition>
struct GameplayUnlockValues {
    using Type = std::tuple<>;
};
#define CARRIES(condition, ...)                                       \
    template <>                                                       \
    struct GameplayUnlockValues<GameplayUnlockCondition::condition> { \
        using Type = std::tuple<__VA_ARGS__>;                         \
    };
CARRIES(DifficultyLevel, float)  // the value of the run
CARRIES(HPLevel, float)          // by how much the health of a building grew
CARRIES(Production, CurrencyType, float)
CARRIES(CurrencyType, CurrencyType, float)                // spent money is negative
CARRIES(BuildingType, std::vector<std::string>, int32_t)  // -1 takes a placement back
CARRIES(EnemyType, std::string)
CARRIES(NeutralBuildingType, std::string)
CARRIES(Hero, std::string)
CARRIES(Wave, std::string, int32_t)  // the hero, and which wave comes next
CARRIES(RepairedAmount, float)
CARRIES(DoctrineType, std::string)
#undef CARRIES

// The progress that unlocks and achievements count, told by those who see it happen:
//
//     GameplayUnlockMessages::BuildingPlaced(building);
struct GameplayUnlockMessages {
    static void EnemyDestroyed(const std::string& character);
    static void CurrencyChanged(CurrencyType type, float change);
    static void IncomePaid(CurrencyType type, float amount);
    static void IncomeChanged(CurrencyType type, float amount);
    static void BuildingPlaced(const std::string& building);
    static void BuildingCancelled(const std::string& building);
    static void BuildingHealthChanged(float change);
    static void HQRepaired(float amount);
    static void NeutralBuildingDiscovered(const std::string& building);
    static void NeutralBuildingActivated(const std::string& building);
    static void DoctrineGained(const std::string& doctrine);
    static void ZoneRerolled();

    // At the end of a round after which the run goes on.
    static void WaveEnded(const std::string& hero, int32_t roundIndex);
    // At the end of a run: one of these two, then ExpeditionEnded with all buildings that stand.
    static void ExpeditionWon(const std::string& hero, int32_t difficultyLevel);
    static void ExpeditionLost();
    static void ExpeditionEnded(const std::vector<std::string>& buildings);
    // Back at the title after a win, when it is time to ask the player for a rating.
    static void RatingIsDue();

    // What a message tells of this condition; nothing when it tells of another.
    template <GameplayUnlockCondition condition>
    static std::optional<typename GameplayUnlockValues<condition>::Type> Read(
        const std::vector<Boxed>& data) {
        if (data.empty() || data[0].Get<GameplayUnlockCondition>() != condition) return {};
        return [&]<size_t... i>(std::index_sequence<i...>) {
            using Values = typename GameplayUnlockValues<condition>::Type;
            return Values{data[i + 1].template Get<std::tuple_element_t<i, Values>>()...};
        }
        (std::make_index_sequence<std::tuple_size_v<typename GameplayUnlockValues<condition>::Type>>());
    }
};

}  // namespace keepfront
