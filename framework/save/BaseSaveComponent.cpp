/*
 * Carries what save components need whatever their data: marks for changes, a test for empty
 * documents and the version step after loading.
 */
#include "framework/save/BaseSaveComponent.h"

#include "framework/save/SaveSystem.h"
#include "framework/time/TimeManager.h"

namespace keepfront {

void BaseSaveComponent::SetDirty() {
    isDirty = isBackendDirty = true;
    RequestSave();
}

void BaseSaveComponent::RequestSave() { SaveSystem::RequestSave(); }

bool BaseSaveComponent::HoldsDocument(std::string_view json) {
    size_t first = json.find_first_not_of(" \t\r\n");
    if (first == json.npos) return false;
    // Blanks around it don't count, so " null " is no document either.
    return json.substr(first, json.find_last_not_of(" \t\r\n") + 1 - first) != "null";
}

DateTime BaseSaveComponent::CurrentTime() { return TimeManager::CurrentTime(); }

void BaseSaveComponent::Settle(BaseSaveData& loaded) {
    loaded.AfterDecode();
    // One call covers the whole gap: from version 1 to target 3 it is Upgrade(1, 3).
    if (loaded.Version < TargetVersion()) Upgrade(loaded.Version, TargetVersion());
    loaded.Version = TargetVersion();
}

}  // namespace keepfront
