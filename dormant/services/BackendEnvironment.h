#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Fields.h"

#include <string>
#include <vector>

namespace keepfront {

// Which of a backend's worlds a build talks to, and where that is kept. No backend reads it yet.
ENUM(BackendEnvironment, Dev, Live, Staging, Test)

struct IBackendPreprocessorInterface {
    virtual ~IBackendPreprocessorInterface() = default;
    virtual BackendEnvironment GetEnvironmentFromPreProcessorDirectives() const = 0;
};

struct BackendEnvironmentSubversion {
    std::string version;
    bool current = false;
    FIELDS(version, current)
};

struct BackendEnvironmentSubversions {
    std::vector<BackendEnvironmentSubversion> subversions;
    FIELDS(subversions)
};

struct BackendCoreConstants {
    static constexpr const char* ENVIRONMENT_SETTINGS_PATH = "backend.json";  // in content/
    static constexpr const char* FAIL_LOGIN_PATH = "Local";
};

}  // namespace keepfront
