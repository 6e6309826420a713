/*
 * Tracks what the player has opened and queues the news about it. Initialize matches the save to
 * the design data, merges the preferences and hands its checks to RunningGame. Fresh unlocks
 * gather in pendingUnlocks; DisplayUnlockedFeatures filters this queue, sets AlreadyDisplayed and
 * passes the rest to whoever listens. The open checks go by that flag, so a met condition alone
 * isn't enough. Changes are made in the component's data, and SaveData only marks it dirty.
 */
#include "game/meta/unlockables/UnlockablesService.h"

#include "engine/core/Log.h"
#include "framework/save/SaveSystem.h"
#include "framework/services/ServiceHub.h"
#include "game/Services.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/ids/HeroesType.h"
#include "game/data/ids/NeutralsType.h"
#include "game/data/ids/TowersType.h"
#include "game/data/player/HeroData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/AnalyticsEventType.h"
#include "game/data/signals/RunOrders.h"
#include "game/data/signals/RunningGame.h"
#include "game/data/signals/UnlockableServiceEvents.h"
#include "game/meta/unlockables/UnlockablesSaveComponent.h"

namespace keepfront {

static std::string AdvancedUpgradesOf(const std::string& building) {
    return building + std::string(BuildingData::ADVANCE_UPGRADE_SUFFIX);
}

Routine UnlockablesService::Initialize(const Dependencies&) {
    component = SaveSystem::GetComponent<UnlockablesSaveComponent>();
    MessageRelay::Register<UnlockableServiceEvents>(this);

    for (const SkillData* skill : Database::All<SkillData>())
        VerifyLockedFeatureData(skill->name, skill->gameplayUnlockConditions);
    for (auto* catalogue : {&TowersType::Keys, &NeutralsType::Keys}) {
        for (const std::string& id : *catalogue) {
            const auto& building = Database::Get<BuildingData>(id);
            VerifyLockedFeatureData(id, building.gameplayUnlockConditions);
            VerifyLockedFeatureData(AdvancedUpgradesOf(id), building.advanceUpgradeUnlockConditions);
        }
    }
    for (const std::string& id : HeroesType::Keys)
        VerifyLockedFeatureData(id, Database::Get<HeroData>(id).gameplayUnlockConditions);
    // Restore visits only entities that are in the save, so the loops above must have created
    // them. The backup may set AlreadyDisplayed, so KeepWhatIsOpen follows, and KeepProgress comes
    // last so that a later TakeBackProgress returns to this state and not to an earlier one.
    component->ReconcileWithStoredPreferences();
    KeepWhatIsOpen();
    KeepProgress();
    const auto& runs = GlobalSettingsData::Instance().runDatas;
    // News that is still unread is queued again after a restart. A difficulty that no run data has
    // any more is left out.
    if (component->SaveData().isDifficultyUnread &&
        std::ranges::count(runs, MaxDifficultyUnlocked(), &RunData::difficultyValue))
        pendingUnlocks.push_back({UnlockType::Difficulty, std::to_string(MaxDifficultyUnlocked())});
    if (component->SaveData().isEndlessModeUnread) pendingUnlocks.push_back({UnlockType::EndlessMode, {}});

    // Lessons are no expedition, whoever has them and whoever skips them.
    UnlockConditionSaveData::IsCounting() = [this] {
        const RunningGame& now = RunningGame::Get();
        return !isDisabled && !now.isEndless() && !now.isTutorial();
    };
    RunningGame& game = RunningGame::Get();
    // Other code asks through RunningGame without knowing this service. The blueprint offer, for
    // example, calls isBuildingUnlocked, so this must have run before it.
    game.hasAdvancedUpgrades = [this](auto& building) { return IsBuildingAdvanceUpgradeUnlocked(building); };
    game.isBuildingUnlocked = [this](auto& building) { return IsBuildingUnlocked(building); };
    game.isSkillUnlocked = [this](auto& skill) { return IsSkillUnlocked(skill); };
    co_await NextFrame{};
}

void UnlockablesService::Dispose() { MessageRelay::Unregister<UnlockableServiceEvents>(this); }

void UnlockablesService::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (message == UnlockableServiceEvents::SaveData) SaveData();
}

void RunOrders::DisplayUnlockedFeatures() {
    if (auto* earned = ServiceHub::FindService<UnlockablesService>()) earned->DisplayUnlockedFeatures(false);
}

void UnlockablesService::Enable() {
    isDisabled = false;
    MessageRelay::Register<UnlockableServiceEvents>(this);
}

void UnlockablesService::Disable() {
    isDisabled = true;
    MessageRelay::Unregister<UnlockableServiceEvents>(this);
}

void UnlockablesService::SaveData() { component->SetDirty(); }

void UnlockablesService::KeepProgress() {
    for (auto& [key, entity] : component->SaveData().LockedEntities) entity.KeepProgress();
    SaveData();
}

void UnlockablesService::TakeBackProgress() {
    for (auto& [key, entity] : component->SaveData().LockedEntities) entity.TakeBackProgress();
}

// Fixes just the flag. After TakeBackProgress the conditions may be unmet again, yet the hero
// stays open because IsOpen looks at the flag alone.
void UnlockablesService::KeepHero(const std::string& key) {
    if (auto* entity = component->SaveData().LockedEntities.Find(key)) entity->AlreadyDisplayed.Keep();
    SaveData();
}

// One key serves three kinds of news: the id of an entity, the difficulty as text, or an empty key
// for endless mode. With 4 as the highest level, "4" clears the unread flag but "3" doesn't.
void UnlockablesService::MarkAsRead(const std::string& key) {
    UnlockablesSaveData& save = component->SaveData();
    if (auto* entity = save.LockedEntities.Find(key)) entity->IsRead = true;
    if (key == std::to_string(save.maxDifficultyUnlocked)) save.isDifficultyUnread = false;
    if (key.empty()) save.isEndlessModeUnread = false;
    SaveData();
}

void UnlockablesService::WritePlayerPrefsBackup() { component->SaveToStoredPreferences(); }
void UnlockablesService::DeletePlayerPrefsBackup() { component->DeleteSpecificPrefs(); }

// What designers have changed since the save was written.
void UnlockablesService::VerifyLockedFeatureData(const std::string& key,
                                                 const std::vector<UnlockableConditionData>& conditions) {
    auto& entities = component->SaveData().LockedEntities;
    // An entity without conditions must not stay in the map, because a missing entry is what
    // IsOpen takes as open.
    if (conditions.empty()) {
        entities.Remove(key);
        return;
    }
    auto& saved = entities[key].UnlockableConditionsSD;
    for (auto one = saved.begin(); one != saved.end();) {
        bool isKnown = std::ranges::count(conditions, one->first, &UnlockableConditionData::uniqueID);
        one = isKnown ? std::next(one) : saved.erase(one);
    }
    for (const UnlockableConditionData& condition : conditions) {
        // The index operator creates a null pointer for a new id, which has to be filled before
        // Follow is called.
        auto& record = saved[condition.uniqueID];
        if (!record) record = std::make_unique<UnlockConditionSaveData>();
        record->Follow(condition);
    }
}

// Whatever another version of the game asks for: what the player has been given stays his.
void UnlockablesService::KeepWhatIsOpen() {
    for (auto& [key, entity] : component->SaveData().LockedEntities) {
        if (!entity.AlreadyDisplayed) continue;
        for (auto& [id, condition] : entity.UnlockableConditionsSD) {
            // If the target went from 5 to 10, a player who was already told gets 10. Advanced
            // upgrades need this, as they check the conditions as well as the flag.
            if (!condition->IsMet()) condition->Progression = condition->TargetValue;
        }
    }
}

// -- runs --------------------------------------------------------------------------------

int32_t UnlockablesService::MaxDifficultyUnlocked() const {
    return component->SaveData().maxDifficultyUnlocked;
}
bool UnlockablesService::IsEndlessModeUnlocked() const { return component->SaveData().endlessMode; }
int32_t UnlockablesService::VictoryCount() const { return component->SaveData().victoryCount; }

void UnlockablesService::UnlockDifficultyLevel(int32_t level) {
    if (level <= MaxDifficultyUnlocked()) return;
    component->SaveData().maxDifficultyUnlocked = level;
    component->SaveData().isDifficultyUnread = true;
    SaveData();
    pendingUnlocks.push_back({UnlockType::Difficulty, std::to_string(level)});
    AnalyticsMessages::Send(AnalyticsEventType::Gameplay, AnalyticsEventNames::DIFFICULTY_UNLOCKED);
}

void UnlockablesService::UnlockEndlessMode() {
    if (IsEndlessModeUnlocked()) return;
    component->SaveData().endlessMode = component->SaveData().isEndlessModeUnread = true;
    SaveData();
    pendingUnlocks.push_back({UnlockType::EndlessMode, {}});
}

void UnlockablesService::UpdateVictoryCount(int32_t increment) {
    // The count starts at -1, so a first increment of 1 gives 0.
    component->SaveData().victoryCount += increment;
    SaveData();
}

// An unfinished expedition condition, say 3 of 5, goes back to 0. A finished one keeps its
// progress and can still open its entity.
void UnlockablesService::ResetByExpeditionConditionsProgress() {
    for (auto& [key, entity] : component->SaveData().LockedEntities) {
        for (auto& [id, condition] : entity.UnlockableConditionsSD) {
            if (condition->CheckCycle == UnlockableCheckCycle::Expedition && !condition->IsMet())
                condition->Progression = 0;
        }
    }
}

// -- what is open ------------------------------------------------------------------------

const UnlockableEntitySaveData* UnlockablesService::Find(const std::string& key) const {
    return component->SaveData().LockedEntities.Find(key);
}

// Between meeting the conditions and MarkAsDisplayed the answer is still false.
bool UnlockablesService::IsOpen(const std::string& key) const {
    const auto* entity = Find(key);
    return !entity || entity->AlreadyDisplayed;
}

bool UnlockablesService::IsBuildingAdvanceUpgradeUnlocked(const std::string& building) const {
    const std::string key = AdvancedUpgradesOf(building);
    const auto* entity = Find(key);
    return !entity || (entity->AlreadyDisplayed && entity->IsUnlocked(key));
}

bool UnlockablesService::IsBuildingAdvanceUpgradeUnlockable(const std::string& building) const {
    return Find(AdvancedUpgradesOf(building));
}

// Needs a building that has an entity, which IsBuildingUnlockable can tell. It answers whether one
// of the conditions has no event, not whether the building is open.
bool UnlockablesService::IsBuildingUnlockedWithNoneUnlockEvent(const std::string& building) const {
    return std::ranges::any_of(
        component->SaveData().LockedEntities.At(building).UnlockableConditionsSD,
        [](auto& one) { return one.second->UnlockEvent == GameplayUnlockEvent::None; });
}

bool UnlockablesService::GetConditionCurrentSavedValue(const std::string& key,
                                                       const UnlockableConditionData& condition,
                                                       float& value) const {
    const auto* entity = Find(key);
    const auto* saved = entity ? entity->UnlockableConditionsSD.Find(condition.uniqueID) : nullptr;
    value = saved ? (*saved)->Progression : 0;
    return saved;
}

// -- telling the player --------------------------------------------------------------------

UnlockType UnlockablesService::GetUnlockType(const std::string& key) {
    // The suffix is tested first because such a key is a building id with more text behind it.
    // What none of the lists knows falls through to Doctrine.
    if (key.ends_with(BuildingData::ADVANCE_UPGRADE_SUFFIX)) return UnlockType::BuildingAdvanceUpgrade;
    if (std::ranges::count(GlobalSettingsData::Instance().heroesSettings.heroesOrder, key))
        return UnlockType::Hero;
    if (std::ranges::count(TowersType::Keys, key)) return UnlockType::Building;
    if (std::ranges::count(NeutralsType::Keys, key)) return UnlockType::NeutralBuilding;
    return UnlockType::Doctrine;
}

// Adds one entry for each met condition, even if others of the entity are unmet. With two of three
// met it queues two entries, and CleanAndMarkAsDisplayed drops both.
void UnlockablesService::DetectUnlocks(bool includeHeroes) {
    for (auto& [key, entity] : component->SaveData().LockedEntities) {
        if (entity.AlreadyDisplayed) continue;
        for (auto& [id, condition] : entity.UnlockableConditionsSD) {
            if (!condition->IsMet()) continue;
            UnlockType type = GetUnlockType(key);
            if (includeHeroes || type != UnlockType::Hero) pendingUnlocks.push_back({type, key});
        }
    }
}

// Decides whether a queue entry stays. Difficulties and endless mode have no entity and so get
// true. For an entity the first successful call sets the flag, which makes further entries for it
// false. If its card was read before the run was taken back, the flag is set again but the result
// is false, so it isn't announced twice.
bool UnlockablesService::MarkAsDisplayed(const std::string& key) {
    auto* entity = component->SaveData().LockedEntities.Find(key);
    if (!entity) return true;
    if (entity->UnlockableConditionsSD.empty() || entity->AlreadyDisplayed || !entity->IsUnlocked(key))
        return false;
    entity->AlreadyDisplayed = true;
    return !entity->IsRead;
}

// From the last to the first: of several entries for one entity the last stays.
void UnlockablesService::CleanAndMarkAsDisplayed() {
    // The comparison uses the value before the decrement, so i runs from size - 1 down to 0
    // without wrapping. Going backwards, erasing shifts only entries already seen.
    for (size_t i = pendingUnlocks.size(); i-- > 0;) {
        if (!MarkAsDisplayed(pendingUnlocks[i].key))
            pendingUnlocks.erase(pendingUnlocks.begin() + static_cast<ptrdiff_t>(i));
    }
}

void UnlockablesService::DisplayUnlockedFeatures(bool includeHeroes) {
    DetectUnlocks(includeHeroes);
    CleanAndMarkAsDisplayed();
    // The queue is emptied before the listeners are called, so whatever they add stays for the
    // next time.
    auto features = std::exchange(pendingUnlocks, {});
    for (const FeatureUnlockViewData& one : features) {
        if (one.type != UnlockType::Hero) continue;
        AnalyticsMessages::Send(AnalyticsEventType::Gameplay, AnalyticsEventNames::HERO_UNLOCKED, one.key);
    }
    if (!features.empty()) OnDisplayFeatures(features);
    MessageRelay::Dispatch(GameplayUnlockEvent::AfterGenericUnlocks);
}

void UnlockablesService::CleanUnshownedUnlockedFeatures() {
    DetectUnlocks(true);
    CleanAndMarkAsDisplayed();
    // The flags set above stay, so the entities open silently. A dropped difficulty or endless
    // mode keeps its unread flag, from which Initialize can queue it again.
    pendingUnlocks.clear();
    MessageRelay::Dispatch(GameplayUnlockEvent::AfterGenericUnlocks);
}

void UnlockablesService::CheckUnlockedFeatures(GameplayUnlockEvent event, GameplayUnlockCondition condition) {
    for (auto& [key, entity] : component->SaveData().LockedEntities) {
        // Event and condition must match in the same record; one from each of two records doesn't
        // count.
        bool isMeant = std::ranges::any_of(entity.UnlockableConditionsSD, [&](auto& one) {
            return one.second->UnlockEvent == event && one.second->UnlockCondition == condition;
        });
        if (!isMeant || !entity.IsUnlocked(key)) continue;
        UnlockType type = GetUnlockType(key);
        // The flag isn't set here, so repeated calls can queue a key again, and
        // CleanAndMarkAsDisplayed keeps one entry. Heroes are queued too and are shown even if
        // DisplayUnlockedFeatures is called without them.
        if (!entity.AlreadyDisplayed) pendingUnlocks.push_back({type, key});
    }
}

}  // namespace keepfront
