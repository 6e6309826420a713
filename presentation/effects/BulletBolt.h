#pragma once

#include "engine/render/Drawable.h"
#include "game/entities/BulletEntity.h"

namespace keepfront {

// Lightning from the barrel to where the bullet strikes, for as long as it flies.
class BulletBolt final : public Drawable {
public:
    Ref<BulletEntity> bullet;
    Ref<Material> material;
    Color color;                          // the last value is how strongly it shines
    float width = 0.05f, jitter = 0.16f;  // tiles
    FIELDS(bullet, material, color, width, jitter)

    void AddTo(DrawList& list) const override;

protected:
    void OnWake() override { SetSharedMaterial(material); }
};

}  // namespace keepfront
