#pragma once

// What recipes are made of: one channel or two of samples, numbers that move, notes.

#include "engine/Common.h"

#include <nlohmann/json.hpp>

namespace keepfront::synth {

using Json = nlohmann::ordered_json;
using Samples = std::vector<float>;

constexpr float Rate = 48000;
constexpr float Pi = 3.14159265f;
constexpr int Step = 16;  // pitch and filters move every 16 samples

inline float Gain(float decibels) { return std::pow(10.0f, decibels / 20); }

struct Noise {
    uint64_t state;
    float Next() {  // -1 to 1
        state ^= state << 13, state ^= state >> 7, state ^= state << 17;
        return float(state >> 40) / (1 << 23) - 1;
    }
};

struct Stereo {
    Samples left, right;
    void Add(const Samples& from, size_t at, float toLeft, float toRight) {
        if (left.size() < at + from.size()) left.resize(at + from.size()), right.resize(at + from.size());
        for (size_t i = 0; i < from.size(); i++)
            left[at + i] += from[i] * toLeft, right[at + i] += from[i] * toRight;
    }
};

// A number in Hz, or a note such as "D4" or "Ab2".
float Frequency(const Json& value);

// "120" stays; "[190, 62, 0.03]" falls from 190 to 62 and is there after 0.03 s.
struct Curve {
    float from = 0, to = 0, seconds = 0;
    explicit operator bool() const { return from > 0; }
    float At(float time) const { return seconds > 0 ? to + (from - to) * std::exp(-5 * time / seconds) : to; }
    static Curve Of(const Json& layer, const char* name) {
        if (!layer.contains(name)) return {};
        const Json& value = layer[name];
        if (!value.is_array()) return {Frequency(value), Frequency(value), 0};
        return {Frequency(value.at(0)), Frequency(value.at(1)), value.at(2)};
    }
};

struct Pair {
    float first = 0, second = 0;
    static Pair Of(const Json& layer, const char* name) {
        if (!layer.contains(name)) return {};
        return {layer[name].at(0), layer[name].at(1)};
    }
};

// How the music plays a recipe: higher or lower, longer, softer.
struct Note {
    float transpose = 1, length = 0, strength = 1;
};

float Sine(float phase);

// Asked now and then by what takes long: whether nobody wants it any more.
using IsUnwanted = std::function<bool()>;

}  // namespace keepfront::synth
