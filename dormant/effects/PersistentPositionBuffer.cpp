/*
 * Keeps a ring of followed objects and copies their positions into one vector property of an
 * effect at each late update. Initialize must come first, as it ties the ring to that property and
 * gives it its full length. The Properties are not owned and must outlive their use here.
 */
#include "dormant/effects/PersistentPositionBuffer.h"

#include "engine/core/Time.h"

namespace keepfront {

COMPONENT(PersistentPositionBuffer)

void PersistentPositionBuffer::Initialize(PropertyId newId, Properties& newEffect) {
    id = newId;
    effect = &newEffect;
    elements = {};
    next = 0;
    effect->SetVectors(newId, std::vector<Vector4>(Capacity));
}

size_t PersistentPositionBuffer::InsertElement(SceneObject& target, float lifetime) {
    // After index 63 comes 0 again.
    size_t index = std::exchange(next, (next + 1) % Capacity);
    elements[index] = {&target, lifetime};
    return index;
}

void PersistentPositionBuffer::RemoveElement(size_t index) {
    if (index < Capacity) elements[index] = {};
}

size_t PersistentPositionBuffer::ActiveElementCount() const {
    return std::ranges::count_if(elements, [](const Element& one) { return one.left > 0; });
}

// Who is gone counts as in the middle of the world until his time is over.
void PersistentPositionBuffer::OnLateUpdate() {
    if (!effect || ActiveElementCount() == 0) return;
    std::vector<Vector4> places = effect->GetVectors(*id);
    for (size_t i = 0; i < Capacity; i++) {
        Element& one = elements[i];
        if (one.left <= 0) continue;
        places[i] = Vector4(one.target ? one.target->transform.Position() : Vector3(0), 0);
        // Time is taken off after the place is written, so even a lifetime shorter than a frame is
        // written once. With 0.05 seconds left and frames of 0.03, it is written twice.
        one.left -= Time::Delta();
        if (one.left <= 0) one = {};
    }
    effect->SetVectors(*id, places);
}

}  // namespace keepfront
