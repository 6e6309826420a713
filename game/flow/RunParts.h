#pragma once

// Short names for whom the flow of a run asks all the time.

#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/entities/EntityManager.h"
#include "game/flow/GameRoundService.h"
#include "game/meta/ProgressDataService.h"

namespace keepfront {

inline GameRoundService& Round() { return Services::GameRoundService(); }
inline EntityManager& Entities() { return *EntityManager::Instance(); }
inline ZoneManager& Zones() { return *ZoneManager::Instance(); }
inline ProgressDataService& Saves() { return Services::ProgressDataService(); }
inline ProgressSaveData& Save() { return Saves().ProgressSaveData(); }

}  // namespace keepfront
