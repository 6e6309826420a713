/*
 * Tests a device against a segment in order: platform, OS version, memory, graphics chip. The
 * first failed test is logged with its reason and ends the search, so later ones aren't reported.
 * Only phones go beyond the platform test, and on iPhone memory alone is left to decide.
 */
#include "device/segments/DeviceProfile.h"

#include "device/segments/DeviceVersions.h"
#include "device/segments/SettingsProvider.h"

namespace keepfront {

template <class E>
static std::string NameOrNumber(E value) {
    std::string_view name = NameOf(value);
    // A value without a name in the enum is shown as its number, so the log never has a gap there.
    return name.empty() ? std::to_string(static_cast<int32_t>(value)) : std::string(name);
}

bool DeviceProfile::IsInSegment(const SegmentDefinition& definition, const RankToGPUData& ranks) const {
    // The reason continues "because it does not", so it has to begin with a verb such as "meet" or
    // "use".
    auto refuse = [&](const std::string& because) {
        SettingsProvider::Log(
            fmt::format("Device is not in Segment {} because it does not {}", definition.name, because));
        return false;
    };
    if (definition.runtimePlatform != Platform) {
        return refuse(
            fmt::format("meet the platform requirement. Device Platform : {}, definition Platform : {}",
                        NameOf(Platform), NameOf(definition.runtimePlatform)));
    }
    bool isPhone = Platform == RuntimePlatform::IPhonePlayer || Platform == RuntimePlatform::Android;
    if (!isPhone) return true;
    if (Platform == RuntimePlatform::Android && !IsDeviceAtOrBelowOSVersion(definition)) {
        return refuse(fmt::format("meet the OS requirement. Android: {}, iOS: {}",
                                  NameOrNumber(definition.maxAndroidVersion),
                                  NameOrNumber(definition.maxIOSVersion)));
    }
    if (!IsDeviceWithinMemoryRange(definition.minMemory, definition.maxMemory)) {
        return refuse(fmt::format("meet the memory requirement. Between {}mb and {}mb", definition.minMemory,
                                  definition.maxMemory));
    }
    if (Platform == RuntimePlatform::IPhonePlayer || DeviceMeetsGPURequirements(definition.gpuRank, ranks))
        return true;
    return refuse("use one of the following GPUs: " + GPUVersionUtils::AllNames());
}

bool DeviceProfile::IsDeviceAtOrBelowOSVersion(const SegmentDefinition& definition) const {
    switch (Platform) {
        case RuntimePlatform::Android:
            // A maximum of Unknown refuses every device instead of meaning "no limit". The maximum
            // itself still belongs to the segment.
            return definition.maxAndroidVersion != AndroidAPIVersion::Unknown &&
                   OSVersionUtils::GetAndroidOSVersion(OperatingSystem) <= definition.maxAndroidVersion;
        case RuntimePlatform::IPhonePlayer:
            return definition.maxIOSVersion != iOSVersion::Unknown &&
                   OSVersionUtils::GetiOSVersion(OperatingSystem) <= definition.maxIOSVersion;
        default:
            return false;
    }
}

bool DeviceProfile::IsDeviceWithinMemoryRange(uint32_t minMemory, uint32_t maxMemory) const {
    // Both bounds are inclusive. The 64 bits keep signed and unsigned apart: compared as uint32_t,
    // a Memory of -1 would turn into 4294967295 and pass a minimum.
    return int64_t{minMemory} <= Memory && Memory <= int64_t{maxMemory};
}

bool DeviceProfile::DeviceMeetsGPURequirements(GPURank gpuRank, const RankToGPUData& ranks) const {
    // The rank must be equal, not at least as high, so a device of a better rank falls outside
    // this segment too.
    return ranks.GetGPURankForGPU(Platform, GraphicsDeviceName) == gpuRank;
}

}  // namespace keepfront
