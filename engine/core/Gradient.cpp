/*
 * Blends colours channel by channel and looks up the colour at a point between the keys of a
 * gradient.
 */
#include "engine/core/Gradient.h"

namespace keepfront {

Color Mixed(const Color& from, const Color& to, float part) {
    return {glm::mix(from.r, to.r, part), glm::mix(from.g, to.g, part), glm::mix(from.b, to.b, part),
            glm::mix(from.a, to.a, part)};
}

Color Gradient::At(float part) const {
    // Keys must be sorted by `at`. Outside them the nearest key's colour holds; between them
    // before.at < part, so the divisor below isn't zero.
    auto next = std::ranges::lower_bound(keys, part, {}, &Key::at);
    if (next == keys.end()) return keys.empty() ? Color() : keys.back().color;
    if (next == keys.begin()) return next->color;
    const Key& before = *(next - 1);
    return Mixed(before.color, next->color, (part - before.at) / (next->at - before.at));
}

}  // namespace keepfront
