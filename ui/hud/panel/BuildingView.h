#pragma once

#include "engine/core/Texts.h"
#include "framework/messaging/MessageRelay.h"
#include "game/flow/placing/BuildingViewData.h"
#include "ui/hud/panel/UpgradeItemUI.h"
#include "ui/toolkit/views/BasicView.h"

namespace keepfront {

// The panel of the building that the player has selected: what it is, what it can become, what it brings when
// it is sold. A first press on an upgrade explains it, the lamp buys it.
class BuildingView : public BasicView, public IViewDataReceiver<BuildingViewData>, public IMessageObserver {
public:
    Ref<Label> buildingNameLabel, buildingDescription;
    std::vector<Ref<UpgradeItemUI>> upgradeItems;  // A and B of the first level, then of the next
    Ref<StyledButton> confirmButton, sellButton, closeButton;
    Ref<Label> confirmLabel, sellValueLabel;
    LocalizedString confirmText, sellText;
    FIELDS_OF(BasicView, buildingNameLabel, buildingDescription, upgradeItems, confirmButton, sellButton,
              closeButton, confirmLabel, sellValueLabel, confirmText, sellText)

    // Also for another building, while the panel is open.
    void SetViewData(const ViewData<BuildingViewData>& viewData) override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& arguments) override;
    bool Back() override;
    void CloseView();

protected:
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

private:
    Ref<BuildingEntity> selectedBuilding;
    int32_t selectedItem = -1;  // among upgradeItems

    const BuildingUpgradeItemData* Option(int32_t item) const;
    void Select(int32_t item);
    void UpdateData();
    void Explain();
    void Buy();
    void Sell();
};

}  // namespace keepfront
