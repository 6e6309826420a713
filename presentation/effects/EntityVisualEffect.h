#pragma once

#include "engine/scene/Template.h"

namespace keepfront {

// Something flashes or bursts where its object is.
class EntityVisualEffect final : public Component {
public:
    Ref<Template> visualEffectEvent;
    float size = 1;
    FIELDS(visualEffectEvent, size)

    void Play();
    ACTIONS(Play)
};

}  // namespace keepfront
