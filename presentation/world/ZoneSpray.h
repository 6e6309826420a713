#pragma once

#include "engine/scene/Template.h"
#include "game/board/ZoneAnimation.h"

namespace keepfront {

// The fog splashes along the sides of a zone that rises out of it.
class ZoneSpray : public Component {
public:
    Ref<ZoneAnimation> zoneAnimation;
    Ref<Template> effect;
    FIELDS(zoneAnimation, effect)

protected:
    void OnWake() override;
};

}  // namespace keepfront
