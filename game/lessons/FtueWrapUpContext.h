#pragma once

#include "game/flow/run/GameOverViewData.h"
#include "game/lessons/BaseFtueContext.h"

namespace keepfront {

// After the fifth wave: the teacher has the last word, and the player is on his own.
class FtueWrapUpContext final : public BaseFtueContext {
public:
    using BaseFtueContext::BaseFtueContext;

    Routine ExecuteCode() override;
    void HandleFtueEvent(FtueEvent event, const std::vector<Boxed>& data) override;

private:
    std::optional<GameOverViewDataIn> gameOver;
};

}  // namespace keepfront
