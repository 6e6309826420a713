/*
 * Shows as many weapon mounts as the current weapon calls for, set in a ring. An applied upgrade
 * changes the count for good and renews the muzzles the weapon fires from; an inspected one only
 * rearranges the mounts until the pointer leaves.
 */
#include "presentation/buildings/RedistributeOnAddWeapon.h"

#include "engine/render/MeshRenderer.h"
#include "game/entities/weapons/WeaponSlot.h"

namespace keepfront {

COMPONENT(RedistributeOnAddWeapon)

void RedistributeOnAddWeapon::OnWake() {
    buildingEntity->OnInitiliazed.Add(this, [this] { FindMount(); });
    buildingEntity->OnUpgradeApply.Add(this, [this](int32_t, int32_t) { OnUpgradeApply(); });
    buildingEntity->OnBuildingUpgradeInspected.Add(
        this, [this](bool isHovering, const BuildingUpgradeItemData& upgrade, int32_t, int32_t) {
            OnBuildingUpgradeInspected(isHovering, upgrade);
        });
}

void RedistributeOnAddWeapon::FindMount() {
    weapons.clear();
    // A fresh model counts as having one weapon; the next applied upgrade compares with that.
    currentWeaponCount = 1;
    GetObject().Walk([this](SceneObject& part) {
        if (part.name == "mount") weapons.emplace_back(&part);
    });
    if (!weapons.empty()) center = weapons.front()->transform.LocalPosition();
}

int32_t RedistributeOnAddWeapon::CountOf(const std::string& weapon) const {
    auto known = weaponCounts.find(weapon);
    return known == weaponCounts.end() ? 1 : known->second;
}

void RedistributeOnAddWeapon::OnUpgradeApply() {
    if (weapons.empty()) return;
    Weapon& weapon = *buildingEntity->weaponSlots.front()->weapon;
    int32_t count = CountOf(weapon.weaponData->name);
    if (count == currentWeaponCount) return;
    currentWeaponCount = count;
    // Must come before the anchors, since it makes the copies that the loop below reaches by
    // index.
    Redistribute(count);
    weapon.exitAnchors.clear();
    for (int32_t i = 0; i < count; i++)
        weapon.exitAnchors.emplace_back(&weapons[i]->transform.Find("muzzle")->object);
}

void RedistributeOnAddWeapon::OnBuildingUpgradeInspected(bool isHovering,
                                                         const BuildingUpgradeItemData& upgrade) {
    // A disabled upgrade isn't previewed, but leaving it still passes, so the arrangement is
    // always put back.
    if (weapons.empty() || upgrade.IsPurchased() || (isHovering && upgrade.IsDisabled())) return;
    int32_t count = currentWeaponCount;
    for (const auto& effect : upgrade.effects) {
        for (const WeaponEffectData& change : effect->weaponEffects) {
            // When several effects name a weapon, the last one decides. Without hovering, the
            // applied count stays.
            if (isHovering && !change.weaponType.empty()) count = CountOf(change.weaponType);
        }
    }
    Redistribute(count);
}

void RedistributeOnAddWeapon::Redistribute(int32_t count) {
    // Copies are never removed, only switched off, so later changes use them again.
    while (static_cast<int32_t>(weapons.size()) < count) {
        SceneObject& first = *weapons.front();
        SceneObject& copy = *Clone(first, first.transform.Parent());
        copy.Get<MeshRenderer>()->mesh = first.Get<MeshRenderer>()->mesh;
        copy.Get<MeshRenderer>()->SetSharedMaterial(first.Get<MeshRenderer>()->SharedMaterial());
        weapons.emplace_back(&copy);
    }
    for (int32_t i = 0; i < static_cast<int32_t>(weapons.size()); i++) {
        weapons[i]->SetActive(i < count);
        weapons[i]->transform.SetLocalPosition(PlaceOnCircle(i, count));
    }
}

// As close together as they fit.
Vector3 RedistributeOnAddWeapon::PlaceOnCircle(int32_t index, int32_t count) const {
    // A single one stays in the middle; the formula below would divide by almost zero.
    if (count == 1) return center;
    float wide = weapons.front()->Get<MeshRenderer>()->mesh->Data().bounds.extents.x;
    // Neighbours end up exactly one width apart. With three of half width 0.5 the radius is about
    // 0.577, and the second stands at 120 degrees, about -0.289 and 0.5 from the center.
    float radius = wide / std::sin(Pi / static_cast<float>(count));
    float angle = 2 * Pi * static_cast<float>(index) / static_cast<float>(count);
    return center + radius * Vector3(std::cos(angle), std::sin(angle), 0);
}

}  // namespace keepfront
