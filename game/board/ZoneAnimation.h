#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

namespace keepfront {

// Lets a placed zone rise out of the fog.
class ZoneAnimation : public Component {
public:
    Ref<SceneObject> zoneTransform;  // what rises
    std::string zoneClickSound = "UI_ZoneClickSound";
    FIELDS(zoneTransform, zoneClickSound)

    Event<> OnReveal;

    void RevealZone();
};

}  // namespace keepfront
