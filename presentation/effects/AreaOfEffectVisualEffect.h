#pragma once

#include "engine/scene/Template.h"

namespace keepfront {

// On an area of effect: what bursts where it does its damage, and as wide.
class AreaOfEffectVisualEffect final : public Component {
public:
    Ref<Template> damageVisualEffectEvent;
    FIELDS(damageVisualEffectEvent)

    void OnSpawn();
    ACTIONS(OnSpawn)
};

}  // namespace keepfront
