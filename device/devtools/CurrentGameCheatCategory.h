#pragma once

#include "device/devtools/Cheat.h"

namespace keepfront {

// Short cuts in the run in progress.
class CurrentGameCheatCategory final : public ICheatCategory {
public:
    CurrentGameCheatCategory();
    std::string Name() const override { return "Current Game"; }
};

}  // namespace keepfront
