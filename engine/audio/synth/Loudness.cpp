/*
 * Measures loudness by passing each side through two filters in a row, adding the squares of both
 * sides and sliding a window over them.
 */
#include "engine/audio/synth/Loudness.h"

namespace keepfront::synth {

double LoudestMoment(const Stereo& sound, float seconds) {
    // One window longer than the sound, so a short one is measured as if silence followed.
    std::vector<double> power(sound.left.size() + size_t(seconds * Rate));
    for (const Samples* side : {&sound.left, &sound.right}) {
        double a = 0, b = 0, c = 0, d = 0;
        for (size_t i = 0; i < side->size(); i++) {
            const double x = (*side)[i], y = 1.53512485958697 * x + a;
            a = -2.69169618940638 * x + 1.69065929318241 * y + b,
            b = 1.19839281085285 * x - 0.73248077421585 * y;
            const double z = y + c;
            c = -2 * y + 1.99004745483398 * z + d, d = y - 0.99007225036621 * z;
            power[i] += z * z;
        }
    }
    // The small floor keeps the logarithm finite for silence.
    double sum = 0, most = 1e-12;
    const size_t window = size_t(seconds * Rate);
    for (size_t i = 0; i < power.size(); i++) {
        sum += power[i] - (i >= window ? power[i - window] : 0);
        most = std::max(most, sum);
    }
    return -0.691 + 10 * std::log10(most / window);
}

void Scale(Stereo& sound, float gain) {
    for (Samples* side : {&sound.left, &sound.right})
        for (float& value : *side) value *= gain;
}

}  // namespace keepfront::synth
