#pragma once

#include "framework/messaging/MessageRelay.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

class BuildingEntity;

// The keys with which the player turns the building in his hand, leaves it there, or puts it back.
class BuildingPlacementHelper : public UiBehaviour, public IMessageObserver {
public:
    Ref<SceneObject> confirmCancelButtonsParent;
    Ref<StyledButton> confirmButton;
    FIELDS(confirmCancelButtonsParent, confirmButton)
    ACTIONS(OnBuildingPlacementConfirmed, OnBuildingPlacementRotate, OnBuildingPlacementCancel)

    void OnBuildingPlacementConfirmed();
    void OnBuildingPlacementRotate();
    void OnBuildingPlacementCancel();
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Ref<BuildingEntity> currentBuilding;
    bool blockOptions = false;  // a lesson shows the keys when their time has come
};

}  // namespace keepfront
