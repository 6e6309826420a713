#pragma once

#include "game/lessons/BaseFtueContext.h"

namespace keepfront {

// The third wave: the report on who is still to come.
class FtueThreatTutorialContext final : public BaseFtueContext {
public:
    using BaseFtueContext::BaseFtueContext;

    Routine ExecuteCode() override;
    void FtueStop() override;
    void HandleFtueEvent(FtueEvent event, const std::vector<Boxed>& data) override;

private:
    bool isThreatTapped = false;

    Routine ThreatReportTutorial();
    Routine ReadTheReport();
};

}  // namespace keepfront
