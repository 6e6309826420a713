#pragma once

#include "engine/core/Texts.h"
#include "engine/ui/Label.h"
#include "game/data/fighters/BuildingUpgradeItemData.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

class BuildingEntity;

// Explains the chosen upgrade, and has the lamp that buys it.
class UpgradeItemUITooltip : public UiBehaviour {
public:
    Ref<Label> name, description, buttonText;
    Ref<SceneObject> descriptionGO;
    Ref<StyledButton> confirmButton;
    LocalizedString confirmText;
    FIELDS(name, description, buttonText, descriptionGO, confirmButton, confirmText)

    Event<> OnClickConfirm;

    void SetDescriptionVisible(bool isVisible);
    void SetData(const BuildingUpgradeItemData& item, BuildingEntity& building);
    bool IsForSale() const { return confirmButton->GetObject().IsActive(); }

    // A line for each sentence.
    static std::string BulletList(std::string_view text);

protected:
    void OnWake() override;
};

}  // namespace keepfront
