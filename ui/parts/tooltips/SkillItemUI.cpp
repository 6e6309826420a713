/*
 * Fills the row of one skill and decides whether its trigger may open a tooltip. The overload with
 * an id loads the skill and hands it to the other one. The tooltip's content is left to a function
 * stored in the trigger, which asks Tell for the building's data or for the keyword definitions.
 */
#include "ui/parts/tooltips/SkillItemUI.h"

#include "game/data/player/SkillData.h"
#include "ui/parts/tooltips/BuildingTooltip.h"
#include "ui/parts/tooltips/PropertyTexts.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"
#include "ui/toolkit/ContentPictures.h"

namespace keepfront {

COMPONENT(SkillItemUI)

void SkillItemUI::Initialize(const std::string& skillId, bool showTooltip) {
    Initialize(SkillData::ResourceLoad(skillId), showTooltip);
}

// Whoever gets a tower wants to see it.
static TooltipData Tell(const std::string& description, const BuildingData* building) {
    if (!building) return {.properties = PropertyTexts::GetKeywordDefinitions(description)};
    TooltipData data = TooltipOf(*building);
    data.illustration = ContentPictures::Of(*building);
    return data;
}

void SkillItemUI::Initialize(const SkillData& skill, bool showTooltip) {
    if (icon) icon->SetSprite(ContentPictures::Of(skill).Icon());
    std::string description = skill.skillDescriptionLocString.Text();
    titleField->SetKey(skill.skillTitleLocString.key);
    descriptionField->SetKey(skill.skillDescriptionLocString.key);
    if (!tooltipTrigger) return;
    const BuildingData* building = BuildingOf(skill);
    bool explains = showTooltip && (building || PropertyTexts::HasKeyword(description));
    tooltipTrigger->SetActive(explains);
    if (more) more->SetActive(explains);
    if (explains) {
        // The description is copied into the function, but the building is held as a bare pointer,
        // so its data must live as long as the trigger may call this.
        tooltipTrigger->getTooltipData = [description, building] { return Tell(description, building); };
    }
}

}  // namespace keepfront
