#pragma once

#include "game/flow/run/MainLoopContext.h"

namespace keepfront {

struct TitleScreenContextData : GameContextData {
    MainLoopContextCompleteType CompleteType;  // of the run before
};

// The title: a new run, or the saved one.
class TitleScreenContext final : public GameContext<TitleScreenContextData, MainLoopContextCompleteData> {
public:
    using GameContext::GameContext;
    bool IsNewGame = true;
    Routine ExecuteCode() override;

private:
    bool isTitleOver = false;
};

}  // namespace keepfront
