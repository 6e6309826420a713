/*
 * Shows a building's upgrades as model pieces. Purchases and hovering both end in ApplyUpgrade,
 * which keeps one piece for each level and item, so that a previewed piece simply stays when its
 * upgrade is bought.
 */
#include "presentation/buildings/UpgradeDisplay.h"

#include "engine/models/ModelObject.h"
#include "engine/scene/World.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "presentation/buildings/BuildingModel.h"

namespace keepfront {

COMPONENT(UpgradeDisplay)

void UpgradeDisplay::OnWake() {
    buildingEntity->OnUpgradeApply.Add(
        this, [this](int32_t levelIndex, int32_t itemIndex) { ApplyUpgrade(true, levelIndex, itemIndex); });
    buildingEntity->OnBuildingUpgradeInspected.Add(
        this, [this](bool isHovering, const BuildingUpgradeItemData& upgrade, int32_t levelIndex,
                     int32_t itemIndex) { Preview(isHovering, upgrade, levelIndex, itemIndex); });
}

void UpgradeDisplay::Preview(bool isHovering, const BuildingUpgradeItemData& upgrade, int32_t levelIndex,
                             int32_t itemIndex) {
    // The pointer also leaves an upgrade that has just been bought, and its piece must not go
    // then.
    if (upgrade.IsPurchased()) return;
    bool isShut =
        upgrade.IsDisabled() || (upgrade.HasWeaponRemoval() && RunningGame::Get().isWaveInProgress());
    // Only the start of a preview is refused. Leaving still passes, so a piece shown before a wave
    // began is taken away.
    if (isHovering && isShut) return;
    ApplyUpgrade(isHovering, levelIndex, itemIndex);
}

void UpgradeDisplay::ApplyUpgrade(bool enabled, int32_t levelIndex, int32_t itemIndex) {
    constexpr int32_t Levels = 3;
    if (levelIndex < 0 || levelIndex >= Levels) return;
    Ref<SceneObject>& piece = pieces[{levelIndex, itemIndex}];
    // The entry is emptied along with its piece, so that the next call builds a new one.
    if (!enabled) return Destroy(std::exchange(piece, nullptr));
    if (piece) return;
    // Level 0 with item 0 gives "upgrade-1A", level 2 with item 1 gives "upgrade-3B".
    piece = &PlaceModel(fmt::format("upgrade-{}{}", levelIndex + 1, itemIndex == 0 ? 'A' : 'B'),
                        {.palette = BuildingModel::Palette(),
                         .stands = true,
                         .material = material,
                         .parent = &GetTransform()});
    Put(*piece, levelIndex, itemIndex);
}

// In the corners of the building's own tiles, which its foot leaves free.
void UpgradeDisplay::Put(SceneObject& piece, int32_t levelIndex, int32_t itemIndex) const {
    constexpr float Edge = 0.13f;
    Vector2 size = buildingEntity->buildingSize;
    if (levelIndex == 2) return piece.transform.SetLocalScale({size.x, 1, size.y});
    float side = itemIndex == 0 ? -1 : 1, front = levelIndex == 0 ? 1 : -1;
    // On a building of 2 by 2, level 0 with item 0 lands at -0.87, 0, 0.87.
    piece.transform.SetLocalPosition({side * (size.x / 2 - Edge), 0, front * (size.y / 2 - Edge)});
}

}  // namespace keepfront
