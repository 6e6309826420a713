#include "presentation/weapons/BomberAnimation.h"

#include "engine/core/Time.h"
#include "engine/models/ModelObject.h"
#include "game/board/places/NormalizedTilePos.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

COMPONENT(BomberAnimation)

void BomberAnimation::OnWake() {
    SetSharedMaterial(material);
    weapon->OnStartFiring.Add(this, [this](const WeaponInstance::Targets&) { startTime = Time::Now(); });
}

void BomberAnimation::AddTo(DrawList& list) const {
    const auto& line = weapon->TargetsOnPath();
    if (line.empty()) return;
    float part = static_cast<float>(Time::Now() - startTime) / (weapon->weaponData->reloadTime - 0.1f);
    if (part > 1) return;

    Vector3 home = GetTransform().Position(), ahead = line.back().ConvertToWorldPosition().Position - home;
    Quaternion turn = LookRotation({ahead.x, 0, ahead.z});
    Vector3 way = glm::mix(startPosition, endPosition, 1 - (1 - part) * (1 - part));
    list.items.push_back({.mesh = MeshOf(*FindModel("CB21", "line")->Find("plane")),
                          .material = &GetMaterial(),
                          .place = glm::translate(Matrix(1), home + turn * way) * glm::mat4_cast(turn),
                          .layers = LayerBit(),
                          .renderingLayers = renderingLayers,
                          .shadow = Shadow::Moving});
}

}  // namespace keepfront
