/*
 * Fetches the registry asset and searches it for one item by its id, the first match winning.
 */
#include "framework/data/ManagedDataHandler.h"

namespace keepfront {

ManagedDataResources* ManagedDataHandler::DataResources() {
    auto* resources = Assets::Load<ManagedDataResources>(RegistryPath);
    if (resources) resources->Cleanup();
    return resources;
}

ManagedSubData* ManagedDataHandler::GetSubDataFromUniqueID(std::string_view id) {
    ManagedDataResources* resources = DataResources();
    if (!resources) return nullptr;
    // Needs no null check, since DataResources has just dropped the empty entries.
    for (ManagedSubData* item : resources->subDataObjects) {
        if (item->uniqueID == id) return item;
    }
    return nullptr;
}

}  // namespace keepfront
