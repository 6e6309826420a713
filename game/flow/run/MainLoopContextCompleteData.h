/*
 * Carries the outcome of the main loop to whoever started it: win or loss, the player's choice at
 * the end, and whether the lessons were active.
 */
#pragma once

#include "engine/core/Enum.h"
#include "game/flow/GameContext.h"

namespace keepfront {

ENUM(MainLoopContextCompleteType, Win, Lose, Canceled)

struct MainLoopContextCompleteData : GameContextData {
    // None means that no answer has come yet; GameOver waits as long as it stands.
    enum class ContinueStatus : int32_t { None, ContinueEndlessMode, Retry, Quit, ReturnToTitleScreen };

    MainLoopContextCompleteType CompleteType = MainLoopContextCompleteType::Canceled;
    ContinueStatus SelectedContinueStatus = ContinueStatus::None;
    bool ComesFromFTUE = false;
};
using ContinueStatus = MainLoopContextCompleteData::ContinueStatus;

}  // namespace keepfront
