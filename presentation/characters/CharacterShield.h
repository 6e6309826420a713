#pragma once

#include "engine/render/Drawable.h"
#include "engine/scene/Template.h"
#include "game/entities/units/CharacterEntity.h"

namespace keepfront {

// Beside its model: the clear bubble round a character, as long as its shield holds. It grows when its bearer
// comes, hits light it up, and when it is used up it bursts.
class CharacterShield final : public Drawable {
public:
    Ref<CharacterEntity> characterEntity;
    Ref<Material> material;
    Ref<Template> breakEffect;
    FIELDS(characterEntity, material, breakEffect)

    float Top() const;  // of the whole bubble, over its bearer's feet
    void AddTo(DrawList& list) const override;

protected:
    void OnWake() override;

private:
    const Mesh* bubble = nullptr;
    double spawnTime = 0, hitTime = 0, breakTime = 0;  // 0 for never
    bool isBroken = true;

    void OnHit();
    float Radius() const;
};

}  // namespace keepfront
