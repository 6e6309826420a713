#pragma once

// The game opens nothing here, so this save stays empty. Its unlocks stand in game/meta/unlockables.

#include "framework/save/SaveComponentTemplate.h"
#include "game/meta/progression/ContentUnlock.h"

namespace keepfront {

struct ContentUnlockStatus {
    std::string type, ID;  // the content's class, and its id
    bool isUnlocked = false;
    FIELDS(type, ID, isUnlocked)
};

struct ContentUnlockSaveData : BaseSaveData {
    std::vector<ContentUnlockStatus> ContentUnlockedStatusList;
    FIELDS_OF(BaseSaveData, ContentUnlockedStatusList)
};

// What was opened once stays open.
class ContentUnlockSaveComponent : public SaveComponentTemplate<ContentUnlockSaveData> {
public:
    std::string SaveFileName() const override { return "ContentUnlockV2.gd"; }
    uint32_t TargetVersion() const override { return 1; }

    void UnlockContent(ContentUnlock& content);
    bool IsContentUnlocked(const IUnlockableContent& content);
    bool IsContentUnlocked(const ContentUnlock& content);

    Ref<ContentUnlock> LastUnlockedContent;  // since the program was started

private:
    const ContentUnlockStatus* Find(const std::string& type, const std::string& id);
};

}  // namespace keepfront
