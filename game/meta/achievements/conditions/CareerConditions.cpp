// Conditions on what a player has reached in all his runs, and on how he won one.

#include "framework/time/CoroutineRunner.h"
#include "game/Services.h"
#include "game/data/player/FactionData.h"
#include "game/data/player/HeroData.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/meta/ProgressDataService.h"
#include "game/meta/SettingsDataService.h"
#include "game/meta/achievements/conditions/GameCondition.h"
#include "game/meta/unlockables/UnlockablesService.h"

namespace keepfront {

// Both helpers look the service up at each call, so no condition keeps a reference to one.
static const UnlockablesService& Unlockables() { return ServiceHub::GetService<UnlockablesService>(); }
static const SettingsDataService& Settings() { return Services::SettingsDataService(); }

// The hero with whom an expedition was won, on the message that tells him.
static std::optional<std::string> Winner(const Message& message, const std::vector<Boxed>& data) {
    // Any other message gives nothing, and so does a win whose data can't be read as a hero. An
    // empty result equals no hero at all, so a caller may compare it directly without asking first
    // whether there is one.
    if (message != GameplayUnlockEvent::OnExpeditionWin) return {};
    auto hero = GameplayUnlockMessages::Read<GameplayUnlockCondition::Hero>(data);
    return hero ? std::optional(std::get<0>(*hero)) : std::nullopt;
}

// Fulfilled by the highest expert score in the settings save, so a lower score later on takes
// nothing away.
struct CompleteExpeditionWithExpertScore : GameCondition {
    int32_t target = 0;
    FIELDS(target)

    CompleteExpeditionWithExpertScore() : GameCondition({GameplayUnlockEvent::AfterGenericUnlocks}) {}
    int32_t Target() override { return target; }
    int32_t Count() override { return Settings().GetHighestExpertScore(); }
    // The base comes first: it reads the target and sets the current value to 0, which would wipe
    // out a count made before it. The count right after it lets a score from earlier sessions hold
    // without waiting for a message.
    void OnInitialize() override {
        GameCondition::OnInitialize();
        SetCurrentValue(Count());
    }
};
CONTEXT_TRIGGER(CompleteExpeditionWithExpertScore)

// With one hero of the faction, or with every one. An empty faction stands for all.
struct CompleteExpeditionWithFactionAndDifficulty : GameCondition {
    int32_t difficultyToReach = 0, targetCount = 0;  // 1, or any other number for all of them
    ContentRef<FactionData> factionType;
    FIELDS(difficultyToReach, targetCount, factionType)

    CompleteExpeditionWithFactionAndDifficulty()
        : GameCondition({GameplayUnlockEvent::AfterGenericUnlocks}) {}
    // A targetCount of 1 asks for one hero. With any other number, say 3, the number itself is not
    // used: in a faction of five heroes the target is 5.
    int32_t Target() override {
        return targetCount == 1 ? 1 : Unlockables().GetCountHeroForFaction(factionType);
    }
    int32_t Count() override {
        return Settings().GetCountDifficultyCompletedForFaction(factionType, difficultyToReach);
    }
    // Without heroes in the faction the target would be 0, and 0 of 0 would count as fulfilled.
    // The check on the target rules that out.
    bool IsFulfilled() override { return targetValue > 0 && GameCondition::IsFulfilled(); }
    void OnInitialize() override {
        GameCondition::OnInitialize();
        SetCurrentValue(Count());
    }
    ContextTriggerProgress GetProgress() override {
        // The second value is true only for a target above 1: one hero of one gives false, two of
        // five gives true.
        return {IsFulfilled(), targetValue > 1, static_cast<float>(currentValue),
                static_cast<float>(targetValue)};
    }
};
CONTEXT_TRIGGER(CompleteExpeditionWithFactionAndDifficulty)

struct CompleteExpeditionWithHero : GameCondition {
    ContentRef<HeroData> heroData;
    bool justThisGame = false;  // and not an earlier one
    FIELDS(heroData, justThisGame)

    CompleteExpeditionWithHero()
        : GameCondition({GameplayUnlockEvent::OnExpeditionWin, GameplayEvent::HQDataInitialized}) {}
    // Gives 1 or 0, to match the default target of 1. A hero without a record, or with one whose
    // highest level is still 0, counts as not won with.
    int32_t Count() override {
        const auto* record = Settings().SettingsSaveData().HeroSavedDataList.Find(heroData);
        return record && record->MaxLevelAchieved > 0;
    }
    void OnInitialize() override {
        GameCondition::OnInitialize();
        // With justThisGame the value stays at the 0 set by the base, so a win in the save doesn't
        // count.
        if (!justThisGame) SetCurrentValue(Count());
    }
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override {
        // With justThisGame the message itself is proof enough. Otherwise the saved record is
        // asked again, and it decides even on a win.
        if (Winner(message, data) == heroData) SetCurrentValue(justThisGame ? 1 : Count());
        // Takes back the win of the game before. Without justThisGame the value is left alone,
        // since a win once saved holds for good.
        if (message == GameplayEvent::HQDataInitialized && justThisGame) SetCurrentValue(0);
    }
};
CONTEXT_TRIGGER(CompleteExpeditionWithHero)

// Won without buying a single upgrade.
struct NoUpgrade : GameCondition {
    ContentRef<HeroData> heroData;  // empty: with any
    FIELDS(heroData)

    NoUpgrade() : GameCondition({GameplayEvent::GameBegin, GameplayUnlockEvent::OnExpeditionWin}) {}
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override {
        // A win without upgrades must not carry over into the next run, so each one starts at 0.
        if (message == GameplayEvent::GameBegin) SetCurrentValue(0);
        // An empty heroData accepts whichever hero won, but there must be one: a message without a
        // winner changes nothing.
        if (auto hero = Winner(message, data); hero && (heroData.empty() || *hero == heroData)) {
            const auto& buildings = Services::ProgressDataService().ProgressSaveData().Buildings;
            // The result becomes 1 or 0 against the default target of 1. One building with a
            // single upgrade makes it 0, while a save with no buildings at all gives 1.
            SetCurrentValue(std::ranges::all_of(
                buildings, [](auto& building) { return building.second.PurchasedUpgrades.empty(); }));
        }
    }
};
CONTEXT_TRIGGER(NoUpgrade)

// -- the codex -----------------------------------------------------------------------------

// Known entries out of all. Each message asks for a new count in the next frame, when the saves have settled.
class CodexCondition : public GameCondition {
public:
    explicit CodexCondition(std::vector<Message> messages) : GameCondition(std::move(messages)) {}

    // A codex section without entries has the target 0 and is never fulfilled, though 0 of 0 would
    // satisfy the plain comparison.
    bool IsFulfilled() override { return targetValue > 0 && currentValue >= targetValue; }
    ContextTriggerProgress GetProgress() override {
        return {IsFulfilled(), true, static_cast<float>(currentValue), static_cast<float>(targetValue)};
    }
    void HandleMessage(const Message& message, const std::vector<Boxed>&) override {
        // Messages that aren't in the constructor's list can arrive too, as registration is for a
        // whole enum. They must not start a count.
        if (Hears(message)) Recount();
    }
    // A waiting recount holds a bare pointer to this condition, so it has to be stopped here.
    // Unregistering goes first, so that no further message starts another one.
    void Dispose() override {
        GameCondition::Dispose();
        recount.Stop();
    }

protected:
    void OnInitialize() override {
        // The base sets the target and registers for the messages. The current value stays 0 until
        // the recount has run.
        GameCondition::OnInitialize();
        Recount();
    }

private:
    // The one recount that may be waiting. It is kept so that Recount can see it and Dispose can
    // stop it.
    RoutineHandle recount;

    // Messages that come while a recount is waiting share it. If three foes are seen in one frame,
    // the first starts the routine, the other two find it running, and the single count made
    // afterwards covers all three.
    void Recount() {
        if (!recount.IsRunning())
            recount = CoroutineRunner::RunCoroutine(
                CoroutineUtils::DelayFrames(1, [this] { SetCurrentValue(Count()); }));
    }
};

using enum GameplayUnlockEvent;

struct UnlockFoes : CodexCondition {
    // Goes to both the target and the count, so that the two speak of the same set of foes.
    bool finalWaves = false;
    FIELDS(finalWaves)

    UnlockFoes() : CodexCondition({AfterGenericUnlocks, OnSeeFoe}) {}
    int32_t Target() override { return Unlockables().GetMaxFoesInCodex(finalWaves); }
    int32_t Count() override { return Unlockables().GetUnlockedFoesInCodex(finalWaves); }
};
CONTEXT_TRIGGER(UnlockFoes)

struct UnlockWeapons : CodexCondition {
    FIELDS()

    UnlockWeapons() : CodexCondition({OnSeeWeapon, AfterGenericUnlocks}) {}
    int32_t Target() override { return Unlockables().GetTotalWeaponCount(); }
    int32_t Count() override { return Unlockables().GetKnownWeaponCount(); }
};
CONTEXT_TRIGGER(UnlockWeapons)

struct UnlockBuildings : CodexCondition {
    bool neutral = false;
    FIELDS(neutral)

    UnlockBuildings() : CodexCondition({OnSeeBuilding, AfterGenericUnlocks}) {}
    int32_t Target() override { return Unlockables().GetTotalBuildingCount(neutral); }
    // The total takes the flag as an argument, while the known ones come from two separate
    // methods. Both have to follow the same flag, or neutral buildings would be measured against
    // the total of the others.
    int32_t Count() override {
        return neutral ? Unlockables().GetKnownNeutralBuildingCount() : Unlockables().GetKnownBuildingCount();
    }
};
CONTEXT_TRIGGER(UnlockBuildings)

struct UnlockDoctrinesType : CodexCondition {
    // Limits both numbers to doctrines of this type, so each type needs a condition of its own.
    DoctrineType doctrineType = DoctrineType::Tier1;
    FIELDS(doctrineType)

    UnlockDoctrinesType() : CodexCondition({OnSeeDoctrine, AfterGenericUnlocks}) {}
    int32_t Target() override { return Unlockables().GetMaxDoctrinesForType(doctrineType); }
    int32_t Count() override { return Unlockables().GetKnownDoctrinesForType(doctrineType); }
};
CONTEXT_TRIGGER(UnlockDoctrinesType)

struct UnlockCommanders : CodexCondition {
    ContentRef<FactionData> factionType;
    FIELDS(factionType)

    UnlockCommanders() : CodexCondition({AfterGenericUnlocks}) {}
    // The target is every hero of the faction and the count those unlocked. There is no message
    // for seeing a hero here, so it counts anew only after the generic unlocks.
    int32_t Target() override { return Unlockables().GetCountHeroForFaction(factionType); }
    int32_t Count() override { return Unlockables().GetCountHeroUnlocked(factionType); }
};
CONTEXT_TRIGGER(UnlockCommanders)

struct UnlockAllCodex : CodexCondition {
    FIELDS()

    UnlockAllCodex()
        : CodexCondition({OnSeeFoe, OnSeeDoctrine, OnSeeWeapon, OnSeeBuilding, AfterGenericUnlocks}) {}
    // The service gives the totals over the whole codex; they aren't added up from the conditions
    // above. That is why this one listens to all the messages that those listen to.
    int32_t Target() override { return Unlockables().GetTotalCodexCount(); }
    int32_t Count() override { return Unlockables().GetKnownCodexCount(); }
};
CONTEXT_TRIGGER(UnlockAllCodex)

}  // namespace keepfront
