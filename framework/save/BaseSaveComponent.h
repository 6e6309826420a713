#pragma once

#include "engine/core/Json.h"
#include "framework/save/BaseSaveData.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace keepfront {

// One saved area of the game, with a file of its own. Whoever changes its data calls SetDirty; the save
// system does the rest.
class BaseSaveComponent {
public:
    virtual ~BaseSaveComponent() = default;

    virtual std::string SaveFileName() const = 0;
    virtual uint32_t TargetVersion() const = 0;

    // Whether what the preferences keep as a backup is merged in whenever data was loaded or made.
    virtual bool ReadPrefsAutomaticly() const { return true; }

    // Null without data.
    virtual JsonDocument ObjectToJSON() = 0;
    // Takes the document's data when it is newer than the component's own, or when it must. Fresh data takes
    // the place of none. Answers whether there was data before it came to that. With a list, values that
    // can't be read go there and keep their defaults; without, the first one is raised.
    virtual bool LoadFromJSON(std::string_view json, bool forceAccept,
                              std::vector<std::string>* mistakes = nullptr) = 0;
    virtual void CreateNewSaveObject() = 0;
    virtual void Clear() = 0;
    // Marks the data as of now.
    virtual void UpdateSaveData() = 0;
    // Keeps a backup of what must outlive a lost file among the preferences. The game says when.
    virtual void SaveToStoredPreferences() {}

    bool IsDirty() const { return isDirty; }
    virtual void SetDirty();
    void RequestSave();

protected:
    // Called once, with the version of the file and the one that is wanted.
    virtual void Upgrade([[maybe_unused]] uint32_t savedVersion, [[maybe_unused]] uint32_t currentVersion) {}
    virtual void ReconcileWithStoredPreferences() {}

    static bool HoldsDocument(std::string_view json);
    static DateTime CurrentTime();
    void Settle(BaseSaveData& loaded);

private:
    friend class SaveSystem;
    friend class SaveServer;
    bool isDirty = false;         // changed since it was last written
    bool isBackendDirty = false;  // changed since it was last sent to the server
    bool hasSoundFile = false;    // its main copy is known to be whole
};

}  // namespace keepfront
