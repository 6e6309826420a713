#pragma once

#include "engine/platform/Device.h"
#include "engine/scene/Template.h"
#include "framework/util/SerializableDictionary.h"

namespace keepfront {

ENUM(GPURank, Low, Medium, High)
// The highest that a segment allows. Later versions have no names, but count on.
ENUM(AndroidAPIVersion, None = -1, Unknown = 0, Android_API21 = 21, Android_API22 = 22, Android_API23 = 23,
     Android_API24 = 24, Android_API25 = 25, Android_API26 = 26, Android_API27 = 27, Android_API28 = 28,
     Android_API29 = 29, Android_API30 = 30, Android_API31 = 31, Any = 9999)
ENUM(iOSVersion, None = -1, Unknown = 0, iOS_7 = 7, iOS_8 = 8, iOS_9 = 9, iOS_10 = 10, iOS_11 = 11,
     iOS_12 = 12, iOS_13 = 13, iOS_14 = 14, iOS_15 = 15, iOS_16 = 16, Any = 9999)

// Which devices belong together.
struct SegmentDefinition {
    std::string name;
    RuntimePlatform runtimePlatform = RuntimePlatform::Android;
    AndroidAPIVersion maxAndroidVersion = AndroidAPIVersion::Any;
    iOSVersion maxIOSVersion = iOSVersion::Any;
    uint32_t minMemory = 0, maxMemory = 0;  // in MB
    GPURank gpuRank = GPURank::Low;         // exactly this one
    FIELDS(name, runtimePlatform, maxAndroidVersion, maxIOSVersion, minMemory, maxMemory, gpuRank)
};

// What suits them: values by name. One that is missing is told, and answered by nothing at all.
class SegmentSettings {
public:
    std::string segmentName;
    SerializableDictionary<std::string, bool> boolProperties;
    SerializableDictionary<std::string, int32_t> intProperties;
    SerializableDictionary<std::string, float> floatProperties;
    SerializableDictionary<std::string, std::string> stringProperties;
    SerializableDictionary<std::string, Ref<Template>> objectReferenceProperties;
    FIELDS(segmentName, boolProperties, intProperties, floatProperties, stringProperties,
           objectReferenceProperties)

    bool GetBoolProperty(const std::string& propertyID) const;
    int32_t GetIntProperty(const std::string& propertyID) const;
    float GetFloatProperty(const std::string& propertyID) const;
    std::string GetStringProperty(const std::string& propertyID) const;
    Template* GetObjectReferenceProperty(const std::string& propertyID) const;
};

// All segments; the first that fits a device is its own.
struct SegmentedSettingsConfig {
    std::vector<SegmentDefinition> segmentDefinitions;
    SegmentSettings defaultSettings;
    std::vector<SegmentSettings> segmentSettings;
    FIELDS(segmentDefinitions, defaultSettings, segmentSettings)
};

}  // namespace keepfront
