#pragma once

#include "engine/render/Drawable.h"
#include "engine/scene/Template.h"
#include "game/entities/Weapon.h"

namespace keepfront {

// Lightning that stands between a weapon and its target for as long as it fires. It swells with every shot at
// the same one.
class ElectricChargeVisualEffect final : public Drawable {
public:
    Ref<Weapon> weapon;
    Ref<Material> material;
    Ref<Template> collisionSpark;                 // what flies off the target
    Color color{0.35f, 0.85f, 1, 5};              // the last value is how strongly it shines
    int32_t positions = 10;                       // of its corners, both ends included
    float maxPathHeight = 0.14f, width = 0.045f;  // tiles
    FIELDS(weapon, material, collisionSpark, color, positions, maxPathHeight, width)

    void AddTo(DrawList& list) const override;

protected:
    void OnWake() override;
    void OnUpdate() override;

private:
    Ref<CharacterEntity> targetEntity;  // none while it doesn't fire
    int32_t intensity = 1;
    float untilNextSpark = 0;

    void Fire(const BulletEntity& bullet);
    Vector3 Destination() const;
};

}  // namespace keepfront
