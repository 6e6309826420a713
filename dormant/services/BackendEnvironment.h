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

    // Preferences of those who build the game, and of the player.
    static constexpr const char* SELECTED_ENVIRONMENT = "Backend.Environment";
    static constexpr const char* USE_CUSTOM_ID = "Backend.UseCustomId";
    static constexpr const char* CUSTOM_ID = "Backend.CustomId";
    static constexpr const char* PLAY_OFFLINE = "Backend.PlayOffline";
    static constexpr const char* PLAYER_ID = "Backend.PlayerId";
    static constexpr const char* TITLE_ID = "Backend.TitleId";
    static constexpr const char* IS_ACCOUNT_LINKED = "Backend.IsAccountLinked";
};

}  // namespace keepfront
