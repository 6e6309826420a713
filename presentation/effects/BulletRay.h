#pragma once

#include "engine/render/Drawable.h"
#include "game/entities/weapons/BulletEntity.h"

namespace keepfront {

// On a bullet: a ray from the barrel to its target, which grows thin.
class BulletRay final : public Drawable {
public:
    Ref<BulletEntity> bullet;
    Ref<Material> material;
    Color color;  // the last value is how strongly it shines
    float duration = 0.3f;
    float width = 0.13f;  // tiles
    FIELDS(bullet, material, color, duration, width)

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
