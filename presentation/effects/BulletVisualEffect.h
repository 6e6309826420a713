#pragma once

#include "engine/scene/Template.h"

namespace keepfront {

class BulletEntity;

// On a bullet: what flashes at the barrel when it leaves, and what bursts where it arrives.
class BulletVisualEffect final : public Component {
public:
    Ref<Template> visualEffectEvent, hitVisualEffectEvent;  // each may be missing
    float size = 1, hitSize = 1;
    bool atTarget = false;      // reaches as far, as fire does, instead of staying at the barrel
    bool asWideAsArea = false;  // the burst: `hitSize` times as wide as the damage reaches
    FIELDS(visualEffectEvent, hitVisualEffectEvent, size, hitSize, atTarget, asWideAsArea)

    void Play();
    void Hit();
    ACTIONS(Play, Hit)
};

}  // namespace keepfront
