#pragma once

#include "dormant/effects/ShaderProperty.h"

#include <optional>

namespace keepfront {

// Something that an effect is told with an event.
struct VisualEffectEventAttributeData {
    PropertyId id;
    ShaderValue value;
    // For an object that the effect follows: the attribute that says in which place of the list `id` it is.
    std::optional<PropertyId> indexId;
};

// What happens, where, and with whom.
struct VisualEffectEventData {
    std::string eventName;
    uint32_t spawnCount = 0;  // 0: as many as the effect wants
    std::vector<VisualEffectEventAttributeData> attributes;
    float duration = 5;  // seconds for which it follows somebody

    void SetAttribute(PropertyId id, ShaderValue value) { attributes.push_back({id, std::move(value), {}}); }
    void SetPersistentAttribute(PropertyId id, PropertyId indexId, SceneObject& followed);  // each one once
    void SetDuration(float seconds) { duration = seconds + 0.1f; }
    void AddRange(const Vector2& weaponRange) { SetAttribute("WeaponRange", weaponRange); }
    void AddAoeSize(float size) { SetAttribute("AoeSize", size); }
};

// An event as designers describe it.
struct VisualEffectEvent {
    std::string eventName;
    uint32_t spawnCount = 0;
    // Whom the effect follows for a while.
    bool requirePersistentOrigin = false, requirePersistentDestination = false,
         requirePersistentOwner = false;
    FIELDS(eventName, spawnCount, requirePersistentOrigin, requirePersistentDestination,
           requirePersistentOwner)

    VisualEffectEventData CreateVisualEffectEventData() const { return {eventName, spawnCount, {}}; }
    VisualEffectEventData CreateVisualEffectEventData(SceneObject& origin, SceneObject* destination,
                                                      const Vector3& randomDestinationOffset,
                                                      SceneObject* owner, float speed) const;
};

}  // namespace keepfront
