/*
 * Wraps each content of the registry in a ContentUnlock, grouped by the content's runtime type,
 * and records in the save component which ones are open. Conditions that are met and direct
 * requests by id or type both end in OnContentUnlocked, which saves, announces and, during
 * start-up, remembers the content. Initialize must therefore fetch the save component before it
 * creates the unlocks, and sets its flag after them.
 */
#include "dormant/services/ContentUnlockService.h"

#include "engine/core/Log.h"
#include "engine/core/TypeName.h"
#include "framework/save/SaveSystem.h"

namespace keepfront {

Routine ContentUnlockService::Initialize(const Dependencies& dependencies) {
    for (const auto& dependency : dependencies) {
        if (auto registry = std::dynamic_pointer_cast<IUnlockableContentRegistry>(dependency))
            unlockableContentRegistry = registry;
        if (auto texts = std::dynamic_pointer_cast<ContextTriggersLocalizationData>(dependency))
            localizationData = texts;
    }
    saveComponent = SaveSystem::GetComponent<ContentUnlockSaveComponent>();
    if (unlockableContentRegistry) CreateContentUnlocks();
    // Set last, so that unlocks reported during creation still land in contentUnlocksOnInitialize.
    initialized = true;
    co_return;
}

// One that fails keeps nobody else closed.
void ContentUnlockService::CreateContentUnlocks() {
    for (const IUnlockableContent* content : unlockableContentRegistry->GetAllIUnlockableContent()) {
        try {
            // The key is the dynamic type of the object, so lookups must use the concrete class
            // and not an interface. Each unlock sits on the heap, which keeps pointers to it valid
            // when the vector grows.
            unlockableContentByType[typeid(*content)].push_back(std::make_unique<ContentUnlock>(
                *content, [this](ContentUnlock& one) { OnContentUnlocked(one); }));
        } catch (const std::exception& error) {
            Log::Error("{}", error.what());
        }
    }
}

void ContentUnlockService::Dispose() {
    saveComponent = nullptr;
    // These pointers are borrowed from the map below, so they go before their owners.
    contentUnlocksOnInitialize.clear();
    unlockableContentByType.clear();
}

void ContentUnlockService::OnContentUnlocked(ContentUnlock& content) {
    // Stops repeats: content that the save already holds open is neither saved nor announced
    // again.
    if (saveComponent->IsContentUnlocked(content)) return;
    // Recorded before the signal, so that a listener who asks back meets the new state.
    saveComponent->UnlockContent(content);
    Signal<ContentUnlockEvent::ContentUnlocked>::Send(&content);
    if (!initialized) contentUnlocksOnInitialize.push_back(&content);
}

bool ContentUnlockService::IsContentUnlocked(const IUnlockableContent& content) const {
    const auto* known = unlockableContentByType.Find(typeid(content));
    if (!known) {
        Log::Error("Could not find unlockableContent for contentUnlockType {} with Id : {}",
                   TypeName(typeid(content)), content.UniqueId());
        // A type that was never registered counts as open, so missing data does not lock the
        // player out.
        return true;
    }
    // Either the save or the live conditions suffice, so content can read as open before it has
    // been recorded.
    return saveComponent->IsContentUnlocked(content) || std::ranges::any_of(*known, [&](auto& one) {
               return one->UniqueContentId() == content.UniqueId() && one->IsContentUnlocked();
           });
}

void ContentUnlockService::UnlockContentWithId(const std::string& id) {
    for (auto& [type, contents] : unlockableContentByType) {
        for (auto& content : contents) {
            // The search goes on after a match, so contents of different types that share an id
            // all open.
            if (content->UniqueContentId() == id) OnContentUnlocked(*content);
        }
    }
}

void ContentUnlockService::UnlockAllContentOfType(std::type_index type) {
    if (auto* contents = unlockableContentByType.Find(type)) {
        for (auto& content : *contents) OnContentUnlocked(*content);
    }
}

std::vector<std::type_index> ContentUnlockService::GetAllContentTypes() const {
    std::vector<std::type_index> types;
    for (auto& [type, contents] : unlockableContentByType) types.push_back(type);
    return types;
}

// The pointers still belong to the service and are valid until Dispose.
ContentUnlockService::Contents ContentUnlockService::GetAllContentUnlockForContextTriggerAndValues(
    std::type_index condition, const std::vector<int32_t>& values) const {
    Contents found;
    for (auto& [type, contents] : unlockableContentByType) {
        for (auto& content : contents) {
            if (content->UnlocksWithContextTriggerAndValues(condition, values))
                found.push_back(content.get());
        }
    }
    return found;
}

int32_t ContentUnlockService::GetUniqueConditionValue(const IUnlockableContent& content) {
    const auto& conditions = content.UnlockConditions();
    // Takes the last value of the first condition: values 3 and 7 give 7. Later conditions are not
    // looked at.
    return conditions.empty() || conditions[0]->Values.empty() ? -1 : conditions[0]->Values.back();
}

std::string ContentUnlockService::GetContentText(const IUnlockableContent& content, int32_t targetId) const {
    if (localizationData)
        return localizationData->GetString(content.UnlockConditions(), content.MultiConditionsOption(),
                                           targetId);
    Log::Warning("No ContentUnlock Localization Interface set, returning null");
    return {};
}

void ContentUnlockService::SetContentText(LocalizedText& localizedText, const IUnlockableContent& content,
                                          int32_t targetId) const {
    // The text is built when the callback runs, not here. It holds the service and the content by
    // reference, so both must outlive its use.
    localizedText.SetProcessTextMethodCallback(
        [this, &content, targetId] { return GetContentText(content, targetId); });
}

}  // namespace keepfront
