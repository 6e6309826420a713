/*
 * Fills a weapon's card and keeps the slots, entity and damage figures that belong to it. The
 * tooltip is computed from these each time it is asked for, including the damage per second summed
 * over the slots. The toggle's value is passed on to the same slots and to the entity as the range
 * display, and disabling the card clears the slots' flags again.
 */
#include "ui/parts/cards/WeaponUI.h"

#include "game/data/fighters/WeaponData.h"
#include "game/entities/EntityWithWeaponSlots.h"
#include "game/entities/weapons/AreaOfEffect.h"
#include "game/entities/weapons/BulletEntity.h"
#include "ui/parts/tooltips/PropertyTexts.h"
#include "ui/parts/tooltips/TodaysTexts.h"
#include "ui/toolkit/ContentPictures.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

COMPONENT(WeaponUI)

void WeaponUI::Initialize(const std::string& weaponId, int32_t count, bool isInteractable, Carried newCarried,
                          ToggleGroup* group, ProgressionState state) {
    weapon = &WeaponData::ResourceLoad(weaponId);
    // Must come before FirstSlot is called below, which reads the stored slots.
    carried = std::move(newCarried);
    ShowState(state);
    ShowCount(count);
    icon->SetSprite(ContentPictures::Of(*weapon));
    SetGrey(state != ProgressionState::Known);
    if (txtName) txtName->SetKey(weapon->weaponNameLocString.key);
    WeaponSlot* first = FirstSlot();
    if (addIcon) addIcon->SetActive(first && first->isPreview);
    if (removeIcon) removeIcon->SetActive(first && first->markForDeletion);
    if (styledToggle) {
        styledToggle->SetInteractable(isInteractable);
        // A weapon that isn't known is taken out of its toggle group, even if the caller passed
        // one. A known weapon without a group given keeps the one its toggle has.
        if (state != ProgressionState::Known) group = nullptr;
        if (group || state != ProgressionState::Known) styledToggle->SetGroup(group);
    }
    // Captures the card itself, so the tooltip follows later changes in the mounted weapons. The
    // damage figures are the copies handed over here.
    Explain([this] { return Tell(); });
}

TooltipData WeaponUI::Tell() const {
    WeaponSlot* first = FirstSlot();
    const Weapon* mounted = first ? first->weapon.Get() : nullptr;
    TooltipData data{.title = weapon->weaponNameLocString.Text(),
                     .description = TodaysTexts::Of(*weapon, mounted)};
    // A weapon that is unknown or locked tells no more than its name and description.
    if (progressionState != ProgressionState::Known) return data;
    data.properties =
        PropertyTexts::GetWeaponProperties(*weapon, mounted ? mounted->dummyBullet.Get() : nullptr);
    if (mounted) data.targetingPriorities = mounted->targetingPriorities;
    // The sum starts from 0 only if there are figures to add; without any, the field keeps its
    // default.
    if (!carried.damageDone.empty()) data.statValue = 0;
    for (const LiveStat& one : carried.damageDone) data.statValue += one.valueThisWave;
    data.dps = DamagePerSecond();
    return data;
}

// What arrives on the ground, at aircraft and at shields: all weapons together.
std::vector<float> WeaponUI::DamagePerSecond() const {
    // No slots give an empty list, which is different from three zeros for slots that do no
    // damage.
    if (carried.slots.empty()) return {};
    std::vector<float> sums(3);
    for (const Ref<WeaponSlot>& slot : carried.slots) {
        Weapon* mounted = slot ? slot->weapon.Get() : nullptr;
        BulletEntity* bullet = mounted ? mounted->dummyBullet.Get() : nullptr;
        if (!bullet || !bullet->dummyAoe) continue;
        float magazine = mounted->magazineSize.Value(), rate = mounted->rateOfFire.Value();
        // One cycle empties the magazine and reloads. A magazine of 10 at rate 5 with a reload of
        // 3 takes 3 + 10 / 5 = 5; with damage 20 the base is 20 * 10 / 5 = 40. A rate of 0 leaves
        // only the reload time, and a cycle of 0 is skipped below to avoid dividing by it.
        float cycle = mounted->reloadTime.Value() + (rate > 0 ? magazine / rate : 0);
        if (cycle <= 0) continue;
        float base = bullet->dummyAoe->GetActualDamage() * magazine / cycle;
        sums[0] += base;
        // The modifiers are percentages on top of the base: with a base of 40, 50 gives 60 and -25
        // gives 30.
        float air = bullet->antiAircraft ? bullet->antiAircraftModifier : bullet->aircraftModifier;
        float shield = bullet->IsAntiShield() ? bullet->antiShieldModifier : bullet->shieldModifier;
        sums[1] += base * (1 + air / 100);
        sums[2] += base * (1 + shield / 100);
    }
    return sums;
}

void WeaponUI::ToggleOn(bool value) {
    // A toggle that isn't interactable keeps its value, also when code asks for the change.
    if (styledToggle && styledToggle->Interactable()) styledToggle->SetIsOn(value);
}

void WeaponUI::OnValueChanged(bool value) {
    for (const Ref<WeaponSlot>& slot : carried.slots) {
        if (slot) slot->displayRange = value;
    }
    if (carried.entity) carried.entity->EnableWeaponsRangeDisplay(value, false);
}

void WeaponUI::OnDisable() {
    for (const Ref<WeaponSlot>& slot : carried.slots) {
        if (slot) slot->displayRange = false;
    }
}

}  // namespace keepfront
