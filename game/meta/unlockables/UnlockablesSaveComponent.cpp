/*
 * Keeps the unlock progress of the save usable and mirrors part of it in the preferences. Decoding
 * drops empty condition records, upgrading adapts old saves, and an entity answers from its
 * conditions whether it is open. The mirror holds the top difficulty, the endless mode flag and
 * the locked entities, but neither the victory count nor the unread flags. Reading it back goes
 * through the entities already in the save and can only raise values or switch them on.
 */
#include "game/meta/unlockables/UnlockablesSaveComponent.h"

#include "engine/core/Log.h"
#include "engine/core/Preferences.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/ids/TowersType.h"

namespace keepfront {

constexpr const char *MAX_DIFFICULTY = "maxDifficultyUnlocked", *ENDLESS_MODE = "endlessMode";
static std::string KeyOfEntity(const std::string& key) { return "Locked_" + key; }
static std::string KeyOfDisplayed(const std::string& key) { return KeyOfEntity(key) + "_AlreadyDisplayed"; }

// All conditions must be met, with two exceptions: a condition with neither event nor condition
// opens the entity as soon as the loop reaches it, and a target sum of 0, also that of an entity
// without conditions, logs an error and counts as open.
bool UnlockableEntitySaveData::IsUnlocked(const std::string& key) const {
    float total = 0;
    bool areAllMet = true;
    for (auto& [id, condition] : UnlockableConditionsSD) {
        if (condition->UnlockEvent == GameplayUnlockEvent::None &&
            condition->UnlockCondition == GameplayUnlockCondition::None)
            return true;
        total += condition->TargetValue;
        areAllMet &= condition->IsMet();
    }
    if (total == 0) Log::Error("No unlockable target value set for entity {}", key);
    return areAllMet || total == 0;
}

void UnlockableEntitySaveData::KeepProgress() {
    AlreadyDisplayed.Keep();
    for (auto& [id, condition] : UnlockableConditionsSD) condition->Progression.Keep();
}

void UnlockableEntitySaveData::TakeBackProgress() {
    AlreadyDisplayed.TakeBack();
    for (auto& [id, condition] : UnlockableConditionsSD) condition->Progression.TakeBack();
}

void UnlockablesSaveData::AfterDecode() {
    for (auto& [key, entity] : LockedEntities) {
        auto& conditions = entity.UnlockableConditionsSD;
        // erase already returns the next element, so the loop steps on by itself only when the
        // record stays. Other loops dereference these pointers without a test.
        for (auto one = conditions.begin(); one != conditions.end();) {
            one = one->second ? std::next(one) : conditions.erase(one);
        }
    }
}

void UnlockablesSaveComponent::Upgrade(uint32_t savedVersion, uint32_t currentVersion) {
    UnlockablesSaveData& save = SaveData();
    if (savedVersion == 1 && save.maxDifficultyUnlocked == 0) save.maxDifficultyUnlocked = 1;
    // With 3 as the target, a save of version 2 goes on and one of version 3 stops here.
    if (savedVersion > 2 || currentVersion < 3) return;
    // Towers once counted other events.
    for (auto& [key, entity] : save.LockedEntities) {
        // A key outside TowersType gives null without asking the database and is skipped.
        const auto* building =
            std::ranges::count(TowersType::Keys, key) ? Database::Find<BuildingData>(key) : nullptr;
        if (!building) continue;
        for (const UnlockableConditionData& condition : building->gameplayUnlockConditions) {
            if (auto* saved = entity.UnlockableConditionsSD.Find(condition.uniqueID))
                (*saved)->UnlockEvent = condition.unlockEvent;
        }
    }
    SetDirty();
}

void UnlockablesSaveComponent::SaveToStoredPreferences() {
    Preferences::SetInt(MAX_DIFFICULTY, SaveData().maxDifficultyUnlocked);
    Preferences::SetInt(ENDLESS_MODE, SaveData().endlessMode);
    for (auto& [key, entity] : SaveData().LockedEntities) {
        Preferences::SetInt(KeyOfDisplayed(key), entity.AlreadyDisplayed.Kept());
        Preferences::SetText(KeyOfEntity(key), FileUtils::CompressString(WriteText(entity)));
    }
    Preferences::Save();
}

void UnlockablesSaveComponent::DeleteSpecificPrefs() {
    Preferences::Delete(MAX_DIFFICULTY);
    Preferences::Delete(ENDLESS_MODE);
    for (auto& [key, entity] : SaveData().LockedEntities) {
        Preferences::Delete(KeyOfDisplayed(key));
        Preferences::Delete(KeyOfEntity(key));
    }
    Preferences::Save();
}

void UnlockablesSaveComponent::ReconcileWithStoredPreferences() {
    UnlockablesSaveData& save = SaveData();
    // -1 stands for a missing entry and can't exceed a saved level of 0 or more.
    if (int32_t difficulty = Preferences::GetInt(MAX_DIFFICULTY, -1);
        difficulty > save.maxDifficultyUnlocked) {
        save.maxDifficultyUnlocked = difficulty;
        SetDirty();
    }
    if (Preferences::GetInt(ENDLESS_MODE) == 1 && !save.endlessMode) {
        save.endlessMode = true;
        SetDirty();
    }
    for (auto& [key, entity] : save.LockedEntities) {
        if (Preferences::Has(KeyOfEntity(key))) Restore(key, entity);
    }
}

void UnlockablesSaveComponent::Restore(const std::string& key, UnlockableEntitySaveData& entity) {
    // Decoding into a separate object leaves the entity untouched when the text can't be read; the
    // handler then returns before the displayed flag is looked at.
    UnlockableEntitySaveData backup;
    try {
        ReadText(FileUtils::DecompressString(Preferences::GetText(KeyOfEntity(key))), backup);
    } catch (const std::exception&) {
        return Log::Warning(
            "Failure to repopulate a locked entity with key {0} in UnlockablesSaveComponent. Ignoring the "
            "backup",
            key);
    }
    if (Preferences::GetInt(KeyOfDisplayed(key)) == 1 && !entity.AlreadyDisplayed) {
        entity.AlreadyDisplayed = true;
        SetDirty();
    }
    for (auto& [id, condition] : entity.UnlockableConditionsSD) {
        auto* found = backup.UnlockableConditionsSD.Find(id);
        if (!found || !*found) continue;
        UnlockConditionSaveData& saved = **found;
        // Unfinished progress of a single expedition isn't brought back, but a finished condition
        // of that kind is.
        bool isOfOneRun = saved.CheckCycle == UnlockableCheckCycle::Expedition && !saved.IsMet();
        // With the same goal, a backup of 7 replaces a current 4, while 4 against 7 changes
        // nothing. Progress towards another goal can't be compared.
        if (isOfOneRun || saved.Goal() != condition->Goal() || saved.Progression <= condition->Progression)
            continue;
        condition->Progression = saved.Progression;
        SetDirty();
    }
}

}  // namespace keepfront
