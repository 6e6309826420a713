/*
 * Declares a lesson whose private routines are run in turn by ExecuteCode and wait for flags that
 * its event and message handlers set.
 */
#pragma once

#include "game/lessons/BaseFtueContext.h"

namespace keepfront {

// The second wave: new land, and an upgrade of the headquarters.
class FtueWave2Context final : public BaseFtueContext {
public:
    using BaseFtueContext::BaseFtueContext;

    Routine ExecuteCode() override;
    void FtueStop() override;
    Routine HandleFtueEventTask(FtueEvent event, const std::vector<Boxed>& data) override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;
    void GetZoneExcludeShapes(OrderedSet<ZoneShape>& excludeShapes) override;

private:
    // Both go from false to true once and are not reset within a lesson.
    bool isExplained = false, isUpgradeBought = false;

    Routine ZoneTutorial();
    Routine UpgradeTutorial();
    Routine SelectTheHeadquarters();
    Routine BuyAnUpgrade();
    Routine TakeADoctrine();
};

}  // namespace keepfront
