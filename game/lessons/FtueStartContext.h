#pragma once

#include "game/lessons/BaseFtueContext.h"

namespace keepfront {

// Before the first round: chooses the run, its board and its hero. It ends when the first land is dealt.
class FtueStartContext final : public BaseFtueContext {
public:
    using BaseFtueContext::BaseFtueContext;

    Routine ExecuteCode() override;
    void HandleFtueEvent(FtueEvent event, const std::vector<Boxed>& data) override;
    Routine HandleFtueEventTask(FtueEvent event, const std::vector<Boxed>& data) override;
    void GetZoneExcludeShapes(OrderedSet<ZoneShape>& excludeShapes) override;

private:
    bool excludesShapeHappen = false;
};

}  // namespace keepfront
