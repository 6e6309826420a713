#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Plate.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

class HeroData;
class ToggleGroup;

// The portrait of a hero: whether he is locked or new, and how far the player has come with him.
class HeroPortrait : public UiBehaviour {
public:
    Ref<keepfront::StyledToggle> styledToggle;
    Ref<Plate> plate;
    Ref<Picture> portraitImage;
    Ref<SceneObject> lockGO, newHero, levelAchieved, expertIconGO;
    Ref<Strokes> levelStrokes;
    Ref<Label> expertScore;
    Ref<UniversalTooltipTrigger> tooltipTrigger;
    bool showHeroSkills = false;  // the tooltip tells them, too
    FIELDS(styledToggle, plate, portraitImage, lockGO, newHero, levelAchieved, expertIconGO, levelStrokes,
           expertScore, tooltipTrigger, showHeroSkills)

    keepfront::StyledToggle* StyledToggle() const { return styledToggle; }
    const keepfront::HeroData& HeroData() const { return *heroData; }

    // To look at; and with a group, to choose.
    void Initialize(const keepfront::HeroData& hero);
    void Initialize(const keepfront::HeroData& hero, ToggleGroup& group,
                    std::function<void(const keepfront::HeroData&)> callback);

private:
    static constexpr int32_t EXPERT_DIFF_LEVEL = 6;

    const keepfront::HeroData* heroData = nullptr;
    std::function<void(const keepfront::HeroData&)> onChosen;

    void OnValueChanged(bool isOn);
    void ShowMerits(bool isLocked);
};

}  // namespace keepfront
