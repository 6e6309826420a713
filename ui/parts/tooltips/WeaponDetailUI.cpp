/*
 * Fills one weapon row of a tooltip: picture, name, the marks that apply, and a fainter look when
 * the weapon is not enabled. If the row has a trigger of its own, it is given a function that
 * makes the weapon's text only when it is asked for.
 */
#include "ui/parts/tooltips/WeaponDetailUI.h"

#include "game/data/fighters/BulletData.h"
#include "game/data/fighters/WeaponData.h"
#include "ui/parts/tooltips/TodaysTexts.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"
#include "ui/toolkit/ContentPictures.h"

namespace keepfront {

COMPONENT(WeaponDetailUI)

void WeaponDetailUI::Initialize(const WeaponData& weapon, bool isEnabled, TooltipAlignment forcedAlignment,
                                const BuildingData* carrier) {
    const BulletData& bullet = weapon.GetBulletData();
    const AreaOfEffectData& area = bullet.areaOfEffectData;
    iconImage->SetSprite(ContentPictures::Of(weapon));
    nameLabel->SetKey(weapon.weaponNameLocString.key);
    // The area mark needs both a real size and more than one target: a size of 2 with maxTarget 1
    // gets none.
    const std::pair<Ref<SceneObject>&, bool> marks[] = {
        {aoEGo, area.size > 0.1f && area.maxTarget > 1},
        {antiAirGo, bullet.IsAntiAircraft()},
        {shieldBreakGo, bullet.IsAntiShield()},
        {armorBreakGo, bullet.IsArmorBreak()},
        {detectionGo, weapon.isDetection},
        {upgradeGo, !isEnabled},
    };
    for (auto& [mark, isSeen] : marks) {
        // A row may lack some of the marks.
        if (mark) mark->SetActive(isSeen);
    }
    if (canvasGroup) canvasGroup->SetAlpha(isEnabled ? 1 : 0.4f);
    if (!tooltipTrigger) return;
    // The weapon is held by reference and the carrier by pointer, so both must outlive this row's
    // trigger.
    tooltipTrigger->getTooltipData = [&weapon, carrier] {
        return TooltipData{
            .title = weapon.weaponNameLocString.Text(),
            .description = carrier ? TodaysTexts::Of(weapon, *carrier) : TodaysTexts::Of(weapon, nullptr)};
    };
    // Replaces the trigger's whole list, so its own alignments no longer count.
    if (forcedAlignment != TooltipAlignment::None) tooltipTrigger->autoAlignment = {forcedAlignment};
}

}  // namespace keepfront
