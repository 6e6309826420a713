#pragma once

#include "game/flow/run/MainLoopContext.h"

namespace keepfront {

// The player chooses a hero and a difficulty. The window writes them where the run will look for them: into
// the global settings and the round service.
class CharacterSelectionContext final : public GameContext<GameContextData, MainLoopContextCompleteData> {
public:
    using GameContext::GameContext;
    bool BackToTitleScreen() const { return backToTitleScreen; }
    Routine ExecuteCode() override;

private:
    bool backToTitleScreen = false, isCustomizeOver = false;
};

}  // namespace keepfront
