/*
 * Lets a registered function build the registry, and can strip the empty entries from its lists.
 */
#include "framework/data/ManagedDataResources.h"

namespace keepfront {

// Initialised as a constant, so a SetMaker call made during static initialisation is not
// overwritten later.
static ManagedDataResources::Maker makeRegistry = nullptr;

bool ManagedDataResources::SetMaker(Maker maker) {
    makeRegistry = maker;
    return true;
}

std::unique_ptr<ManagedDataResources> ManagedDataResources::LoadAsset(const std::string&) {
    return makeRegistry ? makeRegistry() : nullptr;
}

void ManagedDataResources::Cleanup() {
    std::erase_if(dataObjects, [](const auto& root) { return !root; });
    std::erase_if(subDataObjects, [](const auto& item) { return !item; });
}

}  // namespace keepfront
