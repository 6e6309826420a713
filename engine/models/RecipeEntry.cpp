/*
 * Reads typed values from one JSON entry for the code that builds shapes. The public methods look
 * up a key and decide what a missing one means; ToNumber, ToColor and ToList then convert what was
 * found. A missing key is silent, whereas a value that can't be understood is reported at its own
 * place and replaced, so building goes on.
 */
#include "engine/models/RecipeEntry.h"

#include <nlohmann/json.hpp>

namespace keepfront {

bool RecipeEntry::Flag(std::string_view key) const {
    bool value = false;
    if (auto found = json.Find(key)) found->Read(value);
    return value;
}

float RecipeEntry::Number(std::string_view key, float fallback) const {
    auto found = json.Find(key);
    // The fallback stands for a missing key only; a formula that fails gives 0.
    return found ? ToNumber(*found) : fallback;
}

std::string RecipeEntry::Text(std::string_view key) const {
    std::string text;
    if (auto found = json.Find(key)) found->Read(text);
    return text;
}

Vector3 RecipeEntry::Point(std::string_view key, const Vector3& fallback) const {
    // Asked first, because List would answer a missing key with zeros instead of the fallback.
    if (!Has(key)) return fallback;
    std::vector<float> list = List(key, 3);
    return {list[0], list[1], list[2]};
}

std::vector<float> RecipeEntry::List(std::string_view key, size_t least) const {
    auto found = json.Find(key);
    // Callers may index up to `least` without a check, even when the key is missing.
    return found ? ToList(*found, least) : std::vector<float>(least);
}

std::vector<std::vector<float>> RecipeEntry::Rows(std::string_view key, size_t least) const {
    auto found = json.Find(key);
    return found ? Rows(*found, least) : std::vector<std::vector<float>>();
}

std::vector<std::vector<float>> RecipeEntry::Rows(const JsonReader& list, size_t least) const {
    std::vector<std::vector<float>> rows;
    // Each row is filled up on its own and may be longer than `least`; Turned in the shapes tells
    // its two kinds of rows apart by that length.
    for (size_t i = 0; i < list.Elements(); i++) rows.push_back(ToList(list[i], least));
    return rows;
}

std::optional<Color> RecipeEntry::FindColor(std::string_view key) const {
    auto found = json.Find(key);
    // Nothing means that the key is missing; an unknown color is reported and comes back as a
    // default Color.
    return found ? std::optional(ToColor(*found)) : std::nullopt;
}

std::vector<Color> RecipeEntry::Colors(std::string_view key) const {
    std::vector<Color> colors;
    if (auto found = json.Find(key)) {
        for (size_t i = 0; i < found->Elements(); i++) colors.push_back(ToColor((*found)[i]));
    }
    return colors;
}

float RecipeEntry::ToNumber(const JsonReader& value) const {
    float number = 0;
    // Plain numbers skip the formula; only text is evaluated.
    if (!value.IsText()) {
        value.Read(number);
        return number;
    }
    std::string text;
    value.Read(text);
    auto result = formula.Evaluate(text);
    if (!result) value.Mistake(fmt::format("\"{}\" is no formula over this recipe's numbers", text));
    return result.value_or(0);
}

Color RecipeEntry::ToColor(const JsonReader& value) const {
    std::string words;
    value.Read(words);
    auto color = palette.Find(words);
    if (!color) value.Mistake(fmt::format("the palette has no color \"{}\"", words));
    return color.value_or(Color{});
}

std::vector<float> RecipeEntry::ToList(const JsonReader& value, size_t least) const {
    std::vector<float> list;
    for (size_t i = 0; i < value.Elements(); i++) list.push_back(ToNumber(value[i]));
    // Too short a list is reported and filled with zeros: [1, 2] with three expected becomes 1, 2,
    // 0. Numbers beyond `least` are kept.
    if (list.size() < least) {
        value.Mistake(fmt::format("{} numbers expected, {} found", least, list.size()));
        list.resize(least);
    }
    return list;
}

}  // namespace keepfront
