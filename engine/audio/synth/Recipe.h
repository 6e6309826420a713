#pragma once

#include "engine/audio/synth/Synth.h"

namespace keepfront::synth {

// A recipe is a list of layers; a layer has one source (tone, noise, struck, string), filters, one envelope.
// The same seed gives the same take.
Stereo Render(const Json& recipe, const Json& materials, const Note& note, uint64_t seed);
float RecipeLength(const Json& recipe);

}  // namespace keepfront::synth
