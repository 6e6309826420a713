/*
 * Joins the threat list, the win condition and the close button into one view that follows the run
 * through messages. SetBlocked holds back the button, Back and those messages, though a direct
 * call to CloseView still closes it.
 */
#pragma once

#include "engine/core/Texts.h"
#include "framework/messaging/MessageRelay.h"
#include "ui/hud/threat/ThreatLevels.h"
#include "ui/toolkit/views/BasicView.h"

namespace keepfront {

// Who comes in this run, and from which wave on.
class ThreatReportView : public BasicView, public IMessageObserver {
public:
    Ref<ThreatLevels> threatLevels;
    Ref<StyledButton> closeButton;
    Ref<Label> winConditionText;
    LocalizedString winCondition, endlessCondition;
    FIELDS_OF(BasicView, threatLevels, closeButton, winConditionText, winCondition, endlessCondition)

    void Initialize(ViewActionComplete onInitializationComplete) override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;
    bool Back() override;

    void CloseView();
    void SetBlocked(bool value);  // while a lesson explains it

protected:
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    // Kept apart from the button's state because HandleMessage closes the view without the button.
    bool isBlocked = false;
};

}  // namespace keepfront
