#pragma once

#include "engine/scene/Template.h"

namespace keepfront {

// Throws particles where its object is. They outlive it: all bursts of a kind share one particle system.
class ParticleBurst final : public Component {
public:
    Ref<Template> particles;  // the system
    int32_t count = 6;
    FIELDS(particles, count)

    void Play();
    ACTIONS(Play)
};

}  // namespace keepfront
