#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Plate.h"
#include "game/data/BuildingUpgradeItemData.h"
#include "ui/toolkit/controls/StyledControls.h"
#include "ui/toolkit/kit/PlateFeedback.h"

namespace keepfront {

// One option of a building's upgrades: what it is called, what it costs, and whether it can be had.
class UpgradeItemUI : public UiBehaviour {
public:
    Ref<StyledButton> button;
    Ref<PlateFeedback> feedback;
    Ref<Plate> plate;
    Ref<Label> upgradeNameTMP, costTMP;
    FIELDS(button, feedback, plate, upgradeNameTMP, costTMP)

    void UpdateData(const BuildingUpgradeItemData* option);  // none: there is nothing to see
    void SetSelected(bool isSelected);
};

}  // namespace keepfront
