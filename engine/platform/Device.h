#pragma once

#include "engine/core/Enum.h"

#include <string>

namespace keepfront {

ENUM(RuntimePlatform, Linux, IPhonePlayer = 8, Android = 11)

// What the program runs on, in the system's own words.
struct Device {
    static RuntimePlatform Platform() { return RuntimePlatform::Linux; }
    static std::string OperatingSystem();
    static std::string Language();        // its code: "en", "zh_TW"; empty if the system names none
    static std::string Model();           // "PC" where the system doesn't say
    static std::string Brand();           // "unknown" there
    static std::string Name();            // that its owner has given it
    static std::string GraphicsDevice();  // empty where nothing is drawn
    static int32_t Memory();              // in MB
    static int64_t UsedMemory();          // by the program, in bytes
    // Tells one installation from another, and nothing else: drawn by lot when first asked for.
    static std::string UniqueIdentifier();
};

}  // namespace keepfront
