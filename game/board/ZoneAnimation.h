#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

namespace keepfront {

// Lets a placed zone rise out of the fog.
class ZoneAnimation : public Component {
public:
    Ref<SceneObject> zoneTransform;  // what rises
    FIELDS(zoneTransform)

    Event<> OnReveal;

    void RevealZone();
};

}  // namespace keepfront
