#pragma once

#include "device/segments/DeviceProfile.h"

namespace keepfront {

// Chooses once, at the start, the settings that suit the device: content/devices.json says which devices
// belong together, and what suits them.
class SettingsProvider {
public:
    static constexpr const char* CONFIG_PATH = "devices.json";

    static void Initialize();
    static SegmentedSettingsConfig& LoadedConfig();
    static const SegmentSettings& GetDefaultSettings() { return LoadedConfig().defaultSettings; }
    static void ApplySettings(const std::string& jsonString);  // over those that are loaded
    static const SegmentSettings& GetDeviceSpecificSettings(const DeviceProfile& device = {});

    static void Log(const std::string& message);
};

}  // namespace keepfront
