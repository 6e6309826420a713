#pragma once

#include "game/data/effects/GameEffectData.h"

namespace keepfront {

// Whether an effect would change nothing in this run: what it switches on is on already for all whom it
// means, it lowers a price that goes no lower, or no wave is left for which it would help.
bool IsInVain(const GameEffectData& effect);
bool AreInVain(const GameEffectList& effects);  // all of them; who has none does something else
// The same, once the others are in force.
bool AreInVainBeside(const GameEffectList& effects, const GameEffectList& others);

}  // namespace keepfront
