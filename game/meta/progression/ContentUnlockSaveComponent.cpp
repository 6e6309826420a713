/*
 * Records opened contents under their class name and id together, so equal ids of different
 * classes don't clash. Questions are answered from this record alone, without asking the
 * conditions.
 */
#include "game/meta/progression/ContentUnlockSaveComponent.h"

#include "engine/core/TypeName.h"

namespace keepfront {

// Points into the list, so the result holds only until the next entry is added.
const ContentUnlockStatus* ContentUnlockSaveComponent::Find(const std::string& type, const std::string& id) {
    for (const ContentUnlockStatus& one : SaveData().ContentUnlockedStatusList) {
        if (one.type == type && one.ID == id) return &one;
    }
    return nullptr;
}

void ContentUnlockSaveComponent::UnlockContent(ContentUnlock& content) {
    const std::string type = content.ContentTypeName();
    // A repeated unlock adds no second entry, but still becomes the last one.
    if (!Find(type, content.UniqueContentId()))
        SaveData().ContentUnlockedStatusList.push_back({type, content.UniqueContentId(), true});
    LastUnlockedContent = &content;
    SetDirty();
}

bool ContentUnlockSaveComponent::IsContentUnlocked(const IUnlockableContent& content) {
    const auto* status = Find(TypeName(typeid(content)), content.UniqueId());
    return status && status->isUnlocked;
}

bool ContentUnlockSaveComponent::IsContentUnlocked(const ContentUnlock& content) {
    const auto* status = Find(content.ContentTypeName(), content.UniqueContentId());
    return status && status->isUnlocked;
}

}  // namespace keepfront
