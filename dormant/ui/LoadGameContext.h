#pragma once

#include "game/flow/run/MainLoopContext.h"

namespace keepfront {

struct BasicWindowDataOut;

// Asks whether the saved run goes on.
class LoadGameContext final : public GameContext<GameContextData, MainLoopContextCompleteData> {
public:
    bool ContinueGame() const { return willContinueGame; }
    Routine ExecuteCode() override;

private:
    bool willContinueGame = false, isLoadingOver = false;

    void OnContinueViewClose(const BasicWindowDataOut& answer);
};

}  // namespace keepfront
