#pragma once

#include "engine/render/Drawable.h"
#include "game/entities/BulletEntity.h"

namespace keepfront {

// On a bullet: lightning, or a ray, from the barrel to its target.
class BulletBolt final : public Drawable {
public:
    Ref<BulletEntity> bullet;
    Ref<Material> material;
    Color color;  // the last value is how strongly it shines
    float duration = 0.15f;
    float width = 0.06f, jitter = 0.16f;  // tiles
    FIELDS(bullet, material, color, duration, width, jitter)

    void Play();
    ACTIONS(Play)

    void AddTo(DrawList& list) const override;

protected:
    void OnWake() override { SetSharedMaterial(material); }

private:
    Vector3 goal{0};
    double startTime = -1e9;
};

}  // namespace keepfront
