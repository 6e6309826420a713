#pragma once

#include "engine/scene/Template.h"
#include "game/data/fighters/BuildingUpgradeItemData.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "ui/parts/cards/WeaponUI.h"

namespace keepfront {

// The weapons of a building, each kind once; the chosen one shows how far it reaches. While the player looks
// at an upgrade that brings a weapon, it stands here and on the board as if he had it.
class WeaponsSection : public UiBehaviour {
public:
    Ref<SceneObject> noWeaponLabel;
    Ref<ToggleGroup> weaponToggleGroup;
    Ref<RectTransform> weaponContainer;
    Ref<Template> row;
    FIELDS(noWeaponLabel, weaponToggleGroup, weaponContainer, row)

    void Show(BuildingEntity* building);
    void UpdateWeaponSection();
    bool IsEmpty() const { return groups.empty(); }

    void BeginPreview(const BuildingUpgradeItemData& item);
    void EndPreview();
    void ToggleLast();  // what an upgrade has just brought

private:
    using Slots = std::vector<Ref<WeaponSlot>>;

    Ref<BuildingEntity> building;
    OrderedMap<std::string, Slots> groups;  // by what stands in them
    std::vector<Ref<WeaponUI>> buildingWeaponUIs;
    Slots weaponsPreview, weaponSlotsMarkedForDeletion;

    void GroupSlots();
    void FillRow(WeaponUI& one, const Slots& slots);
    void DisplayWeaponVisualPreview(bool isShown) const;
};

}  // namespace keepfront
