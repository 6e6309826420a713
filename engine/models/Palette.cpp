/*
 * Turns color words into linear colors and linear colors into the bytes of a Paint. Find reads its
 * text from left to right, each helper cutting what it used off the front, so the order of the
 * calls is the grammar. Hex colors are made linear on the way in, all mixing happens there, and
 * ToPaint goes back to the screen's curve at the end.
 */
#include "engine/models/Palette.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace keepfront {

namespace {

std::string_view TakeWord(std::string_view& rest) {
    size_t end = std::min(rest.find(' '), rest.size());
    std::string_view word = rest.substr(0, end);
    // Takes the space along with the word; after the last word nothing is left, which ends the
    // loop in Find.
    rest.remove_prefix(std::min(end + 1, rest.size()));
    return word;
}

std::optional<float> TakeNumber(std::string_view& rest) {
    std::string_view word = TakeWord(rest);
    float value = 0;
    auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
    // The number must fill the whole word, so "0.2x" gives nothing.
    if (error != std::errc() || end != word.data() + word.size()) return std::nullopt;
    return value;
}

uint8_t ToByte(float value) { return static_cast<uint8_t>(std::clamp(value * 255 + 0.5f, 0.0f, 255.0f)); }

float ToScreen(float linear) {
    return linear <= 0.0031308f ? linear * 12.92f : 1.055f * std::pow(linear, 1 / 2.4f) - 0.055f;
}

float ToLinear(float screen) {
    return screen <= 0.04045f ? screen / 12.92f : std::pow((screen + 0.055f) / 1.055f, 2.4f);
}

}  // namespace

std::optional<Color> Palette::Find(std::string_view words) const {
    auto single = [&]() -> std::optional<Color> {
        std::string_view word = TakeWord(words);
        if (word.starts_with('#')) return LinearColor(word);
        auto found = colors.find(word);
        return found == colors.end() ? std::nullopt : std::optional(found->second);
    };
    std::optional<Color> color = single();
    // Changes apply in turn, each to the result so far: a channel of 0.8 under "darker 0.2"
    // becomes 0.64, and a further "darker 0.5" makes it 0.32.
    while (color && !words.empty()) {
        std::string_view change = TakeWord(words);
        std::optional<Color> other;
        if (change == "darker") other = Color{0, 0, 0};
        if (change == "lighter") other = Color{1, 1, 1};
        // The second color has to be taken before the amount that follows it. It is a single word,
        // without changes of its own.
        if (change == "mix") other = single();
        std::optional<float> amount = TakeNumber(words);
        if (!other || !amount) return std::nullopt;
        color = Mix(*color, *other, *amount);
    }
    return color;
}

Color Mix(const Color& a, const Color& b, float t) {
    return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t};
}

std::optional<Color> LinearColor(std::string_view hex) {
    uint32_t bits = 0;
    if (hex.size() != 7 || hex[0] != '#') return std::nullopt;
    auto [end, error] = std::from_chars(hex.data() + 1, hex.data() + 7, bits, 16);
    // Rejects text that stops being hex before the sixth digit.
    if (error != std::errc() || end != hex.data() + 7) return std::nullopt;
    auto channel = [&](int shift) { return ToLinear(static_cast<float>(bits >> shift & 255) / 255); };
    return Color{channel(16), channel(8), channel(0)};
}

Paint ToPaint(const Color& linear, float glow) {
    // Glow is stored in steps of 1/32, so 1 becomes 32 and anything from about 8 up ends at 255.
    return {ToByte(ToScreen(linear.r)), ToByte(ToScreen(linear.g)), ToByte(ToScreen(linear.b)),
            static_cast<uint8_t>(std::clamp(glow * 32, 0.0f, 255.0f))};
}

Color EdgeColor(const Color& face) {
    // The added part lifts even black a little; 0.5 becomes 0.662, and from about 0.764 up the
    // edge is full.
    auto lift = [](float v) { return std::min(1.0f, v * 1.28f + 0.022f); };
    return {lift(face.r), lift(face.g), lift(face.b)};
}

}  // namespace keepfront
