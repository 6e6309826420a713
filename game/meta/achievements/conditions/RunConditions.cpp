// Conditions on the figures of a run: its waves, its paths, its money, its cards.

#include "game/Services.h"
#include "game/board/paths/PathsManager.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/PlayerEntity.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/meta/achievements/conditions/GameCondition.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/SkillService.h"
#include "game/rules/CurrenciesService.h"

namespace keepfront {

// With one designer's figure, the target.
struct TargetCondition : GameCondition {
    using GameCondition::GameCondition;
    // The base copies it into targetValue when the condition is initialized, so it has to be
    // filled in before that.
    int32_t target = 0;
    FIELDS(target)
    int32_t Target() override { return target; }
};

struct BattlefrontsCount : TargetCondition {
    BattlefrontsCount() : TargetCondition({GameplayEvent::OnPathUpdated, GameplayEvent::GameBegin}) {}
    int32_t Count() override { return PathsManager::Instance()->DistinctPathCountFromHQ(); }
    // The target is a ceiling here, unlike in the base: with a target of 2, one or two distinct
    // paths fulfil it and three don't. A path update can therefore also undo it.
    bool IsFulfilled() override { return currentValue <= targetValue; }
};
CONTEXT_TRIGGER(BattlefrontsCount)

struct EntryPointsCount : TargetCondition {
    EntryPointsCount() : TargetCondition({GameplayEvent::OnPathUpdated, GameplayEvent::GameBegin}) {}
    // Counts the exit points anew at each path update, so the number can fall as well as rise. At
    // least the target is needed, by the rule of the base.
    int32_t Count() override {
        return static_cast<int32_t>(
            PathsManager::Instance()->GetExitPoints(PathDirection::none, false).size());
    }
};
CONTEXT_TRIGGER(EntryPointsCount)

struct CurrencyCount : GameCondition {
    CurrencyType currency = CurrencyType::Supply;
    int32_t target = 0;
    FIELDS(target, currency)

    CurrencyCount() : GameCondition({GameplayEvent::GameBegin, GameplayUnlockEvent::OnCurrencyGained}) {}
    int32_t Target() override { return target; }
    // This is the balance at the moment of the message, not the sum of all gains. Spending isn't
    // among the messages, so it shows only at the next gain or game begin.
    int32_t Count() override {
        return static_cast<int32_t>(Services::CurrenciesService().Get(CurrencySpace::Live, currency));
    }
};
CONTEXT_TRIGGER(CurrencyCount)

// What a round brings, as the bar of the currency shows it.
struct ResourceProduction : GameCondition {
    CurrencyType currency = CurrencyType::Supply;
    int32_t target = 0;
    FIELDS(target, currency)

    ResourceProduction()
        : GameCondition({GameplayEvent::WaveEnd, GameplayEvent::OnBuildingPlace, GameplayEvent::GameBegin,
                         GameplayMobileEvent::OnBuildingUpdated}) {}
    int32_t Target() override { return target; }
    // The total is asked for anew each time, so nothing has to be added or taken off when a
    // building is placed or updated. The cast drops any fraction: 12.8 counts as 12.
    int32_t Count() override {
        return static_cast<int32_t>(EntityManager::Instance()->GetTotalProduction(currency, {}));
    }
};
CONTEXT_TRIGGER(ResourceProduction)

struct DiscoveryAmount : TargetCondition {
    DiscoveryAmount() : TargetCondition({GameplayEvent::OnDiscoveryChange, GameplayEvent::GameBegin}) {}
    // The figure comes with the message, so there is no Count here, and the handler of the base,
    // which would set 0 from it, is replaced.
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override {
        if (message == GameplayEvent::GameBegin) SetCurrentValue(0);
        // The data may only be read after this check, since a game begin carries data of another
        // kind.
        if (message != GameplayEvent::OnDiscoveryChange) return;
        auto odds = Signal<GameplayEvent::OnDiscoveryChange>::Read(data);
        // Only the size of the change matters, not its direction: -3 and 3 both count as 3.
        SetCurrentValue(static_cast<int32_t>(std::abs(odds)));
    }
};
CONTEXT_TRIGGER(DiscoveryAmount)

struct DoctrineCount : TargetCondition {
    DoctrineCount()
        : TargetCondition(
              {GameplayEvent::WaveEnd, GameplayEvent::GameBegin, GameplayUnlockEvent::OnExpeditionWin}) {}
    // Doctrines gained during a wave are counted at its end. The win is a message of its own, so
    // the count is also brought up to date there.
    int32_t Count() override {
        return static_cast<int32_t>(Services::SkillService().OwnedDoctrines().size());
    }
};
CONTEXT_TRIGGER(DoctrineCount)

struct HQMaxHP : TargetCondition {
    HQMaxHP()
        : TargetCondition({GameplayEvent::OnBuildingPlace, GameplayEvent::GameBegin,
                           GameplayMobileEvent::OnBuildingUpdated}) {}
    int32_t Count() override {
        const HQEntity* hq = EntityManager::Instance()->GetHQEntity();
        // Without an HQ the count is 0, so the condition simply isn't met by any target above 0.
        return hq ? Truncate<int32_t>(hq->MaxHp()) : 0;
    }
};
CONTEXT_TRIGGER(HQMaxHP)

// What one building has done in the run.
struct ReachDamage : TargetCondition {
    ReachDamage()
        : TargetCondition({GameplayEvent::GameBegin, GameplayMobileEvent::OnBuildingDamageUpdated}) {}
    // Each report is for one building, and reports are not added up. Only one that reaches the
    // target is stored, so a weaker building can't undo it: with a target of 1000, a report of 400
    // leaves the value at 0, 1200 sets it, and 300 afterwards changes nothing until the next game
    // begins.
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override {
        if (message == GameplayEvent::GameBegin) SetCurrentValue(0);
        if (message != GameplayMobileEvent::OnBuildingDamageUpdated) return;
        auto exactDamage = Signal<GameplayMobileEvent::OnBuildingDamageUpdated>::Read(data);
        if (auto damage = static_cast<int32_t>(exactDamage); damage >= target) SetCurrentValue(damage);
    }
};
CONTEXT_TRIGGER(ReachDamage)

struct ReachWave : TargetCondition {
    ReachWave() : TargetCondition({GameplayEvent::WaveEnd, GameplayEvent::GameBegin}) {}
    // The value is the wave of the last wave end and stays until the next game begins. If the last
    // run ended at 20 and the target is 15, a new run at wave 1 gives the smaller of 20 and 1,
    // which isn't enough, even before this handler has set the value back.
    void HandleMessage(const Message& message, const std::vector<Boxed>&) override {
        if (message == GameplayEvent::GameBegin) SetCurrentValue(0);
        if (message == GameplayEvent::WaveEnd) SetCurrentValue(Wave());
    }
    // What the last run reached doesn't help in the next, whoever looks first.
    bool IsFulfilled() override { return std::min(currentValue, Wave()) >= targetValue; }
    // The round index is one behind the wave: index 9 is wave 10.
    static int32_t Wave() { return RunningGame::Get().roundIndex() + 1; }
};
CONTEXT_TRIGGER(ReachWave)

struct RerollCost : TargetCondition {
    RerollCost() : TargetCondition({GameplayEvent::OnZoneRerollCostChange, GameplayEvent::GameBegin}) {}
    int32_t Count() override {
        return static_cast<int32_t>(PlayerEntity::GetInstance().ZoneRerollCost().quantity);
    }
    // Cheap is good here: with a target of 5, a cost of 5 or less fulfils it and 6 doesn't. A
    // rising cost undoes it again.
    bool IsFulfilled() override { return currentValue <= targetValue; }
};
CONTEXT_TRIGGER(RerollCost)

struct ReinforcementCardNumber : GameCondition {
    // Kept apart from the target of the base, which stays at 1. The comparison below therefore
    // uses targetCount and not targetValue.
    int32_t targetCount = 0;
    bool smallerOrEqual = false;
    FIELDS(targetCount, smallerOrEqual)

    ReinforcementCardNumber() : GameCondition({GameplayEvent::OnReinforcementOptionsChange}) {}
    // The number of cards comes with the message. Any other message is ignored, as its data can't
    // be read as that number.
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override {
        if (message == GameplayEvent::OnReinforcementOptionsChange)
            SetCurrentValue(Signal<GameplayEvent::OnReinforcementOptionsChange>::Read(data));
    }
    bool IsFulfilled() override {
        // The limit itself fits both ways: with a targetCount of 3, smallerOrEqual accepts 0 to 3,
        // and otherwise it takes 3 or more.
        return smallerOrEqual ? currentValue <= targetCount : currentValue >= targetCount;
    }
};
CONTEXT_TRIGGER(ReinforcementCardNumber)

struct ScanForBlueprintInHand : StateCondition {
    ContentRef<BlueprintData> blueprintData;
    int32_t targetCount = 0;
    bool smallerOrEqual = false;
    FIELDS(blueprintData, targetCount, smallerOrEqual)

    ScanForBlueprintInHand()
        : StateCondition(
              {GameplayEvent::WaveEnd, GameplayEvent::GameBegin, GameplayUnlockEvent::OnExpeditionWin}) {}
    // Writes the value directly instead of through SetCurrentValue, as this is a state that others
    // ask for and not news to be told.
    void HandleMessage(const Message& message, const std::vector<Boxed>&) override {
        if (!Hears(message)) return;
        // Set to 0 first, so a blueprint that is no longer in the hand counts as 0 and not as it
        // did last time.
        currentValue = 0;
        for (auto& [blueprint, card] : Services::BlueprintsService().Blueprints()) {
            if (blueprint->uniqueID == blueprintData) currentValue = card->Count();
        }
    }
    // The count decides here and not isHolding. With smallerOrEqual and a targetCount of 0, the
    // condition asks that the blueprint be absent.
    bool IsFulfilled() override {
        return smallerOrEqual ? currentValue <= targetCount : currentValue >= targetCount;
    }
};
CONTEXT_TRIGGER(ScanForBlueprintInHand)

struct Forfeit : GameCondition {
    FIELDS()

    Forfeit() : GameCondition({GameplayMobileEvent::OnForfeit}) {}
    // The default target is 1, so the first forfeit fulfils it; until then the value is the 0 from
    // the initialization.
    int32_t Count() override { return 1; }
};
CONTEXT_TRIGGER(Forfeit)

}  // namespace keepfront
