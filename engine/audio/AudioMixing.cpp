/*
 * Turns the playing voices into interleaved stereo, a block at a time, or merely lets their time
 * pass when nobody listens. A block first moves the clock and the parameters, then the ducking,
 * then adds up the voices, which leave a share in the send buffers; reverb and limiter come last,
 * since they need the finished sum. A sound without a family counts as music here: it goes round,
 * has layers and waits for its samples. The steps below Render and Advance expect the mutex to be
 * held already.
 */
#include "engine/audio/AudioMixer.h"

namespace keepfront {

// Music in a loop plays on past its end, see Play. Everything else leaves.
void AudioMixer::MoveOn(Playing& voice, size_t frames) {
    if (voice.isPaused) return;
    voice.position += voice.step * static_cast<double>(frames);
    const auto length = static_cast<double>(Length(voice));
    if (voice.position < length) return;
    // The grace for music is 9600 samples past its length at 48000 a second; a sound with a family
    // is marked as soon as it reaches its last sample.
    if (voice.sound->family || voice.position > length + 0.2 * Rate) voice.isEnding = true;
}

// Without listeners only time passes.
void AudioMixer::Advance(float seconds) {
    if (recorder) {
        // Two floats for each frame: 0.01 s gives 480 frames and 960 floats. Render locks the
        // mutex itself, so this branch has to return before the lock below is taken.
        recorded.resize(static_cast<size_t>(std::lround(seconds * Rate)) * 2);
        Render(recorded);
        return recorder(recorded);
    }
    std::scoped_lock lock(mutex);
    clock += seconds;
    MoveParameters(seconds);
    for (Playing& voice : voices) {
        if (!voice.sound) continue;
        MoveOn(voice, static_cast<size_t>(std::lround(seconds * Rate)));
        if (voice.isEnding) Release(voice);
    }
}

void AudioMixer::Render(std::span<float> out) {
    std::ranges::fill(out, 0.0f);
    while (!out.empty()) {
        // Block counts frames and the span counts floats. The send buffers hold just Block frames,
        // so no longer piece may reach MixBlock.
        const size_t now = std::min<size_t>(out.size(), 2 * Block);
        std::scoped_lock lock(mutex);  // for a block at a time: the game hardly ever waits
        MixBlock(out.first(now));
        out = out.subspan(now);
    }
}

void AudioMixer::MixBlock(std::span<float> out) {
    const float seconds = static_cast<float>(out.size() / 2) / Rate;
    clock += seconds;
    MoveParameters(seconds);

    // The strongest signal wins, they don't add up: -6 and -4 dB press by 6. One that still waits
    // for its delay counts too, and the last quarter of a sound doesn't, so the rest comes back
    // while it fades out.
    float pressed = 0;  // by the signals, in dB
    for (const Playing& voice : voices) {
        if (voice.sound && voice.sound->family && !voice.isEnding && !voice.isSilent &&
            voice.position < 0.75 * static_cast<double>(Length(voice)))
            pressed = std::min(pressed, voice.sound->family->duck);
    }
    const float target = synth::Gain(pressed);
    // The exponential makes the speed independent of the block's length. A full block, 5.3 ms,
    // closes about 16% of the gap on the way down and 5% on the way up.
    duck += (target - duck) * (1 - std::exp(-seconds / (target < duck ? 0.03f : 0.1f)));

    for (Playing& voice : voices) {
        if (voice.sound) Mix(voice, out, duck);
    }
    AddFog(out);
    Limit(out);
}

void AudioMixer::Mix(Playing& voice, std::span<float> out, float ducked) {
    const size_t frames = out.size() / 2;
    const bool isMusic = !voice.sound->family;
    if (voice.isSilent && isMusic && voice.sound->isReady) voice.isSilent = false, voice.position = 0;
    if (voice.isSilent) {  // its samples weren't there in time: music waits for them, a shot is past
        if (!isMusic) MoveOn(voice, frames);
        if (voice.isEnding) Release(voice);
        return;
    }

    const bool rests = voice.isEnding || voice.isPaused;
    float target = rests ? 0 : voice.volume * voice.level * GroupGain(voice.group);
    // A sound that ducks others is not ducked itself, and neither are the signals of the
    // interface.
    if (isMusic || voice.sound->family->duck == 0) target *= voice.group == AudioGroup::UISounds ? 1 : ducked;
    bool isHeard = false;
    for (size_t layer = 0; layer < (isMusic ? static_cast<size_t>(voice.sound->layers) : 1); layer++) {
        // The layers above the first take their gain from parameters 3 and 4, so the order of that
        // list matters.
        const float own = layer == 0 ? target : target * parameters[2 + layer].gain;
        // Without this the first block would start from an old gain and blur the attack.
        if (voice.isNew) voice.gain[layer] = own;
        const std::vector<int16_t>& samples = voice.sound->takes[isMusic ? layer : voice.take];
        if (own > 0 || voice.gain[layer] > 1e-4f) {
            MixTake(voice, samples, layer, own, out);
            isHeard = true;
        }
    }
    voice.isNew = false;
    if (!rests || isHeard) {
        // MoveOn ignores a paused voice, so the flag is lifted for as long as the fade is heard.
        // After that the position stands still.
        const bool paused = std::exchange(voice.isPaused, false);  // it still fades
        MoveOn(voice, frames);
        voice.isPaused = paused;
    }
    if (voice.isEnding && !isHeard) Release(voice);
}

void AudioMixer::MixTake(Playing& voice, std::span<const int16_t> samples, size_t layer, float target,
                         std::span<float> out) {
    const size_t frames = out.size() / 2, length = samples.size() / 2;
    // Interpolation needs two frames, and with a length of 0 the loop that wraps the place would
    // never end.
    if (length < 2) return;
    const bool isRound = !voice.sound->family;
    float& gain = voice.gain[layer];
    // Each block closes most of the gap: steps of the volume are heard as slopes.
    const float goal = std::abs(target - gain) < 1e-4f
                           ? target
                           : gain + (target - gain) * (isRound && voice.isEnding ? 0.03f : 0.5f);
    // Halving takes a gain of 1 below 1e-4 in 14 blocks, about 75 ms; ending music closes only 3%
    // a block and needs some 1.6 s. The division by 32768 brings 16-bit samples to the range from
    // -1 to 1.
    const float slope = (goal - gain) / static_cast<float>(frames) / 32768;
    float loud = gain / 32768;
    float left = voice.heldLeft, right = voice.heldRight;
    const float dull = voice.dull, toLeft = voice.left, toRight = voice.right, toFog = voice.fog;
    double position = voice.position;
    for (size_t i = 0; i < frames; i++, position += voice.step, loud += slope) {
        if (position < 0) continue;
        auto place = static_cast<size_t>(position);
        const float part = static_cast<float>(position - static_cast<double>(place));
        while (isRound && place >= length)
            place -= length;  // a short one goes round more than once while it fades
        if (place + 1 >= length && !isRound) break;
        // In a round the neighbour of the last frame is the first one, so the seam is interpolated
        // like any other spot.
        const int16_t *a = &samples[2 * place], *b = place + 1 < length ? a + 2 : samples.data();
        const float l = static_cast<float>(a[0]) + part * static_cast<float>(b[0] - a[0]);
        const float r = static_cast<float>(a[1]) + part * static_cast<float>(b[1] - a[1]);
        left = l + dull * (left - l), right = r + dull * (right - r);
        const float outLeft = left * loud * toLeft, outRight = right * loud * toRight;
        out[2 * i] += outLeft, out[2 * i + 1] += outRight;
        if (toFog > 0) sendLeft[i] += outLeft * toFog, sendRight[i] += outRight * toFog;
    }
    // The fog was made to lose 60 dB in 2 s, so after 3 s without new input it is some 90 dB down
    // and can be left out.
    if (toFog > 0) fogLeft = 3;
    gain = goal;
    if (layer == 0) voice.heldLeft = left, voice.heldRight = right;
}

void AudioMixer::AddFog(std::span<float> out) {
    if (fogLeft <= 0) return;
    const size_t frames = out.size() / 2;
    for (size_t i = 0; i < frames; i++) {
        // Reading also empties the buffer, since the voices of the next block add to it.
        float left = std::exchange(sendLeft[i], 0.0f), right = std::exchange(sendRight[i], 0.0f);
        fog.Pass(left, right);
        out[2 * i] += left, out[2 * i + 1] += right;
    }
    fogLeft -= static_cast<float>(frames) / Rate;
}

// It should have nothing to do.
void AudioMixer::Limit(std::span<float> out) {
    constexpr float Most = 0.891f;  // -1 dB
    for (size_t i = 0; i < out.size(); i += 2) {
        const float peak = std::max(std::abs(out[i]), std::abs(out[i + 1])) * limit;
        if (peak > Most) {
            // The peak already contains the limit: at limit 1 a peak of 1.2 brings it to 0.7425 at
            // once. It recovers by 4 a second, here in about 64 ms. Both sides share it, so the
            // sound keeps its place.
            limit *= Most / peak;
        } else if (limit < 1) {
            limit = std::min(1.0f, limit + 4.0f / Rate);
        }
        out[i] *= limit, out[i + 1] *= limit;
    }
}

}  // namespace keepfront
