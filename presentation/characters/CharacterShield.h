#pragma once

#include "engine/render/Drawable.h"
#include "game/entities/CharacterEntity.h"

namespace keepfront {

// Beside its model: the clear bubble round a character, as long as its shield holds. Hits light it up.
class CharacterShield final : public Drawable {
public:
    Ref<CharacterEntity> characterEntity;
    Ref<Material> material;
    FIELDS(characterEntity, material)

    void AddTo(DrawList& list) const override;

protected:
    void OnWake() override;

private:
    const Mesh* bubble = nullptr;
    double hitTime = 0;
};

}  // namespace keepfront
