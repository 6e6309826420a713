#pragma once

#include "framework/data/ManagedDataResources.h"

#include <string_view>

namespace keepfront {

// The way to the registry of what designers write.
class ManagedDataHandler {
public:
    static constexpr const char* RegistryPath = "ManagedData/ManagedResources";

    // Nothing when the game has no registry.
    static ManagedDataResources* DataResources();

    static ManagedSubData* GetSubDataFromUniqueID(std::string_view id);
};

}  // namespace keepfront
