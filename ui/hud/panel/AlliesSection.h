#pragma once

#include "engine/core/Ordered.h"
#include "engine/scene/Template.h"
#include "engine/ui/Layout.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "ui/parts/cards/CharacterUI.h"

namespace keepfront {

// Whom a building sends out.
class AlliesSection : public UiBehaviour {
public:
    Ref<RectTransform> allyContainer;
    Ref<LayoutElement> window;  // where there are many, the player drags them past it
    Ref<Template> row;
    FIELDS(allyContainer, window, row)

    void UpdateAllySection(BuildingEntity& building);

    static OrderedSet<std::string> AlliesOf(BuildingEntity& building);

private:
    std::vector<Ref<CharacterUI>> allyUIs;
};

}  // namespace keepfront
