/*
 * A second-order filter run sample by sample, whose state carries over between calls. Aim works
 * out the coefficients for a moment and must come before the first Pass.
 */
#pragma once

#include "engine/audio/synth/Synth.h"

namespace keepfront::synth {

// A state variable filter: stays calm while its frequency moves.
struct Filter {
    enum Kind { Low, High, Band } kind;
    Curve frequency;
    float q;
    float a1 = 0, a2 = 0, a3 = 0, first = 0, second = 0;

    void Aim(float time, float scale) {
        const float g = std::tan(Pi * std::clamp(frequency.At(time) * scale, 15.0f, 21000.0f) / Rate);
        a1 = 1 / (1 + g * (g + 1 / q)), a2 = g * a1, a3 = g * a2;
    }
    float Pass(float in) {
        const float rest = in - second, band = a1 * first + a2 * rest, low = second + a2 * first + a3 * rest;
        first = 2 * band - first, second = 2 * low - second;
        // Dividing the band by q keeps its peak at 1, however narrow it is.
        return kind == Low ? low : kind == Band ? band / q : in - band / q - low;
    }
};

}  // namespace keepfront::synth
