/*
 * Looks up a segment's values by name through one shared template, so that all five kinds treat a
 * missing name alike: an error in the log and an empty value, but no exception.
 */
#include "device/segments/SegmentedSettingsConfig.h"

#include "engine/core/Log.h"

namespace keepfront {

// The last argument is only the wording for the log. What comes back is the empty value of T, so
// each caller has to pass words that agree with it.
template <class T>
static T Find(const SerializableDictionary<std::string, T>& properties, const std::string& id,
              const char* nothing) {
    if (const T* found = properties.Find(id)) return *found;
    Log::Error("[SegmentSettings] - Failed to find property with ID: {}, returning {}", id, nothing);
    return {};
}

bool SegmentSettings::GetBoolProperty(const std::string& propertyID) const {
    return Find(boolProperties, propertyID, "false");
}
int32_t SegmentSettings::GetIntProperty(const std::string& propertyID) const {
    return Find(intProperties, propertyID, "0");
}
float SegmentSettings::GetFloatProperty(const std::string& propertyID) const {
    return Find(floatProperties, propertyID, "0.0f");
}
std::string SegmentSettings::GetStringProperty(const std::string& propertyID) const {
    return Find(stringProperties, propertyID, "empty string");
}
Template* SegmentSettings::GetObjectReferenceProperty(const std::string& propertyID) const {
    return Find(objectReferenceProperties, propertyID, "null");
}

}  // namespace keepfront
