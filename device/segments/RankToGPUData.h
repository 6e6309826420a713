/*
 * Turns the name that a graphics chip reports into a GPURank. GetGPURankForGPU goes through the
 * chip lists of the platform in their order, then through the default ranks, and ends at Medium,
 * so there is an answer even when nothing was loaded.
 */
#pragma once

#include "device/segments/SegmentedSettingsConfig.h"

namespace keepfront {

// Graphics chips of one rank: their names, or parts of their names.
struct RankToGPUListKeyValuePair {
    GPURank rank = GPURank::Low;
    std::vector<std::string> supportedGPUList;
    FIELDS(rank, supportedGPUList)

    bool IsGraphicsDeviceNameInRank(const std::string& graphicsDeviceName) const {
        // A part of the name is enough, and case counts: "G7" also finds "G72". A list with so
        // short a part therefore belongs behind those with longer ones. An empty list matches
        // nothing.
        return std::ranges::any_of(supportedGPUList, [&](const std::string& known) {
            return graphicsDeviceName.find(known) != std::string::npos;
        });
    }
};

// How strong a graphics chip is. The first list that knows it counts.
struct RankToGPUData {
    struct DeviceGPURankDefition {
        RuntimePlatform platform = RuntimePlatform::Android;
        RankToGPUListKeyValuePair rankToGPUListKeyValuePair;
        FIELDS(platform, rankToGPUListKeyValuePair)
    };
    struct DefaultRankPerPlatform {
        RuntimePlatform platform = RuntimePlatform::Android;
        GPURank gpuRank = GPURank::Medium;
        FIELDS(platform, gpuRank)
    };
    std::vector<DeviceGPURankDefition> deviceGPURankDefinition;
    std::vector<DefaultRankPerPlatform> defaultRankPerPlatforms;
    FIELDS(deviceGPURankDefinition, defaultRankPerPlatforms)

    GPURank GetGPURankForGPU(RuntimePlatform platform, const std::string& graphicsDeviceName) const {
        for (const DeviceGPURankDefition& one : deviceGPURankDefinition) {
            const RankToGPUListKeyValuePair& list = one.rankToGPUListKeyValuePair;
            if (one.platform == platform && list.IsGraphicsDeviceNameInRank(graphicsDeviceName))
                return list.rank;
        }
        // Reached when no list of this platform knows the name. Here too the first entry for the
        // platform counts.
        for (const DefaultRankPerPlatform& one : defaultRankPerPlatforms) {
            if (one.platform == platform) return one.gpuRank;
        }
        return GPURank::Medium;
    }
};

}  // namespace keepfront
