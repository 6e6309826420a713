#pragma once

#include "game/lessons/BaseFtueContext.h"

namespace keepfront {

// The fourth wave: a zone that nobody wants, and another one in its place.
class FtueRerollTutorialContext final : public BaseFtueContext {
public:
    using BaseFtueContext::BaseFtueContext;

    Routine ExecuteCode() override;
    void FtueStop() override;
    void HandleFtueEvent(FtueEvent event, const std::vector<Boxed>& data) override;
    void GetZoneExcludeShapes(OrderedSet<ZoneShape>& excludeShapes) override;

private:
    bool rerollStarted = false, rerollPressed = false;

    Routine RerollTutorial();
};

}  // namespace keepfront
