/*
 * Makes the raw sound of a layer by four methods: oscillators, noise, decaying modes and a plucked
 * delay loop. Each adds to the buffer it is given, so sources can be stacked, and draws its chance
 * from the caller's generator, so the order of draws is part of the result. Only the oscillators
 * follow a moving pitch; modes and strings take the curve's end value.
 */
#include "engine/audio/synth/Sources.h"

namespace keepfront::synth {

float Frequency(const Json& value) {
    if (value.is_number()) return value;
    const std::string note = value;
    if (note.size() < 2 || note[0] < 'A' || note[0] > 'G')
        throw std::runtime_error("'" + note + "' is no note");
    const int semitones[] = {9, 11, 0, 2, 4, 5, 7};
    const int sharp = note[1] == '#' ? 1 : note[1] == 'b' ? -1 : 0;
    const int octave = std::stoi(note.substr(sharp ? 2 : 1));
    return 440 * std::pow(2.0f, (semitones[note[0] - 'A'] + sharp + octave * 12 - 57) / 12.0f);
}

// The phase is in turns, not radians: 0.25 gives 1.
float Sine(float phase) {
    static const auto table = [] {
        // Two entries more than a turn: a tiny negative phase can round up to a whole turn, and
        // index 4096 then still needs a right neighbour.
        std::array<float, 4098> sines;
        for (int i = 0; i < 4098; i++) sines[i] = std::sin(i * 2 * Pi / 4096);
        return sines;
    }();
    const float place = (phase - std::floor(phase)) * 4096;
    const int index = int(place);
    return table[index] + (table[index + 1] - table[index]) * (place - index);
}

// Rounds the step of a saw or square, which would ring at wrong pitches.
static float Rounded(float phase, float step) {
    // Runs from -1 to 0 in the first step after the jump and from 0 to 1 in the last step before
    // it. Subtracted from a saw, it brings both sides of the jump to 0.
    if (phase < step) return phase = phase / step, phase + phase - phase * phase - 1;
    if (phase > 1 - step) return phase = (phase - 1) / step, phase * phase + phase + phase + 1;
    return 0;
}

void AddTone(Samples& out, const Json& layer, const Curve& pitch, Noise& random) {
    const char wave = std::string(layer["tone"])[1];  // sIne, tRiangle, sAw, sQuare
    const int voices = layer.value("voices", 1);
    const float detune = layer.value("detune", 8.0f);
    const Pair vibrato = Pair::Of(layer, "vibrato");
    const Json fm = layer.value("fm", Json::array({0, 0, 0}));
    const float ratio = fm[0], index = fm[1], fmTime = fm[2];
    for (int voice = 0; voice < voices; voice++) {
        // Three voices with a detune of 8 lie at -8, 0 and 8 cents, each off by up to 1.6. A
        // single voice skips the division by zero.
        const float cents =
            voices > 1 ? detune * (2.0f * voice / (voices - 1) - 1 + 0.2f * random.Next()) : 0;
        const float tuned = std::pow(2.0f, cents / 1200);
        float phase = voices > 1 ? std::abs(random.Next()) : 0, other = 0, step = 0, depth = 0;
        for (size_t i = 0; i < out.size(); i++) {
            if (i % Step == 0) {
                const float time = i / Rate;
                // The vibrato, a rate in Hz and a depth in cents, fades in over the first third of
                // a second.
                const float bend = vibrato.second * Sine(time * vibrato.first) * std::min(1.0f, time * 3);
                // The cap of 0.45 turns a sample, 21600 Hz, stays below half the rate and keeps
                // the two windows of Rounded apart.
                step =
                    std::min(0.45f, pitch.At(time) * tuned * (bend ? std::pow(2.0f, bend / 1200) : 1) / Rate);
                depth = index * (fmTime > 0 ? std::exp(-5 * time / fmTime) : 1);
            }
            float value;
            if (wave == 'i') {
                // `depth` is in radians, while Sine wants turns.
                value = Sine(phase + depth * Sine(other) / (2 * Pi));
                if ((other += step * ratio) >= 1) other -= std::floor(other);
            } else if (wave == 'r') {
                // A triangle has corners but no jumps, so it needs no rounding.
                value = 4 * std::abs(phase - 0.5f) - 1;
            } else if (wave == 'a') {
                value = 2 * phase - 1 - Rounded(phase, step);
            } else {
                // Half a turn away, so that the square's falling edge gets the same rounding as
                // its rising one.
                const float half = phase < 0.5f ? phase + 0.5f : phase - 0.5f;
                value = (phase < 0.5f ? 1 : -1) + Rounded(phase, step) - Rounded(half, step);
            }
            // Voices with unrelated phases add up in power: four of them play at half level each.
            out[i] += value / std::sqrt(float(voices));
            if ((phase += step) >= 1) phase -= 1;
        }
    }
}

void AddNoise(Samples& out, const Json& layer, Noise& random) {
    if (layer["noise"] == "white") {
        for (float& value : out) value += random.Next();
        return;
    }
    const float chance = layer.value("density", 200.0f) / Rate;  // "dust": single grains, so many a second
    // The size of a draw is spread evenly from 0 to 1, so it falls below `chance` that share of
    // the time: 200 grains a second is about 0.0042.
    for (float& value : out)
        if (std::abs(random.Next()) < chance) value += random.Next() * 3;
}

// A struck body rings in modes: each has a pitch (times the body's), a level in dB and a share of its decay.
void AddStruck(Samples& out, const Json& modes, const Curve& pitch, float decay, float soft, Noise& random) {
    for (const Json& mode : modes) {
        const float frequency = pitch.to * float(mode[0]) * (1 + 0.004f * random.Next());
        if (frequency > 18000) continue;
        // `soft` is in dB per octave above the body's pitch: at 6, a mode of 4 loses 12 dB.
        const float level = Gain(float(mode[1]) - soft * std::log2(std::max(1.0f, float(mode[0]))));
        const float turn = 2 * Pi * frequency / Rate,
                    shrink = std::exp(-6.9f / (decay * float(mode[2]) * Rate));
        // Turning and shrinking a point gives a decaying sine without calling sin for each sample.
        // exp(-6.9) is about 0.001, so the mode is 60 dB down after its decay. Starting at x = 0
        // avoids a click.
        const float c = std::cos(turn) * shrink, s = std::sin(turn) * shrink;
        float x = 0, y = level * (1 + 0.15f * random.Next());
        for (float& value : out) {
            value += x;
            const float next = x * c + y * s;
            y = y * c - x * s;
            x = next;
        }
    }
}

// A plucked string: a burst runs round a loop that dulls it. "string" is its brightness, 0 to 1.
void AddString(Samples& out, const Json& layer, const Curve& pitch, float decay, Noise& random) {
    const float bright = layer["string"];
    const float period = Rate / pitch.to, keep = std::exp(-6.9f / (decay * pitch.to));
    const float dull = 0.5f - 0.45f * bright;  // share of the neighbour in each round
    // The dulling filter itself delays by about `dull` samples, so the loop is shorter by that
    // much. At 440 Hz and brightness 0.5, 109.09 - 0.275 leaves 108 whole samples and a rest of
    // about 0.82, which the reads below interpolate.
    const float length = period - dull;
    const int whole = int(length);
    const float rest = length - whole;
    Samples loop(whole + 2);
    const size_t size = loop.size();
    float soft = 0;
    for (int i = 0; i < whole; i++) loop[i] = soft += (random.Next() - soft) * (0.15f + 0.75f * bright);
    // A constant offset would pass the dulling filter untouched and linger under the note, so it
    // is taken out.
    const float mean = std::accumulate(loop.begin(), loop.begin() + whole, 0.0f) / whole;
    for (int i = 0; i < whole; i++) loop[i] = (loop[i] - mean) * 2;
    float last = 0;
    size_t now = whole;
    for (float& value : out) {
        const float read =
            loop[(now + size - whole) % size] * (1 - rest) + loop[(now + size - whole - 1) % size] * rest;
        loop[now % size] = keep * ((1 - dull) * read + dull * last);
        last = read;
        value += read;
        now++;
    }
}

}  // namespace keepfront::synth
