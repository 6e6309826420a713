#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

namespace keepfront {

class SkillData;
class UniversalTooltipTrigger;

// One skill: its icon, its name, and what it does.
class SkillItemUI : public UiBehaviour {
public:
    Ref<Label> titleField, descriptionField;
    Ref<Picture> icon;
    Ref<UniversalTooltipTrigger> tooltipTrigger;
    Ref<SceneObject> more;  // seen when a tap tells more
    FIELDS(titleField, descriptionField, icon, tooltipTrigger, more)

    // With a tooltip, it shows the building that it is about, or explains the keywords of the description.
    void Initialize(const std::string& skillId, bool showTooltip);
    void Initialize(const SkillData& skill, bool showTooltip);
};

}  // namespace keepfront
