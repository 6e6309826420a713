/*
 * Finds a slot's object by its id; the first match counts, and empty references are passed over.
 */
#include "dormant/effects/SlotCollection.h"

namespace keepfront {

COMPONENT(Slot)
COMPONENT(SlotCollection)

SceneObject* SlotCollection::operator[](std::string_view id) const {
    for (const Ref<Slot>& slot : slots) {
        if (slot && slot->id == id) return &slot->GetObject();
    }
    return nullptr;
}

}  // namespace keepfront
