/*
 * Keeps the device configuration of the process and picks the settings for a device from it.
 * Whoever asks goes through LoadedConfig, which reads the file first if nobody has done so. A
 * device is matched to a segment definition, whose name then leads to the settings; the defaults
 * stand in when either step finds nothing.
 */
#include "device/segments/SettingsProvider.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"

namespace keepfront {

struct DeviceContent {
    SegmentedSettingsConfig settings;
    RankToGPUData graphicsChips;
    FIELDS(settings, graphicsChips)
};
// Empty until Initialize has run; that is how LoadedConfig knows whether to read the file.
static ProcessState<std::optional<DeviceContent>> loaded;

static std::string Tagged(const std::string& message) {
    return "<color=#0099ff>[SettingsProvider] - " + message + "</color>";
}
void SettingsProvider::Log(const std::string& message) { keepfront::Log::Info("{}", Tagged(message)); }

void SettingsProvider::Initialize() {
    if (*loaded) {
        keepfront::Log::Warning("{}", Tagged("SettingsProvider was already initialized. This could result in "
                                             "unexpected behaviour!"));
    }
    // Comes before the reading, so that a failed read still counts as initialized and is not tried
    // again at each access. It also destroys the content from before, and with it whatever
    // references to it were handed out.
    loaded->emplace();
    try {
        ReadText(ReadContent(CONFIG_PATH), **loaded, CONFIG_PATH);
    } catch (const std::exception& error) {
        keepfront::Log::Error("{}: {}", CONFIG_PATH, error.what());
    }
}

SegmentedSettingsConfig& SettingsProvider::LoadedConfig() {
    if (!*loaded) {
        keepfront::Log::Warning("{}", Tagged("SettingsProvider is being lazily initialized. Explicitly call "
                                             "SettingsProvider.Initialize to control when initialization "
                                             "happens."));
        Initialize();
    }
    return (*loaded)->settings;
}

void SettingsProvider::ApplySettings(const std::string& jsonString) {
    Log("Overriding local Settings configurations with provided JSON");
    // Reads into the settings only; the ranks of graphics chips stay as the file gave them.
    ReadText(jsonString, LoadedConfig());
}

const SegmentSettings& SettingsProvider::GetDeviceSpecificSettings(const DeviceProfile& device) {
    SegmentedSettingsConfig& config = LoadedConfig();
    keepfront::Log::Info("GRAPHICS : {}", device.GraphicsDeviceName);
    keepfront::Log::Info("MEMORY : {}", device.Memory);
    Log("Device OS Version: " + device.OperatingSystem);
    Log("Device GPU: " + device.GraphicsDeviceName);
    Log(fmt::format("Device memory Size: {}", device.Memory));
    // The order of the definitions decides when several fit. LoadedConfig must have run before
    // this, since the lambda reads the chips straight from the loaded content.
    auto segment = std::ranges::find_if(config.segmentDefinitions, [&](const SegmentDefinition& one) {
        return device.IsInSegment(one, (*loaded)->graphicsChips);
    });
    if (segment == config.segmentDefinitions.end()) {
        Log("Current device could not be placed in segment");
        // Written into the shared defaults, so GetDefaultSettings shows this value too from now
        // on.
        config.defaultSettings.intProperties["Quality"] = 4;
        return config.defaultSettings;
    }
    Log("Current device has been placed in segment: " + segment->name);
    auto settings = std::ranges::find(config.segmentSettings, segment->name, &SegmentSettings::segmentName);
    if (settings != config.segmentSettings.end()) return *settings;
    keepfront::Log::Error("{}", Tagged("Could not find settings for segment with name '" + segment->name +
                                       "', falling back on the default settings."));
    return config.defaultSettings;
}

}  // namespace keepfront
