/*
 * Keeps the progress record readable across save versions and holds a second copy of part of it
 * among the preferences. SaveToStoredPreferences writes the seen lists and the onboarding values
 * there. ReconcileWithStoredPreferences reads them into a temporary record, merges that through
 * Remember and marks the save dirty if anything was added. SeenLists ties the two directions
 * together, since it gives the writing, the deleting and the merging the same keys in the same
 * order.
 */
#include "game/saved/ProgressSaveComponent.h"

#include "engine/core/Log.h"
#include "engine/core/Preferences.h"

namespace keepfront {

void ReadJson(const JsonReader& from, LiveStats& value) {
    ReadFields(from.Find("stats").value_or(from), FieldsOf<LiveStats>(), &value);
}

void WriteJson(const LiveStats& value, Json& to) {
    BeginObject(to);
    WriteFields(value, Member(to, "stats"));
}

void ProgressSaveData::AfterDecode() {
    // The old plain number becomes the base value. It is then zeroed, so that when this record is
    // saved and decoded again it can't overwrite a base value that has changed since.
    if (HqMaxHp > 0) HqMaxHpData.baseValue = HqMaxHp;
    HqMaxHp = 0;
}

bool ProgressSaveComponent::See(std::vector<std::string> ProgressSaveData::*list, const std::string& id) {
    auto* component = SaveSystem::GetComponent<ProgressSaveComponent>();
    std::vector<std::string>& seen = component->SaveData().*list;
    // With noting disabled the answer is false, the same as for an id that is already in the list.
    if (component->IsSeenDisabled || std::ranges::count(seen, id)) return false;
    seen.push_back(id);
    return true;
}

void ProgressSaveComponent::CreateNewSaveObject() {
    SaveComponentTemplate::CreateNewSaveObject();
    // The keys of the backup below are left alone, so a new record can still be filled from them.
    Preferences::Delete("FTUEProgress");
}

// Difficulties were counted from 0 then, and some runs were longer: one that is past its new end is over.
void ProgressSaveComponent::Upgrade(uint32_t savedVersion, uint32_t currentVersion) {
    if (savedVersion != 1 || currentVersion != 2) return;
    ProgressSaveData& run = SaveData();
    // Incremented first, so the tests below use the new numbering: a save with level 1 in round 22
    // becomes level 2, falls within 20 to 24 and is cleaned, while one in round 19 goes on.
    int32_t level = ++run.DifficultyLevel, round = run.RoundIndex;
    bool isPastItsEnd = (level == 4 && round >= 30 && round <= 31) ||
                        (level == 3 && round >= 25 && round <= 27) ||
                        (level == 2 && round >= 20 && round <= 24);
    if (!isPastItsEnd) return;
    run.Clean();
    SetDirty();
}

// -- the backup ---------------------------------------------------------------------------------

static constexpr const char* ProgressKey = "OnBoardingProgress";
static constexpr const char* UpgradeKey = "OnBoardingUpgrade";

// The pointers lead into the given record, which must outlive the result. Remember pairs two such
// results by index, so the order must not depend on the data.
static std::vector<std::pair<const char*, std::vector<std::string>*>> SeenLists(ProgressSaveData& data) {
    return {{"SeenBuildings", &data.SeenBuildings},
            {"SeenFoes", &data.SeenFoes},
            {"SeenWeapons", &data.SeenWeapons},
            {"SeenNeutralBuildings", &data.SeenNeutralBuildings},
            {"SeenSkills", &data.SeenSkills}};
}

void ProgressSaveComponent::SaveToStoredPreferences() {
    Preferences::SetInt(ProgressKey, SaveData().OnBoardingProgress);
    Preferences::SetInt(UpgradeKey, SaveData().OnBoardingUpgrade);
    for (auto& [key, list] : SeenLists(SaveData())) Preferences::SetText(key, WriteText(*list));
    Preferences::Save();
}

void ProgressSaveComponent::DeleteSpecificPrefs() {
    // An empty record, needed just to get at the keys.
    ProgressSaveData none;
    Preferences::Delete(ProgressKey);
    Preferences::Delete(UpgradeKey);
    for (auto& [key, list] : SeenLists(none)) Preferences::Delete(key);
    Preferences::Save();
}

bool ProgressSaveComponent::Remember(ProgressSaveData& known) {
    bool hasChanged = false;
    const auto lists = SeenLists(SaveData()), knownLists = SeenLists(known);
    for (size_t i = 0; i < lists.size(); i++) {
        std::vector<std::string>& list = *lists[i].second;
        for (const std::string& id : *knownLists[i].second) {
            // The list grows during the loop, so an id that stands twice in the other record is
            // still added once.
            if (std::ranges::count(list, id)) continue;
            list.push_back(id);
            hasChanged = true;
        }
    }
    return hasChanged;
}

// It only adds.
void ProgressSaveComponent::ReconcileWithStoredPreferences() {
    ProgressSaveData& data = SaveData();
    ProgressSaveData kept;
    for (auto& [key, list] : SeenLists(kept)) {
        if (!Preferences::Has(key)) continue;
        try {
            ReadText(Preferences::GetText(key), *list);
        } catch (const std::exception& error) {
            Log::Warning("Failed to read key {0} from PlayerPrefs: {1}", key, error.what());
            // A read that fails halfway may leave some entries behind. This key then adds nothing,
            // and the remaining keys are still read.
            list->clear();
        }
    }
    bool hasChanged = Remember(kept);
    // A missing key gives -1, which can't exceed a progress of 0 or more.
    if (int32_t progress = Preferences::GetInt(ProgressKey, -1); progress > data.OnBoardingProgress) {
        data.OnBoardingProgress = progress;
        hasChanged = true;
    }
    if (!data.OnBoardingUpgrade && Preferences::GetInt(UpgradeKey) == 1)
        data.OnBoardingUpgrade = hasChanged = true;
    if (hasChanged) SetDirty();
}

}  // namespace keepfront
