#pragma once

#include "engine/core/Texts.h"
#include "game/data/effects/GameEffectData.h"
#include "game/data/effects/GameEffectValue.h"
#include "game/data/effects/IGameEffectParent.h"
#include "game/data/ids/CurrencyType.h"

#include <memory>

namespace keepfront {

// How the two options of a level combine: both may be bought, or one closes the other.
ENUM(UpgradePathType, AND, OR)
ENUM(UpgradeItemState, Disabled, Locked, NotEnoughCurrency, Unlocked, Purchased)

// Effects that a building gains, and how the player is told of them.
class BuildingUpgradeData : public IGameEffectParent {
public:
    GameEffectList effects;
    std::string iconSprite;
    LocalizedString titleLocString, descriptionLocString;
    bool displayIconInBuildingView = true;  // among the building's active modifiers
    FIELDS(effects, iconSprite, titleLocString, descriptionLocString, displayIconInBuildingView)

    std::string GetGameEffectParentTitle() const override { return titleLocString.Text(); }
    std::string GetGameEffectParentDescription() const override { return descriptionLocString.Text(); }
    std::string GetGameEffectParentIcon() const override { return iconSprite; }
};

}  // namespace keepfront
