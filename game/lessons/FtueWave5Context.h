#pragma once

#include "game/lessons/BaseFtueContext.h"

namespace keepfront {

// The fifth wave: a word before the large ones come.
class FtueWave5Context final : public BaseFtueContext {
public:
    using BaseFtueContext::BaseFtueContext;

    Routine ExecuteCode() override;
    void FtueStop() override;
    void HandleFtueEvent(FtueEvent event, const std::vector<Boxed>& data) override;
    Routine HandleFtueEventTask(FtueEvent event, const std::vector<Boxed>& data) override;

private:
    bool isIntroduced = false;
};

}  // namespace keepfront
