#pragma once

#include "engine/scene/SceneObject.h"

namespace keepfront {

// A place on a model where effects begin or end, by its name.
class Slot final : public Component {
public:
    std::string id;
    FIELDS(id)
};

// All such places of a model.
class SlotCollection final : public Component {
public:
    std::vector<Ref<Slot>> slots;
    FIELDS(slots)

    void UpdateCollection(std::vector<Ref<Slot>> value) { slots = std::move(value); }
    SceneObject* operator[](std::string_view id) const;  // nothing when it has none of that name
};

}  // namespace keepfront
