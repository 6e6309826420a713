/*
 * Declares a view that gets its zone data first, then listens to the message relay from Initialize
 * until it is destroyed. Whether confirmCancelParent is active is the state that the camera's
 * handlers, the actions and IsConfirmCancelVisible share.
 */
#pragma once

#include "framework/messaging/MessageRelay.h"
#include "game/flow/placing/PlaceTheNewZoneContext.h"
#include "ui/toolkit/controls/StyledControls.h"
#include "ui/toolkit/views/BasicView.h"

namespace keepfront {

// While the player lays a zone: turn it, leave it there, look at the cards, ask for another one.
class ZoneExpansionView : public BasicView,
                          public IViewDataReceiver<ZoneExpansionViewData>,
                          public IMessageObserver {
public:
    Ref<SceneObject> rerollButton, tunnelMessage, confirmCancelParent, cancelButton;
    Ref<StyledButton> confirmButton;
    FIELDS_OF(BasicView, rerollButton, tunnelMessage, confirmCancelParent, cancelButton, confirmButton)
    ACTIONS(OnRotate, OnConfirm, OnCancel)

    void SetViewData(const ViewData<ZoneExpansionViewData>& viewData) override { data = viewData; }
    void Initialize(ViewActionComplete onInitializationComplete) override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

    // False while the camera is moving to the zone, and after a confirm or cancel until the camera
    // reports its next stop.
    bool IsConfirmCancelVisible() const { return confirmCancelParent->IsActive(); }

    void OnRotate();
    void OnConfirm();
    void OnCancel();

protected:
    // Takes back the registration made in Initialize, so that the relay doesn't call a view that
    // is gone.
    void OnDestroy() override { MessageRelay::UnregisterFromAll(this); }

private:
    ZoneExpansionViewData data;

    void MoveTargetToZoneStart();
};

}  // namespace keepfront
