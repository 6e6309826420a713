#pragma once

#include "engine/core/Math.h"
#include "engine/render/MeshData.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace keepfront {

// What a recipe's color words mean. Colors are linear here, so that mixing behaves like light.
class Palette {
public:
    std::map<std::string, Color, std::less<>> colors;
    // Which shape stands for a word: every faction has its own "foot".
    std::map<std::string, std::string, std::less<>> shapes;

    // "hull", "#f4ecdc", and either of them followed by "darker 0.2", "lighter 0.2" or "mix lamp 0.25".
    // Nothing when a word is unknown.
    std::optional<Color> Find(std::string_view words) const;
};

std::optional<Color> LinearColor(std::string_view hex);
Color Mix(const Color& a, const Color& b, float t);
Paint ToPaint(const Color& linear, float glow);

// Cut edges are painted a little lighter than their face: they catch the light.
Color EdgeColor(const Color& face);

}  // namespace keepfront
