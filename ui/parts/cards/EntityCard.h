#pragma once

#include "engine/core/Enum.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/data/player/UnlockableConditionData.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

// What the player knows of a thing: he has it, has yet to meet it, or has yet to unlock it.
ENUM(ProgressionState, Known, Unknown, Locked)

// Grey as under a lock, or in its colours.
void ShowGrey(Picture& picture, bool isGrey, float light = 0.5f);

// What opens something that is locked, and how far the player has come with it.
std::string UnlockProgress(const std::string& id, const std::vector<UnlockableConditionData>& conditions);

// A small card for something of the game. Its template says what there is of it.
class EntityCard : public UiBehaviour {
public:
    Ref<Picture> icon;
    Ref<Label> countLabel;
    Ref<SceneObject> countGO;  // what the count stands on
    Ref<SceneObject> notSeenBanner, lockedIcon;
    Ref<keepfront::StyledToggle> styledToggle;
    Ref<UniversalTooltipTrigger> tooltipTrigger;
    FIELDS(icon, countLabel, countGO, notSeenBanner, lockedIcon, styledToggle, tooltipTrigger)

    keepfront::StyledToggle* StyledToggle() const { return styledToggle; }
    // Grey, or in its colours.
    virtual void SetCodexActive(bool value) { SetGrey(!value); }

protected:
    ProgressionState progressionState = ProgressionState::Known;

    void ShowState(ProgressionState state);
    void ShowCount(int32_t count);  // only above 1
    void SetGrey(bool isGrey) {
        if (icon) ShowGrey(*icon, isGrey);
    }
    void Explain(std::function<TooltipData()> tell) {
        if (tooltipTrigger) tooltipTrigger->getTooltipData = std::move(tell);
    }
    // What the player must do for it; nothing when it isn't locked.
    std::string UnlockText(const std::vector<UnlockableConditionData>& conditions) const;
};

}  // namespace keepfront
