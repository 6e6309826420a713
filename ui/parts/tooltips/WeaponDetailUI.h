#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "ui/parts/tooltips/TooltipData.h"

namespace keepfront {

class UniversalTooltipTrigger;

// One weapon in a row: its name, and marks for what it is good at.
class WeaponDetailUI : public UiBehaviour {
public:
    Ref<Picture> iconImage;
    Ref<Label> nameLabel;
    Ref<CanvasGroup> canvasGroup;
    Ref<SceneObject> aoEGo, antiAirGo, shieldBreakGo, armorBreakGo, detectionGo, upgradeGo;
    Ref<UniversalTooltipTrigger> tooltipTrigger;
    FIELDS(iconImage, nameLabel, canvasGroup, aoEGo, antiAirGo, shieldBreakGo, armorBreakGo, detectionGo,
           upgradeGo, tooltipTrigger)

    // One that is not enabled comes with an upgrade.
    void Initialize(const WeaponData& weapon, bool isEnabled, TooltipAlignment forcedAlignment,
                    const BuildingData* carrier = nullptr);
};

}  // namespace keepfront
