#pragma once

#include "engine/core/Json.h"

namespace keepfront {

struct GameEffectData;

// Reads an effect that is written in one line:
//
//     "CB01: rate+15% per beside(CB01)"
//     "supply-8 @RoundBegin"
//
// Whom it reaches, what it does and by how much, when and how often. What each word means stands in
// content/effects.json, as the piece of a GameEffectData that it contributes.
void ReadEffectNotation(const JsonReader& from, GameEffectData& effect);

}  // namespace keepfront
