#pragma once

#include "engine/audio/synth/Synth.h"

namespace keepfront::synth {

// The sources of a layer. Each adds its sound to `out`.
void AddTone(Samples& out, const Json& layer, const Curve& pitch, Noise& random);
void AddNoise(Samples& out, const Json& layer, Noise& random);
void AddStruck(Samples& out, const Json& modes, const Curve& pitch, float decay, float soft, Noise& random);
void AddString(Samples& out, const Json& layer, const Curve& pitch, float decay, Noise& random);

}  // namespace keepfront::synth
