#pragma once

#include "engine/core/Ordered.h"
#include "engine/scene/Template.h"
#include "game/entities/BuildingEntity.h"
#include "ui/toolkit/cards/CharacterUI.h"

namespace keepfront {

// Whom a building sends out.
class AlliesSection : public UiBehaviour {
public:
    Ref<RectTransform> allyContainer;
    Ref<Template> row;
    FIELDS(allyContainer, row)

    void UpdateAllySection(BuildingEntity& building);
    bool IsEmpty() const { return !GetObject().IsSelfActive(); }

    static OrderedSet<std::string> AlliesOf(BuildingEntity& building);

private:
    std::vector<Ref<CharacterUI>> allyUIs;
};

}  // namespace keepfront
