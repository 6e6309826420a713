// Conditions that count over one run, also when the player leaves it and comes back.

#include "framework/save/SaveSystem.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/meta/achievements/AchievementProgressSaveComponent.h"
#include "game/meta/achievements/conditions/GameCondition.h"

namespace keepfront {

static AchievementProgressSaveComponent& Saved() {
    return *SaveSystem::GetComponent<AchievementProgressSaveComponent>();
}

// A new run begins at 0, a continued one where it stood.
class SavedCondition : public GameCondition {
public:
    using GameCondition::GameCondition;

    // The base class handles the game begin itself for all its conditions. Any other message goes
    // to Counts, and what that returns is added to the running value; 0 or less changes nothing.
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override {
        if (message == GameplayEvent::GameBegin) {
            auto isContinued = Signal<GameplayEvent::GameBegin>::Read(data);
            int32_t value = isContinued ? Load() : 0;
            // In a new run this overwrites the figure of the last one, which would otherwise be
            // loaded when the new run is continued.
            Store(value);
            SetCurrentValue(value);
        } else if (int32_t more = Counts(message, data); more > 0) {
            // Stored first, while currentValue is still the old one: at 4 with 2 more, both lines
            // come to 6. The other way round, the store would add the 2 twice and save 8.
            Store(currentValue + more);
            SetCurrentValue(currentValue + more);
        }
    }

protected:
    // Load and Store must use the same place in the save, or a continued run would start from a
    // wrong figure.
    virtual int32_t Load() = 0;
    virtual void Store(int32_t value) = 0;
    virtual int32_t Counts(const Message& message, const std::vector<Boxed>& data) = 0;
};

struct DeadUnitCount : SavedCondition {
    int32_t target = 0;
    ContentRef<CharacterData> characterType;
    bool lowerThanTarget = false;
    FIELDS(target, characterType, lowerThanTarget)

    DeadUnitCount() : SavedCondition({GameplayEvent::GameBegin, GameplayEvent::OnCharacterKilled}) {}
    int32_t Target() override { return target; }
    // With lowerThanTarget the target itself is already too many: at a target of 10, nine dead
    // units still hold and the tenth ends it.
    bool IsFulfilled() override {
        return lowerThanTarget ? currentValue < targetValue : currentValue >= targetValue;
    }
    // The figure is saved by character type, not by condition. Two conditions on the same type
    // keep equal counts and store the same number, so a kill isn't saved twice.
    int32_t Load() override { return Saved().GetDeadUnitCount(characterType); }
    void Store(int32_t value) override { Saved().SetDeadUnitCount(characterType, value); }
    int32_t Counts(const Message& message, const std::vector<Boxed>& data) override {
        if (message != GameplayEvent::OnCharacterKilled) return 0;
        auto [character, isPathDone] = Signal<GameplayEvent::OnCharacterKilled>::Read(data);
        // Gives 1 or 0. The check for a character has to come first, as its type is asked last.
        // Units whose path is done are left out, though they arrive with the same message.
        return character && !isPathDone && character->GetEntityType() == characterType;
    }
};
CONTEXT_TRIGGER(DeadUnitCount)

struct CurrencySpent : SavedCondition {
    int32_t target = 0;
    CurrencyType currency = CurrencyType::Supply;
    FIELDS(target, currency)

    CurrencySpent() : SavedCondition({GameplayEvent::GameBegin, GameplayUnlockEvent::OnCurrencySpent}) {}
    int32_t Target() override { return target; }
    // The name of the currency is the key in the save, so a renamed currency wouldn't find its old
    // figure.
    int32_t Load() override { return Saved().GetCurrencySpent(std::string(NameOf(currency))); }
    void Store(int32_t value) override { Saved().SetCurrencySpent(std::string(NameOf(currency)), value); }
    int32_t Counts(const Message& message, const std::vector<Boxed>& data) override {
        if (message != GameplayUnlockEvent::OnCurrencySpent) return 0;
        auto spent = GameplayUnlockMessages::Read<GameplayUnlockCondition::CurrencyType>(data);
        // The sign is dropped, so -30 and 30 both add 30. Data that can't be read, or that is
        // about another currency, adds nothing.
        return spent && std::get<0>(*spent) == currency ? static_cast<int32_t>(std::abs(std::get<1>(*spent)))
                                                        : 0;
    }
};
CONTEXT_TRIGGER(CurrencySpent)

struct RerollCount : SavedCondition {
    int32_t target = 0;
    FIELDS(target)

    RerollCount() : SavedCondition({GameplayEvent::GameBegin, GameplayUnlockEvent::OnReroll}) {}
    int32_t Target() override { return target; }
    int32_t Load() override { return Saved().GetRerollCount(); }
    void Store(int32_t value) override { Saved().SetRerollCount(value); }
    int32_t Counts(const Message& message, const std::vector<Boxed>&) override {
        // One for each reroll, whatever it cost. The game begin never gets here, since the base
        // class deals with it before.
        return message == GameplayUnlockEvent::OnReroll;
    }
};
CONTEXT_TRIGGER(RerollCount)

struct NoHQRepair : StateCondition {
    FIELDS()

    NoHQRepair() : StateCondition({GameplayEvent::GameBegin, GameplayUnlockEvent::OnHQRepaired}) {
        // Holds from the start, as no repair has been reported yet.
        isHolding = true;
    }
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override {
        if (message == GameplayEvent::GameBegin) {
            auto isContinued = Signal<GameplayEvent::GameBegin>::Read(data);
            // A new run holds whatever the save says, since that still speaks of the run before. A
            // continued one holds only if no repair was saved.
            isHolding = !isContinued || !Saved().GetHasHQBeenRepaired();
        } else if (message == GameplayUnlockEvent::OnHQRepaired) {
            isHolding = false;
        } else {
            // Other messages leave without touching the save, since only a begin or a repair can
            // change the state.
            return;
        }
        // Serves both cases: a new run clears the mark of the last one, and a repair sets it, so
        // that leaving and coming back doesn't make it forgotten.
        Saved().SetHasHQBeenRepaired(!isHolding);
    }
};
CONTEXT_TRIGGER(NoHQRepair)

}  // namespace keepfront
