/*
 * Renders a recipe: each layer is made by its sources, filtered, shaped by an envelope and brought
 * to a common loudness, then added to the stereo sum at its time, level and side. Chance comes
 * from one generator seeded in Render and passed along, so the same recipe and seed give the same
 * samples, and one draw more or less changes all that follow. RecipeLength works out the timing a
 * second time without rendering, so the two have to be changed together.
 */
#include "engine/audio/synth/Recipe.h"

#include "engine/audio/synth/Filter.h"
#include "engine/audio/synth/Sources.h"

namespace keepfront::synth {

static void PassFilters(Samples& out, const Json& layer, float scale) {
    std::vector<Filter> filters;
    const float q = layer.value("q", 0.7f);
    if (auto f = Curve::Of(layer, "high")) filters.push_back({Filter::High, f, 0.7f});
    if (auto f = Curve::Of(layer, "band")) filters.push_back({Filter::Band, f, q});
    // Two in a row fall twice as steeply as one. With these two values of q the passband stays
    // nearly flat; a larger "q" raises a peak at the cutoff through the second alone.
    if (auto f = Curve::Of(layer, "low"))
        filters.push_back({Filter::Low, f, 0.54f}), filters.push_back({Filter::Low, f, std::max(q, 1.3f)});
    for (Filter& filter : filters)
        for (size_t i = 0; i < out.size(); i++) {
            // True for the first sample too, so the filter is aimed before it is used. In between,
            // the coefficients are held, which saves a tangent for each sample.
            if (i % Step == 0) filter.Aim(i / Rate, scale);
            out[i] = filter.Pass(out[i]);
        }
}

struct Envelope {
    float attack, hold, decay;
    float Length() const { return attack + hold + decay; }
    float At(float time) const {
        // An attack of 0 never gets here, so nothing is divided by it.
        if (time < attack) return 0.5f - 0.5f * std::cos(Pi * time / attack);
        if (time < attack + hold) return 1;
        const float left = (time - attack - hold) / decay;
        // The exponential ends near 0.001; taking that off and scaling lets the decay run from 1
        // to 0 without a step. With a decay of 0 the comparison fails and the result is 0.
        return left < 1 ? (std::exp(-6.9f * left) - 0.001f) / 0.999f : 0;
    }
};

// The loudest 10 ms: every layer is brought to the same, so that "level" says how loud it is beside the
// others.
static float LoudestInstant(const Samples& sound) {
    const size_t window = size_t(0.01f * Rate);
    // The floor keeps the scale in RenderLayer finite when a layer is silent.
    double sum = 0, most = 1e-9;
    for (size_t i = 0; i < sound.size(); i++) {
        sum += sound[i] * sound[i] - (i >= window ? sound[i - window] * sound[i - window] : 0);
        most = std::max(most, sum);
    }
    return std::sqrt(most / window);
}

static Samples RenderLayer(const Json& layer, const Json& materials, const Note& note, float loose,
                           Noise& random) {
    if (std::ranges::none_of(std::array{"tone", "noise", "struck", "string"},
                             [&](const char* source) { return layer.contains(source); }))
        throw std::runtime_error("a layer has no source: tone, noise, struck or string");
    // Drawn even when nothing is loose, so changing "loose" doesn't shift the later draws. With
    // 0.05 a draw of 1 makes the layer 10% longer.
    const float stretch = 1 + 2 * loose * random.Next();
    Curve pitch = Curve::Of(layer, "pitch");
    // With the same 0.05, a pitch written as a number moves by 5% and one written as text by 0.5%.
    const bool inTune = layer.contains("pitch") &&
                        (layer["pitch"].is_array() ? layer["pitch"][0] : layer["pitch"]).is_string();
    const float tune = note.transpose * (1 + (inTune ? 0.1f : 1) * loose * random.Next());  // only Hz wander
    pitch.from *= tune, pitch.to *= tune;

    const bool rings = layer.contains("struck") || layer.contains("string");
    const float decay = layer.value("decay", 0.3f) * stretch;
    // What is struck or plucked rings shorter when it is higher: transposed by 4, half as long.
    const float ring = rings ? decay / std::sqrt(note.transpose) : decay;
    Envelope envelope{layer.value("attack", 0.001f), layer.value("hold", 0.0f) * stretch, ring};
    // Attack and hold together fill the note, and the decay follows after its end.
    if (layer.value("sustained", false)) envelope.hold = std::max(0.0f, note.length - envelope.attack);
    // The body's own ringing makes the sound fade, so the envelope stays open for 0.6 of the ring
    // and closes over another 0.6. This replaces any hold set above, and the sum is the 1.2 in
    // RecipeLength.
    if (rings)
        envelope.hold = ring * 0.6f, envelope.decay = ring * 0.6f,
        envelope.attack = layer.value("attack", 0.0f);

    Samples out(size_t(envelope.Length() * Rate));
    if (layer.contains("tone")) AddTone(out, layer, pitch, random);
    if (layer.contains("noise")) AddNoise(out, layer, random);
    if (layer.contains("struck"))
        AddStruck(out, materials.at(std::string(layer["struck"])), pitch, ring,
                  layer.value("soft", 0.0f) + 6 * (1 - note.strength), random);
    if (layer.contains("string")) AddString(out, layer, pitch, ring, random);
    // Weaker notes are duller: at a strength of 0.5 the cutoffs drop to 0.75 of their value, and
    // transposing by 4 doubles them.
    PassFilters(out, layer, std::sqrt(note.transpose) * (0.5f + 0.5f * note.strength));

    const Pair beat = Pair::Of(layer, "beat"), flutter = Pair::Of(layer, "flutter");
    float before = random.Next(), after = random.Next(), spot = 0;
    // The envelope is worked out at the end of each step and joined by straight lines. Starting
    // from its real value at 0 lets a layer without attack begin at full strength.
    float loud = envelope.At(0);
    for (size_t i = 0; i < out.size(); i += Step) {
        const float time = (i + Step) / Rate;
        float next = envelope.At(time);
        if (beat.first) next *= 1 - beat.second * (0.5f - 0.5f * Sine(time * beat.first + 0.25f));
        if (flutter.first) {
            // Two random values are the ends of a smooth path. When it is walked, the end becomes
            // the new start, so there is no jump.
            if ((spot += flutter.first * Step / Rate) >= 1) spot -= 1, before = after, after = random.Next();
            const float smooth = spot * spot * (3 - 2 * spot);
            next *= 1 - flutter.second * (0.5f + 0.5f * (before + (after - before) * smooth));
        }
        for (size_t j = 0; j < Step && i + j < out.size(); j++) out[i + j] *= loud + (next - loud) * j / Step;
        loud = next;
    }
    // Measured after filters and envelope. The scale comes before the drive, so the distortion
    // doesn't depend on how loud the source was, and the level after it, so it changes only the
    // loudness.
    const float drive = Gain(layer.value("drive", 0.0f)), scale = 1 / LoudestInstant(out);
    const float level = Gain(layer.value("level", 0.0f) + 20 * loose * random.Next());
    for (float& value : out) {
        value *= scale;
        if (drive > 1) value = std::tanh(value * drive);
        value *= level;
    }
    return out;
}

Stereo Render(const Json& recipe, const Json& materials, const Note& note, uint64_t seed) {
    // Takes have neighbouring seeds, and the multiplication sends them far apart.
    Noise random{seed * 0x9E3779B97F4A7C15ull + 0x1234567};
    for (int i = 0; i < 8; i++) random.Next();
    const float loose = recipe.value("loose", 0.0f);
    Stereo out;
    for (const Json& layer : recipe.at("layers")) {
        const int times = layer.value("times", 1);
        const float gap = layer.value("gap", 0.1f), scatter = layer.value("scatter", 0.0f),
                    fall = layer.value("fall", 0.0f);
        for (int copy = 0; copy < times; copy++) {
            // With "at" 0.5 and a gap of 0.1 the third copy starts at 0.7 s. Scatter could push an
            // early copy below 0, which must not be turned into an unsigned place.
            const float at = std::max(0.0f, layer.value("at", 0.0f) + gap * (copy + scatter * random.Next()));
            // A fall of 3 makes the third copy 6 dB softer. Scatter changes the level only when
            // there are several copies.
            const float level = Gain(-fall * copy + 6 * scatter * random.Next() * (times > 1));
            Note one = note;
            one.transpose *= times > 1 ? std::pow(2.0f, 0.5f * scatter * random.Next()) : 1;
            const size_t place = size_t(at * Rate);
            if (layer.value("wide", false)) {  // its own noise and tuning for each ear
                out.Add(RenderLayer(layer, materials, one, loose, random), place, level, 0);
                out.Add(RenderLayer(layer, materials, one, loose, random), place, 0, level);
            } else {
                const float side = std::clamp(
                    layer.value("pan", 0.0f) + (times > 1 ? layer.value("spread", 0.0f) * random.Next() : 0),
                    -1.0f, 1.0f);
                // The squares of both gains add up to the same at every side: 1 and 1 in the
                // middle, 0 and 1.41 at the far right.
                out.Add(RenderLayer(layer, materials, one, loose, random), place, level * std::sqrt(1 - side),
                        level * std::sqrt(1 + side));
            }
        }
    }
    // Dividing by the drive leaves soft parts at their level and presses only the loud ones.
    if (const float drive = Gain(recipe.value("drive", 0.0f)); drive > 1)
        for (Samples* side : {&out.left, &out.right})
            for (float& value : *side) value = std::tanh(value * drive) / drive;
    for (Samples* side :
         {&out.left, &out.right}) {  // nothing below 30 Hz: it moves loudspeakers and says nothing
        Filter floor{Filter::High, {30, 30, 0}, 0.7f};
        floor.Aim(0, 1);
        for (float& value : *side) value = floor.Pass(value);
        // A fade over the last 4 ms, down to exactly 0 at the last sample, so that the cut doesn't
        // click. A shorter sound fades over its whole length.
        const size_t end = std::min<size_t>(side->size(), size_t(0.004f * Rate));
        for (size_t i = 0; i < end; i++) (*side)[side->size() - 1 - i] *= float(i) / end;
    }
    return out;
}

// Without what is loose: the takes differ by some hundredths.
float RecipeLength(const Json& recipe) {
    float length = 0;
    for (const Json& layer : recipe.at("layers")) {
        const bool rings = layer.contains("struck") || layer.contains("string");
        const float decay = layer.value("decay", 0.3f);
        const float own = rings ? layer.value("attack", 0.0f) + 1.2f * decay
                                : layer.value("attack", 0.001f) + layer.value("hold", 0.0f) + decay;
        const int times = layer.value("times", 1);
        // The last copy decides: struck, with a decay of 0.5, three times at a gap of 0.1, it is
        // 0.2 + 0.6 = 0.8 s.
        length = std::max(length, layer.value("at", 0.0f) + layer.value("gap", 0.1f) * (times - 1) + own);
    }
    return length;
}

}  // namespace keepfront::synth
