#pragma once

#include "engine/core/Texts.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "ui/hud/placing/WorldAnchoredBox.h"

namespace keepfront {

// A box over a neutral building. Pointing at one doesn't open it: its panel and its range tell more.
class NeutralBuildingHelper final : public WorldAnchoredBox {
public:
    Ref<Label> titleLabel, descriptionLabel;
    LocalizedString activeDescriptionLocString, inactiveDescriptionLocString;
    FIELDS_OF(WorldAnchoredBox, titleLabel, descriptionLabel, activeDescriptionLocString,
              inactiveDescriptionLocString)

    void OnBuildingHoverIn(BuildingEntity&) {}
    void OnBuildingHoverOut(BuildingEntity&) {}
    void HideHelper() { SetVisible(false); }

protected:
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace keepfront
