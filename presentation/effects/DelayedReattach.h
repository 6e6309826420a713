#pragma once

#include "engine/scene/SceneObject.h"

namespace keepfront {

// Particles that end after a while: then they are stopped and go to another parent, or away with their
// object.
class DelayedReattach final : public Component {
public:
    Ref<SceneObject> parent;
    float delay = 4;  // seconds of game time
    bool destroy = false;
    FIELDS(parent, delay, destroy)

protected:
    void OnStart() override;
};

}  // namespace keepfront
