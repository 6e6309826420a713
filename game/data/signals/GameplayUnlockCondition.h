#pragma once

#include "engine/core/Enum.h"

namespace keepfront {

// What a condition of an unlock measures.
ENUM(GameplayUnlockCondition, None, DifficultyLevel, HPLevel = 3, DoctrinesOwned, BuildingsOwned, Production,
     HQAdjacentBuildings = 8, CurrencyType, BuildingType, EnemyType, NeutralBuildingType, Hero, Wave,
     RepairedAmount, DoctrineType, VictoryCount)

}  // namespace keepfront
