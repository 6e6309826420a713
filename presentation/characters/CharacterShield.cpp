#include "presentation/characters/CharacterShield.h"

#include "engine/core/Time.h"
#include "engine/models/ModelObject.h"
#include "presentation/characters/CharacterModel.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

COMPONENT(CharacterShield)

void CharacterShield::OnWake() {
    SetSharedMaterial(material);
    bubble = MeshOf(FindModel("bubble", "line")->parts.front());
    characterEntity->OnSpawn.Add(this, [this](CharacterEntity&, GameEntity*) { hitTime = 0; });
    characterEntity->OnShieldDamage.Add(
        this, [this](CharacterEntity&, GameEntity*, float) { hitTime = Time::Now(); });
}

void CharacterShield::AddTo(DrawList& list) const {
    if (characterEntity->shield <= 0 || characterEntity->IsDead) return;
    constexpr float FlashTime = 0.25f, Room = 0.85f;
    float flash = hitTime > 0 ? 1 - static_cast<float>(Time::Now() - hitTime) / FlashTime : 0;
    const Bounds& body = Get<CharacterModel>()->Body();
    Matrix place = glm::translate(GetTransform().ToWorld(), body.center);
    float radius = Room * glm::length(body.extents) * (1 + 0.06f * std::max(flash, 0.0f));
    list.items.push_back({.mesh = bubble,
                          .material = &GetMaterial(),
                          .place = glm::scale(place, Vector3(radius)),
                          .tint = {1, 1, 1, 1 + 3 * std::max(flash, 0.0f)},
                          .layers = LayerBit(),
                          .renderingLayers = renderingLayers});
}

}  // namespace keepfront
