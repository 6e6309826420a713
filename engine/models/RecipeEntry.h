#pragma once

#include "engine/core/Json.h"
#include "engine/models/Formula.h"
#include "engine/models/Palette.h"

namespace keepfront {

// One entry of a recipe: its numbers may be formulas, its colors are words of the palette. What is wrong is
// noted with its place, and the fallback taken.
class RecipeEntry {
public:
    RecipeEntry(const JsonReader& json, const Formula& formula, const Palette& palette)
        : json(json), formula(formula), palette(palette) {}

    bool Has(std::string_view key) const { return json.Find(key).has_value(); }
    bool Flag(std::string_view key) const;
    float Number(std::string_view key, float fallback = 0) const;
    std::string Text(std::string_view key) const;
    Vector3 Point(std::string_view key, const Vector3& fallback = {}) const;
    // [1, 2, 3]
    std::vector<float> List(std::string_view key, size_t least) const;
    // [[1, 2], [3, 4]]
    std::vector<std::vector<float>> Rows(std::string_view key, size_t least) const;
    std::vector<std::vector<float>> Rows(const JsonReader& list, size_t least) const;
    std::optional<Color> FindColor(std::string_view key) const;
    std::vector<Color> Colors(std::string_view key) const;

    const JsonReader& json;
    const Formula& formula;
    const Palette& palette;

private:
    float ToNumber(const JsonReader& value) const;
    Color ToColor(const JsonReader& value) const;
    std::vector<float> ToList(const JsonReader& value, size_t least) const;
};

}  // namespace keepfront
