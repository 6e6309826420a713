/*
 * Holds the device's values and offers the tests that match them against a segment definition.
 */
#pragma once

#include "device/segments/RankToGPUData.h"

namespace keepfront {

// What segments ask of a device.
class DeviceProfile {
public:
    // These four are read from Device when a profile is constructed; being public, they can be
    // replaced before a test.
    std::string OperatingSystem = Device::OperatingSystem();
    std::string GraphicsDeviceName = Device::GraphicsDevice();
    int32_t Memory = Device::Memory();  // in MB
    RuntimePlatform Platform = Device::Platform();

    bool IsInSegment(const SegmentDefinition& definition, const RankToGPUData& ranks) const;
    bool IsDeviceAtOrBelowOSVersion(const SegmentDefinition& definition) const;
    bool IsDeviceWithinMemoryRange(uint32_t minMemory, uint32_t maxMemory) const;
    bool DeviceMeetsGPURequirements(GPURank gpuRank, const RankToGPUData& ranks) const;
};

}  // namespace keepfront
