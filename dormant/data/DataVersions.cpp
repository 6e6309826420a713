/*
 * Splits version texts at their dots and compares them number by number, and keeps a version for
 * each data key. PartsOf does the splitting for both users: VersionNumber refuses a text with a
 * bad part, while IsVersionHigherThan passes over such parts.
 */
#include "dormant/data/DataVersions.h"

#include <charconv>
#include <fmt/ranges.h>

namespace keepfront {

// Nothing in place of a part that is no number.
static std::vector<std::optional<int32_t>> PartsOf(std::string_view text) {
    std::vector<std::optional<int32_t>> parts;
    // The "<=" lets an empty last part count: "1." gives 1 and nothing, and an empty text gives a
    // single nothing.
    for (size_t from = 0; from <= text.size();) {
        size_t end = std::min(text.find('.', from), text.size());
        int32_t number = 0;
        auto [last, error] = std::from_chars(text.data() + from, text.data() + end, number);
        // The whole part has to be used up, so "10b" is no number; neither is one too large for
        // int32_t.
        bool isNumber = error == std::errc() && last == text.data() + end && number >= 0;
        parts.push_back(isNumber ? std::optional(number) : std::nullopt);
        from = end + 1;
    }
    return parts;
}

VersionNumber::VersionNumber(std::string_view text) {
    for (auto& part : PartsOf(text)) {
        if (!part) throw std::invalid_argument(fmt::format("'{}' is no version such as 1.2.0", text));
        parts.push_back(*part);
    }
}

std::string VersionNumber::Text() const { return fmt::format("{}", fmt::join(parts, ".")); }

void ReadJson(const JsonReader& from, VersionNumber& version) {
    std::string text;
    from.Read(text);
    try {
        // Empty text stands for a version without parts, which sorts before those that have some.
        version = text.empty() ? VersionNumber() : VersionNumber(text);
    } catch (const std::invalid_argument& error) {
        from.Mistake(error.what());
    }
}

void WriteJson(const VersionNumber& version, Json& to) { WriteValue(std::string_view(version.Text()), to); }

int32_t DataVersions::GetVersion(std::string_view key) const {
    auto found = std::ranges::find(versions, key, &DataVersion::id);
    return found == versions.end() ? 0 : found->version;
}

void DataVersions::SetVersion(const std::string& key, int32_t version) {
    auto found = std::ranges::find(versions, key, &DataVersion::id);
    // Inserting may move the vector's storage, so the iterator is taken anew.
    if (found == versions.end()) found = versions.insert(found, DataVersion{key});
    found->version = version;
}

bool MinimumDeviceVersions::IsVersionHigherThan(std::string_view version) const {
    auto given = PartsOf(version), minimum = PartsOf(GetMinimumVersion());
    // The first differing pair decides: 1.10.0 passes a minimum of 1.9 because 10 > 9. An empty
    // minimum has no number to compare, so it lets each version pass.
    for (size_t i = 0; i < std::min(given.size(), minimum.size()); i++) {
        if (given[i] && minimum[i] && given[i] != minimum[i]) return given[i] > minimum[i];
    }
    return true;
}

}  // namespace keepfront
