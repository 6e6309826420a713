#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Plate.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"

namespace keepfront {

// Something from outside that changes a building: a doctrine, a neighbour.
class ModUI : public UiBehaviour {
public:
    Ref<Plate> plate;
    Ref<Picture> iconImage;
    Ref<Label> codeField;
    Ref<UniversalTooltipTrigger> tooltipTrigger;
    FIELDS(plate, iconImage, codeField, tooltipTrigger)

    void Initialize(const IGameEffectParent& source);
};

// All of them.
class ActiveMods : public UiBehaviour {
public:
    Ref<RectTransform> modContainer;
    Ref<Template> item;
    FIELDS(modContainer, item)

    // Answers how many there are, also those that have nothing to say.
    size_t Fill(BuildingEntity& building);
};

// What a building can do from the start, as strong as it is by now.
class BasePowerUI : public UiBehaviour {
public:
    Ref<Picture> iconImage;
    Ref<Label> titleText, descriptionText;
    Ref<SceneObject> line;  // from what stands above
    FIELDS(iconImage, titleText, descriptionText, line)

    void Initialize(BuildingEntity& building);
};

}  // namespace keepfront
