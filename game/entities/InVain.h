#pragma once

#include "game/data/effects/GameEffectData.h"

namespace keepfront {

class GameEntity;

// Whether an effect would change nothing in this run: what it switches on is on already for all whom it
// means, the value that it changes has come to its end with each of them, or no wave is left for which it
// would help. An upgrade's own effects mean its building.
bool IsInVain(const GameEffectData& effect, GameEntity* owner = nullptr);
bool AreInVain(const GameEffectList& effects, GameEntity* owner = nullptr);  // all; none do something else
// The same, once the others are in force.
bool AreInVainBeside(const GameEffectList& effects, const GameEffectList& others);

}  // namespace keepfront
