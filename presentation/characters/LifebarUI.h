#pragma once

#include "engine/render/Drawable.h"
#include "game/entities/units/CharacterEntity.h"

namespace keepfront {

// The health of a character, and its shield, over its head: from the first hit on, until nothing is left.
// What it has lost drains away, on real time. How far is worked out only when it is drawn.
class LifebarUI final : public Drawable {
public:
    Ref<CharacterEntity> characterEntity;
    Ref<Material> material;
    float speed = 2;  // of draining, in whole bars a second
    Vector2 size{0.62f, 0.1f};
    FIELDS(characterEntity, material, speed, size)

    void Initialize(float shield);
    void OnDamage(float ratio);
    void OnShieldDamage(float ratio);
    void Reset();

    // A part of the bar, the health or the shield: what is shown of it now, and what is left.
    struct Ratio {
        float from = 1, target = 1;
        double since = 0;
        float Shown(float speed) const;
        void DrainTo(float ratio, float speed);
    };
    const Ratio& Health() const { return health; }
    const Ratio& Shield() const { return shield; }

    void AddTo(DrawList& list) const override;

protected:
    void OnWake() override;

private:
    Ratio health, shield;
    bool isHit = false;
    Material* look = nullptr;  // its own
};

}  // namespace keepfront
