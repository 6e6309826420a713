/*
 * A stereo reverb built as a feedback network: short allpasses smear the input, sixteen delay
 * lines store it, and what leaves them is damped, mixed and fed back. Pass takes one frame at a
 * time and replaces it with the reverberation alone, so the caller adds the dry sound. One array
 * holds the places in all ring buffers, the long lines first.
 */
#pragma once

#include "engine/audio/synth/Synth.h"

namespace keepfront::synth {

// The room that all sounds share: one reverb for everything.
class Fog {
public:
    Fog(float decay, float dark) : dull(std::exp(-2 * Pi * dark / Rate)) {
        for (int i = 0; i < Lines; i++) {
            const float seconds =
                0.031f * std::pow(3.7f, i / (Lines - 1.0f));  // 31 to 115 ms, in even steps to the ear
            // Each line loses 60 dB in the time of the decay, whatever its length: 0.1 s with a
            // decay of 2 s keeps 0.71 a round.
            lines[i].resize(size_t(seconds * Rate) | 1), keep[i] = std::pow(10.0f, -3 * seconds / decay);
        }
        const float milliseconds[] = {4.7f, 7.9f, 11.3f, 16.1f, 5.3f, 8.5f, 12.1f, 15.7f};
        for (int i = 0; i < 8; i++) blur[i].resize(size_t(milliseconds[i] * Rate / 1000) | 1);
    }
    void Pass(float& left, float& right) {
        float in[2] = {left, right};
        for (int i = 0; i < 8; i++) {  // four short allpasses on each side make a puff of every click
            float& old = blur[i][places[Lines + i]];
            const float out = old - 0.6f * in[i / 4];
            old = in[i / 4] + 0.6f * out;
            in[i / 4] = out;
            if (++places[Lines + i] == blur[i].size()) places[Lines + i] = 0;
        }
        float out[Lines];
        for (int i = 0; i < Lines; i++) {
            const float old = lines[i][places[i]];
            damp[i] = old + (damp[i] - old) * dull;
            out[i] = damp[i] * keep[i];
        }
        left = right = 0;
        for (int i = 0; i < Lines; i++) (i % 2 ? right : left) += i / 2 % 2 ? -out[i] : out[i];
        for (int half = 1; half < Lines; half *= 2)  // every line feeds all others (Hadamard)
            for (int i = 0; i < Lines; i++)
                if (!(i & half)) {
                    const float a = out[i], b = out[i + half];
                    out[i] = a + b, out[i + half] = a - b;
                }
        for (int i = 0; i < Lines; i++) {
            // The mixing above makes the signal 4 times as large, the root of 16 lines, and 0.25
            // takes that back. With another number of lines, which must be a power of two, the
            // echo would grow or die too soon.
            lines[i][places[i]] = in[i % 2] + out[i] * 0.25f;
            if (++places[i] == lines[i].size()) places[i] = 0;
        }
        left *= 0.35f, right *= 0.35f;
    }

private:
    static constexpr int Lines = 16;
    std::array<Samples, Lines> lines;
    std::array<Samples, 8> blur;
    std::array<float, Lines> keep{}, damp{};
    std::array<size_t, Lines + 8> places{};
    float dull;
};

}  // namespace keepfront::synth
