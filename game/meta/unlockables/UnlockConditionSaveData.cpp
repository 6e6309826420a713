/*
 * Counts progress towards one unlock condition from the gameplay messages it hears. HandleMessage
 * passes on only those of the awaited event and kind, and Count reads their values and moves
 * Progression as that kind demands. Follow fits a stored state to the current design data. All of
 * this changes only the current value of Progression; the one that is written follows with Keep.
 */
#include "game/meta/unlockables/UnlockConditionSaveData.h"

#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"
#include "game/Services.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/data/signals/UnlockableServiceEvents.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"

namespace keepfront {

using Kind = GameplayUnlockCondition;

struct Counting {
    // Everything counts until another function is assigned.
    std::function<bool()> isCounting = [] { return true; };
};
static ProcessState<Counting> state;
std::function<bool()>& UnlockConditionSaveData::IsCounting() { return state->isCounting; }

void UnlockConditionSaveData::Follow(const UnlockableConditionData& condition) {
    // Same fields in the same order as Goal(), because the two are compared and assigned position
    // by position.
    std::tuple wanted(condition.unlockEvent, condition.unlockCondition, std::string(condition.enemyType),
                      std::string(condition.buildingType), std::string(condition.neutralType),
                      std::string(condition.doctrineType), condition.currencyType, condition.targetValue,
                      std::string(condition.hero));
    // With 7 of 10 done, a target lowered to 5 leaves the goals equal and the progress is kept,
    // then capped at 5 below. Raised to 20, the target stays 10 here, the goals differ and
    // progress restarts at 0.
    TargetValue = std::min(TargetValue, condition.targetValue);  // what was done towards more counts
    if (Goal() != wanted) {
        Goal() = wanted;
        Progression = 0;
    }
    if (IsMet()) Progression = TargetValue;
    CheckCycle = condition.checkCycle;
}

void UnlockConditionSaveData::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    // The check for empty data has to precede the reading of data[0], which carries the kind.
    if (message != UnlockEvent || data.empty() || IsMet()) return;
    if (data[0].Get<Kind>() == UnlockCondition && IsCounting()()) Count(data);
}

static bool Matches(const std::string& wanted, std::string_view id) {
    return wanted == UnlockableConditionData::ANYTYPE || wanted == id;
}

void UnlockConditionSaveData::CountOne(const std::string& wanted, const std::string& id) {
    if (Matches(wanted, id)) SumSingleProgression();
}

void UnlockConditionSaveData::CountBuildings(const std::vector<std::string>& buildings, int32_t change) {
    for (const std::string& building : buildings) {
        // The goal is checked before each building, so counting stops once it is met: at 2 of 3,
        // two matching buildings bring 3, not 4. Only the direction of the change matters, not its
        // size.
        if (!IsMet() && Matches(BuildingType, building)) Progression += change >= 1 ? 1.0f : -1.0f;
    }
}

template <Kind kind>
static auto Values(const std::vector<Boxed>& data) {
    // The kind must be the message's own; HandleMessage has compared them before Count runs.
    return *GameplayUnlockMessages::Read<kind>(data);
}

void UnlockConditionSaveData::Count(const std::vector<Boxed>& data) {
    switch (UnlockCondition) {
        case Kind::None:
        case Kind::DoctrinesOwned:
            SumSingleProgression();
            break;
        case Kind::DifficultyLevel:
            // Only the very level asked for counts: with a target of 3, level 5 brings nothing.
            if (std::get<0>(Values<Kind::DifficultyLevel>(data)) == TargetValue) Progression = TargetValue;
            break;
        case Kind::HPLevel:
            // Looks at the headquarters' present hp, not at the message, and knows no partial
            // progress.
            if (const BuildingEntity* hq = EntityManager::Instance()->GetHQEntity();
                hq && hq->hp >= TargetValue)
                Progression = TargetValue;
            break;
        case Kind::Production:
        case Kind::CurrencyType: {
            auto [type, amount] = UnlockCondition == Kind::Production ? Values<Kind::Production>(data)
                                                                      : Values<Kind::CurrencyType>(data);
            if (!Matches(CurrencyType, NameOf(type))) break;
            bool isIncome = UnlockEvent == GameplayUnlockEvent::OnProductionGained;  // as it now is
            // Income replaces the progress, other events add to it: at 30, an amount of 50 gives
            // 50 or 80. Through abs, an amount of -50 counts as 50 too.
            Progression = std::abs(amount) + (isIncome ? 0.0f : Progression);
            break;
        }
        case Kind::BuildingType: {
            auto [buildings, change] = Values<Kind::BuildingType>(data);
            CountBuildings(buildings, change);
            break;
        }
        case Kind::EnemyType:
            CountOne(EnemyType, std::get<0>(Values<Kind::EnemyType>(data)));
            break;
        case Kind::NeutralBuildingType:
            CountOne(NeutralType, std::get<0>(Values<Kind::NeutralBuildingType>(data)));
            break;
        case Kind::DoctrineType:
            CountOne(DoctrineType, std::get<0>(Values<Kind::DoctrineType>(data)));
            break;
        case Kind::Hero:
            if (std::get<0>(Values<Kind::Hero>(data)) != Hero) break;
            SumSingleProgression();
            MessageRelay::Dispatch(UnlockableServiceEvents::SaveData);
            break;
        case Kind::Wave:
            // Keeps the highest wave: after 12, a message of wave 8 changes nothing.
            Progression =
                std::max<float>(Progression, static_cast<float>(std::get<1>(Values<Kind::Wave>(data))));
            break;
        case Kind::RepairedAmount:
            Progression += std::get<0>(Values<Kind::RepairedAmount>(data));
            break;
        default:
            Log::Warning("Unlock condition {0} not implemented", NameOf(UnlockCondition));
    }
}

}  // namespace keepfront
