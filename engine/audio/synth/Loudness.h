#pragma once

#include "engine/audio/synth/Synth.h"

namespace keepfront::synth {

// After ITU-R BS.1770: the loudest 0.4 s, in LUFS.
double LoudestMoment(const Stereo& sound, float seconds = 0.4f);
void Scale(Stereo& sound, float gain);

}  // namespace keepfront::synth
