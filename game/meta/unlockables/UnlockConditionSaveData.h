#pragma once

#include "engine/core/Json.h"
#include "framework/messaging/MessageRelay.h"
#include "game/data/player/UnlockableConditionData.h"

#include <functional>

namespace keepfront {

// What a run has brought the player. The file holds it as it was when the run was last saved: whoever fights
// a wave again doesn't count it twice, and its crates know no more than they did.
template <class T>
class KeptWithRun {
public:
    operator T() const { return now; }
    KeptWithRun& operator=(T value) {
        now = value;
        return *this;
    }
    KeptWithRun& operator+=(T more) { return *this = now + more; }
    T Kept() const { return saved; }
    void Keep() { saved = now; }
    void TakeBack() { now = saved; }

private:
    T now{}, saved{};

    friend void ReadJson(const JsonReader& from, KeptWithRun& value) {
        from.Read(value.now);
        value.Keep();
    }
    friend void WriteJson(const KeptWithRun& value, Json& to) { WriteValue(value.saved, to); }
};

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
    float TargetValue = 0;
    KeptWithRun<float> Progression;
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
        Progression += 1;
        return true;
    }
    void DecreaseSingleProgression() { Progression += -1; }

private:
    void Count(const std::vector<Boxed>& data);
    void CountBuildings(const std::vector<std::string>& buildings, int32_t change);
    void CountOne(const std::string& wanted, const std::string& id);
};

}  // namespace keepfront
