#pragma once

#include "engine/ui/Label.h"
#include "framework/messaging/MessageRelay.h"
#include "ui/hud/threat/ThreatReportMarker.h"
#include "ui/hud/threat/ThreatReportMessageUI.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

class ThreatLevel;

// The key that counts the rounds and opens the threat report. A banner tells that somebody new is coming, or
// is here; a marker beside the key remembers it.
class ThreatReportUI : public UiBehaviour, public IMessageObserver {
public:
    Ref<StyledButton> button;
    Ref<Label> buttonLabel;
    Ref<ThreatReportMarker> warningMarker, incomingMarker;
    Ref<ThreatReportMessageUI> warningMessage, incomingMessage;
    FIELDS(button, buttonLabel, warningMarker, incomingMarker, warningMessage, incomingMessage)

    static void OpenThreatReport();  // or closes it

    void DisplayNewThreats(const ThreatLevel& level, bool isWarning);
    void HideMarkers();

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    std::vector<bool> threatLevelWarningEmitted;  // in this run, by threat

    void SetRoundManually();
    void OnThreatLevelEvaluated();
    void StopUIAnimations();
};

}  // namespace keepfront
