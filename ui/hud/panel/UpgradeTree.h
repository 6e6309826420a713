#pragma once

#include "ui/hud/panel/UpgradeItemUI.h"
#include "ui/hud/panel/UpgradeItemUITooltip.h"
#include "ui/hud/panel/UpgradePath.h"
#include "ui/hud/panel/WeaponsSection.h"

namespace keepfront {

struct BuildingViewUpgradeLevel {
    Ref<UpgradeItemUI> itemA, itemB;
    FIELDS(itemA, itemB)
};

// The upgrades of a building: three levels of two options. A first press on an option explains it and shows
// on the board what it would change, a second one lets go of it. The lamp buys it, and so does a double
// click.
class UpgradeTree : public UiBehaviour {
public:
    std::vector<BuildingViewUpgradeLevel> upgradeLevels;
    Ref<UpgradePath> upgradePath;
    Ref<UpgradeItemUITooltip> upgradeTooltip;
    Ref<WeaponsSection> weapons;
    Ref<SceneObject> lockedGO;  // tells why the chosen option, or all beyond the first level, is locked
    Ref<Label> lockedText;
    Ref<SceneObject> oneOfRowGO;  // warns that the chosen option and its neighbour exclude each other
    LocalizedString advancedLockedText, advancedEndlessText, advancedOpensText, levelLockedText, inVainText,
        brokenText;
    FIELDS(upgradeLevels, upgradePath, upgradeTooltip, weapons, lockedGO, lockedText, oneOfRowGO,
           advancedLockedText, advancedEndlessText, advancedOpensText, levelLockedText, inVainText,
           brokenText)

    Event<bool> OnSelectionChanged;  // whether an option explains itself now
    Event<> OnPurchased;

    void Show(BuildingEntity* building);
    void UpdateUpgradeLevels();
    void LetGo();  // no option is chosen, and the board shows what the building itself reaches
    bool IsForSale() const { return upgradeTooltip->IsForSale(); }  // the lamp burns for it

protected:
    void OnWake() override;
    void OnUpdate() override;

private:
    Ref<BuildingEntity> building;
    Ref<UpgradeItemUI> upgradeItemUI;  // the chosen one
    bool isInspected = false;
    float sinceChoice = 0;  // real time

    void Unselect();
    BuildingUpgradeItemData* Selected() const;
    bool HasTree() const;
    void OnClickUpgradeButton(UpgradeItemUI& item);
    void Inspect(bool isBegun);
    void OnClickConfirmButton();
    void ExplainLock() const;
    float Done(const UnlockableConditionData& condition) const;
    static int32_t NextNews();
};

}  // namespace keepfront
