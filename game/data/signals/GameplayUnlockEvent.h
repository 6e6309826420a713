#pragma once

#include "engine/core/Enum.h"

namespace keepfront {

// Progress that unlocks and achievements count.
ENUM(GameplayUnlockEvent, None, OnEnemyDestroyed, OnBuildingDestroyed, OnRoundBegin, OnRoundEnd, OnWaveBegin,
     OnWaveEnd, OnExpeditionEnd, OnCurrencyGained, OnCurrencySpent, OnBuildingActivated,
     OnNeutralBuildingDiscovered, OnHPGained, OnDoctrineGained, OnBuildingPlaced, OnExpeditionLose,
     OnExpeditionWin, OnReroll, OnProductionGained, OnHQRepaired, AfterGenericUnlocks, OnSeeFoe = 22,
     OnSeeDoctrine, OnSeeWeapon, OnSeeBuilding)

}  // namespace keepfront
