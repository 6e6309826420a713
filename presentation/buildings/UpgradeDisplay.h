#pragma once

#include "engine/render/Material.h"
#include "game/entities/buildings/BuildingEntity.h"

namespace keepfront {

// Each upgrade adds a piece to its building: in front those of the first level, behind those of the second,
// and with the third a step runs round its foot. content/models/upgrades has them. Who looks at an
// upgrade that can be bought sees its piece ahead.
class UpgradeDisplay final : public Component {
public:
    Ref<BuildingEntity> buildingEntity;
    Ref<Material> material;
    FIELDS(buildingEntity, material)

    void ApplyUpgrade(bool enabled, int32_t levelIndex, int32_t itemIndex);

protected:
    void OnWake() override;

private:
    std::map<std::pair<int32_t, int32_t>, Ref<SceneObject>> pieces;  // by level and item

    void Preview(bool isHovering, const BuildingUpgradeItemData& upgrade, int32_t levelIndex,
                 int32_t itemIndex);
    void Put(SceneObject& piece, int32_t levelIndex, int32_t itemIndex) const;
};

}  // namespace keepfront
