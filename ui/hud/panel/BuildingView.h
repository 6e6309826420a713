#pragma once

#include "engine/core/Texts.h"
#include "engine/ui/Layout.h"
#include "framework/messaging/MessageRelay.h"
#include "game/flow/placing/BuildingViewData.h"
#include "presentation/rendering/BlurProfile.h"
#include "ui/hud/panel/ActiveMods.h"
#include "ui/hud/panel/AlliesSection.h"
#include "ui/hud/panel/UpgradeTree.h"
#include "ui/toolkit/views/BasicView.h"

namespace keepfront {

// What the keys say that sell a building or take it back.
struct CustomSellLabel {
    LocalizedString localizedSellText, localizedCancelText;
    FIELDS(localizedSellText, localizedCancelText)
};

// The panel of the building that the player has selected: what it is and does, what it can become, what it
// brings when it is sold. Round the building, the board stays sharp.
class BuildingView : public BasicView, public IViewDataReceiver<BuildingViewData>, public IMessageObserver {
public:
    Ref<LayoutElement> panel;
    Ref<SceneObject> content;  // all of it but the key that hides it
    Ref<BlurProfile> blurProfile, headquartersBlurProfile;
    std::string openViewSound;

    Ref<Picture> neutralBuildingIcon;
    Ref<Label> buildingNameLabel, statsValueLabel, localizedTextHP;
    Ref<SceneObject> statsGO, hitPointsGO;

    // One of these at a time tells of the building; the tree's tooltip is the third.
    Ref<SceneObject> buildingDescriptionGO;
    Ref<ActiveMods> activeModSection;
    Ref<Label> buildingDescription, neutralBuildingDescriptionActive;
    LocalizedString activeDescriptionLocString, inactiveDescriptionLocString;
    Ref<BasePowerUI> basePowerSection;

    Ref<SceneObject> crew;  // allies and weapons stand in one row
    Ref<AlliesSection> alliesSection;
    Ref<WeaponsSection> weaponsSection;
    Ref<UpgradeTree> upgradePathSection;

    Ref<StyledButton> closeButton, sellButton, cancelButton, activeModButton;
    Ref<Label> sellValueLabel, cancelButtonLabel;
    CustomSellLabel defaultSellTexts;
    OrderedMap<std::string, CustomSellLabel> customSellTexts;  // by the building's type
    Ref<StyledToggle> peekUIToggle;
    FIELDS_OF(BasicView, panel, content, blurProfile, headquartersBlurProfile, openViewSound,
              neutralBuildingIcon, buildingNameLabel, statsValueLabel, localizedTextHP, statsGO, hitPointsGO,
              buildingDescriptionGO, activeModSection, buildingDescription, neutralBuildingDescriptionActive,
              activeDescriptionLocString, inactiveDescriptionLocString, basePowerSection, crew, alliesSection,
              weaponsSection, upgradePathSection, closeButton, sellButton, cancelButton, activeModButton,
              sellValueLabel, cancelButtonLabel, defaultSellTexts, customSellTexts, peekUIToggle)

    void SetViewData(const ViewData<BuildingViewData>& viewData) override;
    void Initialize(ViewActionComplete onInitializationComplete) override;
    void DestroyView() override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& arguments) override;
    bool Back() override;

    void UpdateSelectedBuilding(BuildingEntity* building);
    void CloseView();

protected:
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

private:
    static constexpr float updateTic = 2;  // seconds

    Ref<BuildingEntity> selectedBuilding;
    float timer = 0;
    bool blurScreen = false;
    bool isAwaited = false;  // the wave is over, and the run goes on when the panel closes

    enum class Told { Description, Upgrade, Mods };
    void Tell(Told what);
    void ShowBesidePanel(const BuildingEntity& building);
    void SetBlur(bool isOn);
    void Peek(bool isOn);
    void ShowWayOn();

    void UpdateData();
    void UpdateActiveMods();
    void UpdateHeaderSection();
    void UpdateStats();
    void ShowHPValues();
    void UpdateFooterSection();
    void FitPanel();
    const CustomSellLabel& SellTexts() const;
    void SellButtonClick();
    void CancelButtonClick();
};

}  // namespace keepfront
