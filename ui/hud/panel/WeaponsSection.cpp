/*
 * Lists the building's weapons, a row for each kind, and previews what an upgrade would add or
 * remove. A preview puts flags on the building's own slots and remembers which slots it touched,
 * so that EndPreview can take back just those. UpdateWeaponSection draws from the slots as they
 * are at that moment and has to run after the flags change. BeginPreview needs a building, while
 * EndPreview may be called at any time.
 */
#include "ui/hud/panel/WeaponsSection.h"

#include "engine/scene/World.h"
#include "engine/ui/Controls.h"
#include "engine/ui/RectTransform.h"
#include "game/data/fighters/WeaponData.h"
#include "game/data/signals/RunningGame.h"

namespace keepfront {

COMPONENT(WeaponsSection)

void WeaponsSection::Show(BuildingEntity* newBuilding) {
    // Comes before the change of building, as it restores the slots and ranges of the old one.
    EndPreview();
    for (WeaponUI* one : buildingWeaponUIs) DestroyNow(&one->GetObject());
    buildingWeaponUIs.clear();
    building = newBuilding;
}

// A weapon that waits for an upgrade isn't there yet.
void WeaponsSection::GroupSlots() {
    groups.clear();
    for (const Ref<WeaponSlot>& slot : building->weaponSlots) {
        const Weapon& weapon = *slot->weapon;
        if (!weapon.weaponData->isVisibleInUI || !(weapon.enable || slot->isPreview)) continue;
        // The suffix keeps previewed weapons in a row of their own: two enabled slots of one
        // weapon and a previewed third make a row of two and a row of one.
        groups[weapon.weaponData->name + (slot->isPreview ? "_preview" : "")].push_back(slot);
    }
}

void WeaponsSection::UpdateWeaponSection() {
    bool isWell = building && building->IsDataType("NB04");  // what it has is no weapon
    bool isShown = building && !building->weaponSlots.empty() && !isWell;
    GetObject().SetActive(isShown);
    // Emptied even when the section hides, so that ToggleLast then does nothing.
    groups.clear();
    if (!isShown) return;
    GroupSlots();
    // Rows are only added here. Those left over are hidden below and used again, until Show
    // destroys them.
    while (buildingWeaponUIs.size() < groups.size()) {
        auto* made = row->Instantiate(&weaponContainer->GetTransform())->Get<WeaponUI>();
        made->tooltipTrigger->differentAnchor = GetTransform().Parent()->object.Get<RectTransform>();
        buildingWeaponUIs.emplace_back(made);
    }
    auto group = groups.begin();
    for (WeaponUI* one : buildingWeaponUIs) {
        one->GetObject().SetActive(group != groups.end());
        if (group != groups.end()) FillRow(*one, (group++)->second);
    }
    // A group has at least one row by now, so front() exists.
    if (!groups.empty() && !weaponToggleGroup->AnyTogglesOn()) buildingWeaponUIs.front()->ToggleOn(true);
    noWeaponLabel->SetActive(groups.empty());
}

void WeaponsSection::FillRow(WeaponUI& one, const Slots& slots) {
    WeaponUI::Carried carried{.entity = building.Get(), .slots = slots};
    for (const Ref<WeaponSlot>& slot : slots)
        carried.damageDone.push_back(slot->weapon->GetLiveStats().DamageDone);
    // All slots of a row share one weapon, so the first can speak for them; GroupSlots makes no
    // empty group.
    const WeaponSlot& first = *slots.front();
    one.Initialize(first.weapon->weaponData->name, static_cast<int32_t>(slots.size()), true,
                   std::move(carried), weaponToggleGroup);
    if (first.isPreview) one.ToggleOn(true);
}

void WeaponsSection::ToggleLast() {
    // Counts by groups and not by rows, since hidden rows may follow: with two groups and four
    // rows, it is row 1.
    if (!groups.empty()) buildingWeaponUIs[groups.size() - 1]->ToggleOn(true);
}

// -- what an upgrade would change --------------------------------------------------------

void WeaponsSection::BeginPreview(const BuildingUpgradeItemData& item) {
    EndPreview();
    for (const auto& effect : item.effects) {
        for (const WeaponEffectData& change : effect->weaponEffects) {
            if (!change.IsWeaponAddition() && !change.IsWeaponRemoval()) continue;
            // The same test picks both flag and list, so whatever is flagged here is remembered
            // for EndPreview.
            WeaponSlot& slot = *building->weaponSlots.at(change.weaponSlotId);
            (change.enable ? slot.isPreview : slot.markForDeletion) = true;
            (change.enable ? weaponsPreview : weaponSlotsMarkedForDeletion).emplace_back(&slot);
        }
    }
    building->EnableWeaponsRangeDisplay(false, false);
    DisplayWeaponVisualPreview(true);
    UpdateWeaponSection();
}

void WeaponsSection::EndPreview() {
    if (weaponsPreview.empty() && weaponSlotsMarkedForDeletion.empty()) return;
    // Goes by the two lists, so it has to run before they are emptied.
    DisplayWeaponVisualPreview(false);
    if (building) building->ReleaseAllPreviewWeaponRangeDisplay();
    // The exchange empties the list while the loop still goes through its old content.
    for (const Ref<WeaponSlot>& slot : std::exchange(weaponsPreview, {})) {
        if (slot) slot->isPreview = false;
    }
    for (const Ref<WeaponSlot>& slot : std::exchange(weaponSlotsMarkedForDeletion, {})) {
        if (slot) slot->markForDeletion = false;
    }
    if (!building) return;
    building->EnableWeaponsRangeDisplay(true, false);
    UpdateWeaponSection();
}

// In the middle of a wave nothing that fires is taken off the board.
void WeaponsSection::DisplayWeaponVisualPreview(bool isShown) const {
    // This leaves out the added weapons too, so on the board an exchange isn't shown by halves.
    // The rows still show them.
    if (isShown && !weaponSlotsMarkedForDeletion.empty() && RunningGame::Get().isWaveInProgress()) return;
    for (const Ref<WeaponSlot>& slot : weaponsPreview) {
        if (slot) slot->SetVisible(isShown || slot->weapon->enable);
    }
    for (const Ref<WeaponSlot>& slot : weaponSlotsMarkedForDeletion) {
        // The reverse of the above: hidden during the preview, and afterwards back only if the
        // weapon is enabled.
        if (slot) slot->SetVisible(!isShown && slot->weapon->enable);
    }
}

}  // namespace keepfront
