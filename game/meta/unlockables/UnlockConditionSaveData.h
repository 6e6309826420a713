#pragma once

#include "engine/core/Fields.h"
#include "framework/messaging/MessageRelay.h"
#include "game/data/player/UnlockableConditionData.h"

#include <functional>

namespace keepfront {

// How far the player has come with one condition of an unlock. It listens from its first moment to its last,
// so it stays where it was made.
class UnlockConditionSaveData : public IMessageObserver {
public:
    UnlockConditionSaveData() { MessageRelay::Register<GameplayUnlockEvent>(this); }
    UnlockConditionSaveData(const UnlockConditionSaveData&) = delete;
    UnlockConditionSaveData& operator=(const UnlockConditionSaveData&) = delete;

    GameplayUnlockEvent UnlockEvent = GameplayUnlockEvent::None;
    GameplayUnlockCondition UnlockCondition = GameplayUnlockCondition::None;
    std::string EnemyType, BuildingType, NeutralType, DoctrineType, CurrencyType;  // an id, or "Any"
    float TargetValue = 0, Progression = 0;
    std::string Hero;
    UnlockableCheckCycle CheckCycle = UnlockableCheckCycle::LifeTime;
    std::string UniqueID;  // always empty: its key names it
    FIELDS(UnlockEvent, UnlockCondition, EnemyType, BuildingType, NeutralType, DoctrineType, CurrencyType,
           TargetValue, Progression, Hero, CheckCycle, UniqueID)

    // Whether what the player does counts now. The service knows.
    static std::function<bool()>& IsCounting();

    bool IsMet() const { return Progression >= TargetValue; }
    // What is counted, and up to where.
    auto Goal() {
        return std::tie(UnlockEvent, UnlockCondition, EnemyType, BuildingType, NeutralType, DoctrineType,
                        CurrencyType, TargetValue, Hero);
    }

    // Takes over what the designer asks for. What was done towards another goal doesn't count.
    void Follow(const UnlockableConditionData& condition);

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

    // For callers that count by hand.
    bool SumSingleProgression() {
        Progression++;
        return true;
    }
    void DecreaseSingleProgression() { Progression--; }

private:
    void Count(const std::vector<Boxed>& data);
    void CountBuildings(const std::vector<std::string>& buildings, int32_t change);
    void CountOne(const std::string& wanted, const std::string& id);
};

}  // namespace keepfront
