#pragma once

#include "game/entities/weapons/WeaponSlot.h"
#include "game/saved/LiveStats.h"
#include "ui/parts/cards/EntityCard.h"

namespace keepfront {

class EntityWithWeaponSlots;
class ToggleGroup;

// A kind of weapon, and those of it that an entity carries. Switched on, it shows how far they reach.
class WeaponUI : public EntityCard {
public:
    Ref<SceneObject> addIcon, removeIcon;  // an upgrade would bring it, or take it away
    Ref<Label> txtName;
    FIELDS_OF(EntityCard, addIcon, removeIcon, txtName)
    ACTIONS(OnValueChanged)

    struct Carried {
        Ref<EntityWithWeaponSlots> entity;
        std::vector<Ref<WeaponSlot>> slots;
        std::vector<LiveStat> damageDone;
    };
    void Initialize(const std::string& weaponId, int32_t count, bool isInteractable, Carried carried = {},
                    ToggleGroup* group = nullptr, ProgressionState state = ProgressionState::Known);
    const std::vector<Ref<WeaponSlot>>& WeaponSlots() const { return carried.slots; }

    void ToggleOn(bool value);
    void OnValueChanged(bool value);

protected:
    void OnDisable() override;

private:
    const WeaponData* weapon = nullptr;
    Carried carried;

    WeaponSlot* FirstSlot() const { return carried.slots.empty() ? nullptr : carried.slots.front().Get(); }
    TooltipData Tell() const;
    std::vector<float> DamagePerSecond() const;
};

}  // namespace keepfront
