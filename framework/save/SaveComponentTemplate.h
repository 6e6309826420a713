#pragma once

#include "framework/save/BaseSaveComponent.h"
#include "framework/util/FileUtils.h"

#include <optional>
#include <type_traits>

namespace keepfront {

// A save component around one data object, a T:
//
//     struct LogbookData : BaseSaveData {
//         int32_t miles = 0;
//         FIELDS_OF(BaseSaveData, miles)
//     };
//     class LogbookSaveComponent : public SaveComponentTemplate<LogbookData> {
//         std::string SaveFileName() const override { return "Logbook.gd"; }
//         uint32_t TargetVersion() const override { return 1; }
//     };
template <class T>
class SaveComponentTemplate : public BaseSaveComponent {
    static_assert(std::is_base_of_v<BaseSaveData, T>);

public:
    // Stays at its place when it is loaded anew.
    T& SaveData() { return saveData; }

    // The file will hold the data as it is when it is written.
    void SetDirty() override {
        kept.reset();
        BaseSaveComponent::SetDirty();
    }

    // The file will hold the data as it is now, however long it waits and whatever changes until then.
    void SetDirtyAsItIs() {
        SetDirty();
        kept = saveData;
    }

    JsonDocument ObjectToJSON() override {
        JsonDocument document;
        if (hasData) Write(kept ? *kept : saveData, *document);
        return document;
    }

    bool LoadFromJSON(std::string_view json, bool forceAccept, std::vector<std::string>* mistakes) override {
        if (HoldsDocument(json)) {
            T loaded = FileUtils::LoadFromJSON<T>(json, mistakes);
            if (!hasData || forceAccept || loaded.LastUpdated > saveData.LastUpdated) {
                Replace(std::move(loaded));
                Settle(saveData);
            }
        }
        if (!hasData) {
            CreateNewSaveObject();
            return false;
        }
        if (ReadPrefsAutomaticly()) ReconcileWithStoredPreferences();
        return true;
    }

    void CreateNewSaveObject() override {
        Replace(T());
        saveData.Version = TargetVersion();
        if (ReadPrefsAutomaticly()) ReconcileWithStoredPreferences();
    }

    void Clear() override {
        Replace(T());
        hasData = false;
    }

    void UpdateSaveData() override {
        saveData.LastUpdated = CurrentTime();
        if (kept) kept->LastUpdated = saveData.LastUpdated;
    }

private:
    T saveData;
    std::optional<T> kept;
    bool hasData = false;

    void Replace(T data) {
        saveData = std::move(data);
        kept.reset();
        hasData = true;
    }
};

}  // namespace keepfront
