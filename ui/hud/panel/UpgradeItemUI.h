#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Plate.h"
#include "game/data/fighters/BuildingUpgradeItemData.h"
#include "ui/hud/RequestCursorChange.h"
#include "ui/hud/ResourcesTooLow.h"
#include "ui/parts/kit/PlateFeedback.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

// One option of a building's upgrades: what it is called, what it costs, and whether it can be had.
class UpgradeItemUI : public UiBehaviour {
public:
    Ref<StyledButton> button;
    Ref<PlateFeedback> feedback;
    Ref<Plate> plate;
    Ref<Picture> backgroundImage;
    Ref<Label> upgradeNameTMP, costTMP;
    Ref<SceneObject> lockGO;
    Ref<ResourcesTooLow> resourcesTooLow;
    FIELDS(button, feedback, plate, backgroundImage, upgradeNameTMP, costTMP, lockGO, resourcesTooLow)

    Event<UpgradeItemUI&> OnClickButton;

    void SetIndexes(int32_t level, int32_t item);
    int32_t LevelIndex() const { return levelIndex; }
    int32_t ItemIndex() const { return itemIndex; }

    void UpdateData(const BuildingUpgradeItemData* item);  // none: there is nothing to see
    void SetSelected(bool isSelected);

protected:
    void OnWake() override;

private:
    int32_t levelIndex = 0, itemIndex = 0;  // 0 to 2; 0 is A, 1 is B

    void ShowState(const BuildingUpgradeItemData& item);
};

}  // namespace keepfront
