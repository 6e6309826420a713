#pragma once

#include "engine/render/ParticleSystem.h"

namespace keepfront {

// Lets a placed zone rise out of the fog.
class ZoneAnimation : public Component {
public:
    Ref<SceneObject> zoneTransform;             // what rises
    std::vector<Ref<ParticleSystem>> visualPS;  // the spray along its sides
    FIELDS(zoneTransform, visualPS)

    void RevealZone();
};

}  // namespace keepfront
