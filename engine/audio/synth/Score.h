#pragma once

#include "engine/audio/synth/Synth.h"

namespace keepfront::synth {

// One layer of a piece of music. Empty when the piece has no such layer. What rings past the end rings on at
// the start.
Stereo RenderScore(const Json& score, const std::string& layer, const Json& materials,
                   const Json& instruments, const IsUnwanted& isUnwanted);
float ScoreLength(const Json& score);

// Raises an error that says what the piece gets wrong.
void CheckScore(const Json& score, const Json& instruments);

}  // namespace keepfront::synth
