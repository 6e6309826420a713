/*
 * Builds the data of an event from those who take part in it. Each one present adds a position, a
 * rotation and directions under names such as "OriginPosition"; who is to be followed adds an
 * object attribute as well, which VisualEffect later swaps for an index.
 */
#include "dormant/effects/VisualEffectEvent.h"

namespace keepfront {

// Compares objects, not names. When origin and owner are the same object and both are to be
// followed, only "OriginPositionBuffer" is added, because the origin comes first.
void VisualEffectEventData::SetPersistentAttribute(PropertyId id, PropertyId indexId, SceneObject& followed) {
    bool isKnown = std::ranges::any_of(attributes, [&](const VisualEffectEventAttributeData& one) {
        const auto* object = std::get_if<Ref<SceneObject>>(&one.value);
        return object && object->Get() == &followed;
    });
    if (!isKnown) attributes.push_back({id, Ref<SceneObject>(&followed), indexId});
}

// The place and the directions of somebody, under names that begin with his part in the event.
static void Add(VisualEffectEventData& data, const std::string& part, SceneObject* object, bool isFollowed) {
    // A missing destination or owner leaves out all attributes of that part.
    if (!object) return;
    const Transform& place = object->transform;
    data.SetAttribute(part + "Position", place.Position());
    // glm gives the angles in radians, so a quarter turn of about 1.571 becomes 90.
    data.SetAttribute(part + "Rotation", glm::eulerAngles(place.Rotation()) * RadiansToDegrees);
    data.SetAttribute(part + "Forward", place.Forward());
    data.SetAttribute(part + "Right", place.Right());
    data.SetAttribute(part + "Up", place.Up());
    if (isFollowed)
        data.SetPersistentAttribute(part + "PositionBuffer", part + "PositionBufferIndex", *object);
}

VisualEffectEventData VisualEffectEvent::CreateVisualEffectEventData(SceneObject& origin,
                                                                     SceneObject* destination,
                                                                     const Vector3& randomDestinationOffset,
                                                                     SceneObject* owner, float speed) const {
    // Starts with the name and the count alone, so the duration stays at its default of 5 seconds
    // unless the caller changes it afterwards.
    VisualEffectEventData data = CreateVisualEffectEventData();
    Add(data, "Origin", &origin, requirePersistentOrigin);
    Add(data, "Destination", destination, requirePersistentDestination);
    data.SetAttribute("RandomDestinationOffset", randomDestinationOffset);
    data.SetAttribute("Speed", speed);
    Add(data, "Owner", owner, requirePersistentOwner);
    return data;
}

}  // namespace keepfront
