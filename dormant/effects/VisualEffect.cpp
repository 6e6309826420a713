/*
 * Turns event data into attributes for whoever draws the effect. Plain values are copied over,
 * while a followed object goes into a position buffer, and the listener gets only its index there.
 * Buffers are made on first use, one for each property, and write their positions into this
 * effect's properties.
 */
#include "dormant/effects/VisualEffect.h"

#include "presentation/effects/VisualEffectPool.h"

namespace keepfront {

COMPONENT(VisualEffect)

PersistentPositionBuffer& VisualEffect::BufferOf(PropertyId id) {
    Ref<PersistentPositionBuffer>& buffer = buffers[id.number];
    if (!buffer) {
        buffer = SceneObject::Create(id.Name(), &GetTransform())->Add<PersistentPositionBuffer>();
        // This must come before the first InsertElement, because Initialize empties the list.
        buffer->Initialize(id, properties);
    }
    return *buffer;
}

void VisualEffect::SendEvent(const VisualEffectEventData& event) {
    if (!VisualEffectPool::IsVFXEnabled()) return;
    Properties attributes;
    if (event.spawnCount > 0) attributes.SetFloat("spawnCount", static_cast<float>(event.spawnCount));
    for (const VisualEffectEventAttributeData& one : event.attributes) {
        const auto* followed = std::get_if<Ref<SceneObject>>(&one.value);
        if (!followed) {
            ShaderProperty::Set(attributes, one.id, one.value);
        } else if (*followed && one.indexId) {
            // The index is known only after the insertion, so the event goes out after this loop.
            size_t index = BufferOf(one.id).InsertElement(**followed, event.duration);
            attributes.SetInt(*one.indexId, static_cast<int32_t>(index));
        }
    }
    OnEvent(event.eventName, attributes);
}

void VisualEffect::Kill() { Start(KillForAMoment()); }

Routine VisualEffect::KillForAMoment() {
    properties.SetFloat("Kill", 1);
    // The 1 has to last for a while: set back at once, it would be gone before anyone reading the
    // properties could see it.
    co_await Seconds(0.1f);
    properties.SetFloat("Kill", 0);
}

}  // namespace keepfront
