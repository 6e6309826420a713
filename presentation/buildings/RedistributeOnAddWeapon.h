#pragma once

#include "game/entities/buildings/BuildingEntity.h"

namespace keepfront {

// A tower whose upgrades give it more guns of its kind: they stand evenly on a circle round its line of fire.
// Who looks at such an upgrade sees them ahead.
class RedistributeOnAddWeapon final : public Component {
public:
    Ref<BuildingEntity> buildingEntity;
    std::map<std::string, int32_t> weaponCounts;  // by the weapon; all others have one
    FIELDS(buildingEntity, weaponCounts)

protected:
    void OnWake() override;

private:
    std::vector<Ref<SceneObject>> weapons;  // what the model calls "mount", and its copies
    Vector3 center{0};
    int32_t currentWeaponCount = 1;

    void FindMount();
    void OnUpgradeApply();
    void OnBuildingUpgradeInspected(bool isHovering, const BuildingUpgradeItemData& upgrade);
    int32_t CountOf(const std::string& weapon) const;
    void Redistribute(int32_t count);
    Vector3 PlaceOnCircle(int32_t index, int32_t count) const;
};

}  // namespace keepfront
