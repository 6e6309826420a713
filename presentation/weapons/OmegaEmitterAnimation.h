#pragma once

#include "engine/render/Drawable.h"
#include "engine/scene/Template.h"
#include "game/entities/weapons/StraightLineWeapon.h"

namespace keepfront {

// The ray of a weapon that burns along the road: from its glass to a spot that wanders from the first tile of
// its line to the last.
class OmegaEmitterAnimation final : public Drawable {
public:
    Ref<StraightLineWeapon> weapon;
    Ref<Material> material;
    Ref<Template> visualEffectEvent;  // what flies up where it burns
    Color color{1, 0.7f, 0.3f, 6};    // the last value is how strongly it shines
    float width = 0.11f;              // tiles
    FIELDS(weapon, material, visualEffectEvent, color, width)

    void AddTo(DrawList& list) const override;

protected:
    void OnWake() override;
    void OnUpdate() override;

private:
    Vector3 start{0}, end{0};
    double startTime = -1e9;  // by the wave's clock
    float duration = 0;       // seconds
    float untilNextSpark = 0;

    void StartFiring();
    float Part() const;  // of the way; above 1 it is over
    Vector3 Spot() const { return glm::mix(start, end, Part()); }
};

}  // namespace keepfront
