/*
 * Fills a skill's entry with icon, title and description, and offers a tooltip if the description
 * holds keywords to explain. Icon and trigger may be absent, but both text fields are required.
 */
#include "ui/toolkit/cards/SkillItemUI.h"

#include "game/data/player/SkillData.h"
#include "ui/toolkit/cards/ContentPictures.h"
#include "ui/toolkit/tooltips/PropertyTexts.h"
#include "ui/toolkit/tooltips/UniversalTooltipTrigger.h"

namespace keepfront {

COMPONENT(SkillItemUI)

void SkillItemUI::Initialize(const std::string& skillId, bool showTooltip) {
    Initialize(SkillData::ResourceLoad(skillId), showTooltip);
}

void SkillItemUI::Initialize(const SkillData& skill, bool showTooltip) {
    if (icon) icon->SetSprite(ContentPictures::Of(skill).Icon());
    std::string description = skill.skillDescriptionLocString.Text();
    titleField->SetKey(skill.skillTitleLocString.key);
    descriptionField->SetKey(skill.skillDescriptionLocString.key);
    if (!tooltipTrigger) return;
    bool explains = showTooltip && PropertyTexts::HasKeyword(description);
    // Set in both cases, so an entry used again for a skill without keywords loses its tooltip.
    tooltipTrigger->SetActive(explains);
    if (explains) {
        // The text is captured by value because the trigger asks for it after this method has
        // returned.
        tooltipTrigger->getTooltipData = [description] {
            return TooltipData{.properties = PropertyTexts::GetKeywordDefinitions(description)};
        };
    }
}

}  // namespace keepfront
