#pragma once

#include "game/data/effects/GameEffectData.h"

namespace keepfront {

class CharacterData;
class GameEntity;

// Whether an effect would change nothing in this run: what it switches on is on already for all whom it
// means, the value that it changes has come to its end with each of them, or no wave is left for which it
// would help. An upgrade's own effects mean its building.
bool IsInVain(const GameEffectData& effect, GameEntity* owner = nullptr);
bool AreInVain(const GameEffectList& effects, GameEntity* owner = nullptr);  // all; none do something else
// Whether it takes something: less of what is good, or more of what isn't.
bool IsDrawback(const GameEffectData& effect);
// Whether it is about foes of whom none will come in this run, or counts battlefronts that there can't be.
// That is asked of what is on offer. What a tower can learn stands in its tree in any run.
bool IsForNobody(const GameEffectData& effect);
// Whether a foe like this may still come. Whoever sends them takes the question over.
using FoeTest = std::function<bool(const CharacterData&)>;
std::function<bool(const FoeTest& isLikeThis)>& WillCome();
// Whether they are in vain, once the others are in force.
bool AreInVainBeside(const GameEffectList& effects, const GameEffectList& others);

}  // namespace keepfront
