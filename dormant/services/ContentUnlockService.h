#pragma once

#include "dormant/localization/ContextTriggersLocalizationData.h"
#include "dormant/localization/LocalizedText.h"
#include "engine/core/Ordered.h"
#include "game/meta/progression/ContentUnlockSaveComponent.h"

namespace keepfront {

// Opens contents of any class as their conditions are met, or by name. Each is announced once.
class ContentUnlockService : public IService {
public:
    using Contents = std::vector<ContentUnlock*>;

    // Takes a registry of contents and the texts of conditions.
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override;

    bool IsContentUnlocked(const IUnlockableContent& content) const;
    void UnlockContentWithId(const std::string& id);
    void UnlockAllContentOfType(std::type_index type);

    std::vector<std::type_index> GetAllContentTypes() const;
    Contents GetAllContentUnlockForContextTriggerAndValues(std::type_index condition,
                                                           const std::vector<int32_t>& values) const;
    // Those that were opened while the service began.
    const Contents& ContentUnlocksOnInitialize() const { return contentUnlocksOnInitialize; }

    static int32_t GetUniqueConditionValue(const IUnlockableContent& content);  // -1: it has none
    std::string GetContentText(const IUnlockableContent& content, int32_t targetId) const;
    // The same, on a text that follows the language.
    void SetContentText(LocalizedText& localizedText, const IUnlockableContent& content,
                        int32_t targetId) const;

private:
    std::shared_ptr<IUnlockableContentRegistry> unlockableContentRegistry;  // outlives those who watch it
    OrderedMap<std::type_index, std::vector<std::unique_ptr<ContentUnlock>>> unlockableContentByType;
    std::shared_ptr<ContextTriggersLocalizationData> localizationData;
    ContentUnlockSaveComponent* saveComponent = nullptr;
    Contents contentUnlocksOnInitialize;
    bool initialized = false;

    void CreateContentUnlocks();
    void OnContentUnlocked(ContentUnlock& content);
};

}  // namespace keepfront
