/*
 * Fetches the log's component and finds the entry of the round being played.
 */
#include "game/meta/ExtendedLogSaveDataService.h"

#include "framework/save/SaveSystem.h"
#include "game/data/signals/RunningGame.h"

namespace keepfront {

Routine ExtendedLogSaveDataService::Initialize(const Dependencies&) {
    log = SaveSystem::GetComponent<ExtendedLogSaveComponent>();
    co_await NextFrame{};
}

RoundLogEntry& ExtendedLogSaveDataService::CurrentRound() const {
    // The first request in a round creates its empty entry.
    return ExtendedLogSaveData().RoundsLogEntry[RunningGame::Get().roundIndex()];
}

}  // namespace keepfront
