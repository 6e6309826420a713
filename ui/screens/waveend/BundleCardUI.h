#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Plate.h"
#include "game/rewards/BundleCard.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

class BuildingData;
class SkillData;

// One reward in a crate: a blueprint and a doctrine on a printed card, stores as a number.
class BundleCardItemUI : public UiBehaviour {
public:
    Ref<Plate> background, medal;
    Ref<Label> typeLabel, titleField, descriptionField, quantityField;
    Ref<Picture> buildingIcon, medalIcon, currencyIcon;
    Ref<Strokes> rarityIcon;
    FIELDS(background, medal, typeLabel, titleField, descriptionField, quantityField, buildingIcon, medalIcon,
           currencyIcon, rarityIcon)

    void Initialize(const BundleCardItem& item);

private:
    void ShowBlueprint(const BlueprintData& blueprint);
    void ShowDoctrine(const SkillData& skill);
    void ShowStores(const BundleCardItem& item);
    void ShowRarity(int32_t rarityIndex);
};

// A crate that the player can take, with all that lies in it.
class BundleCardUI : public UiBehaviour {
public:
    Ref<StyledButton> button;
    Ref<RectTransform> container;
    FIELDS(button, container)

    void Initialize(const BundleCard& card, std::function<void()> onCardPick);
    void BlockButtonInteraction() { button->SetInteractable(false); }
};

}  // namespace keepfront
