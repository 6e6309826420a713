/*
 * Takes version numbers and graphics chips out of the texts with which a device describes itself.
 * WordAfter cuts out the piece behind a marker; Number turns it into an OS version, while the chip
 * functions join it to a family or take it as it is and look for an enum entry of that name. Chips
 * that aren't recognised get one of the Unknown values, mostly with a warning.
 */
#include "device/segments/DeviceVersions.h"

#include "engine/core/Log.h"

#include <charconv>

namespace keepfront {

// What follows `before`: at least `least` letters, whatever they are, and the digits behind them.
static std::string_view WordAfter(std::string_view text, std::string_view before, size_t least) {
    size_t from = text.find(before);
    if (from == text.npos || text.size() - from - before.size() < least) return {};
    text.remove_prefix(from + before.size());
    // The first `least` characters pass unchecked. "Mali-G78 MP14" with "Mali-" and 1 gives "G78";
    // "iOS 9.3" with "iOS " and 1 gives "9".
    return text.substr(0, text.find_first_not_of("0123456789", least));
}

static int32_t Number(std::string_view digits) {
    int32_t number = 0;
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    // The whole text must be a number that fits: "33" gives 33, while "", "G78" and an overflow
    // give 0.
    return error == std::errc() && end == digits.data() + digits.size() ? number : 0;
}

AndroidAPIVersion OSVersionUtils::GetAndroidOSVersion(std::string_view system) {
    if (system.find("Android") == system.npos) return AndroidAPIVersion::Unknown;
    // "Android OS 13 / API-33" gives 33: the API level counts, not the release number.
    return static_cast<AndroidAPIVersion>(Number(WordAfter(system, "API-", 0)));
}

iOSVersion OSVersionUtils::GetiOSVersion(std::string_view system) {
    return static_cast<iOSVersion>(Number(WordAfter(system, "iOS ", 1)));
}

static bool Has(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }

template <class E, class... A>
static E Warn(E answer, fmt::format_string<A...> text, A&&... values) {
    // Logs and hands the answer back, so that callers can warn within a return.
    Log::Warning("[GPUVersionUtils] - {}", fmt::format(text, std::forward<A>(values)...));
    return answer;
}

AndroidGPUVersion GPUVersionUtils::GetAndroidGPUVersion(const std::string& name) {
    using enum AndroidGPUVersion;
    auto find = [](const std::string& family, std::string_view version, AndroidGPUVersion otherwise) {
        // The enum's names are the table: "Adreno" and "650" look for an entry called Adreno650.
        auto known = ValueOf<AndroidGPUVersion>(family + std::string(version));
        return known ? *known : Warn(otherwise, "Unhandled {} version {}", family, version);
    };
    if (Has(name, "Adreno")) {
        // Cut off what stands before the family, so that a "(TM) " there isn't taken for the
        // marker.
        std::string_view rest = std::string_view(name).substr(name.find("Adreno"));
        std::string_view version = WordAfter(rest, Has(rest, "(TM) ") ? "(TM) " : "Adreno ", 0);
        if (Number(version) == 0)
            return Warn(UnknownAdreno, "Unable to parse Adreno version from {}", version);
        return find("Adreno", version, UnknownAdreno);
    }
    if (Has(name, "Mali")) return find("Mali", WordAfter(name, "Mali-", 1), UnknownMali);
    if (Has(name, "Tegra")) return find("Tegra", WordAfter(name, "Tegra ", 1), UnknownTegra);
    return Warn(Unknown, "Could not parse GPU version from {}", name);
}

iOSGPUVersion GPUVersionUtils::GetIOSGPUVersion(const std::string& name) {
    using enum iOSGPUVersion;
    if (!Has(name, "M") && Has(name, "PowerVR")) return UnknownPowerVRSeries;
    if (!Has(name, "M") && !Has(name, "A")) return Warn(Unknown, "Could not parse GPU version from {}", name);
    // The letter stays in the version: "Apple A15 GPU" gives "A15", which is looked up without a
    // family in front.
    std::string_view version = WordAfter(name, "Apple ", 1);
    auto known = ValueOf<iOSGPUVersion>(version);
    return known ? *known : Warn(UnknownASeries, "Unhandled A/M/U Series version {}", version);
}

std::string GPUVersionUtils::AllNames() {
    std::vector<EnumItem<AndroidGPUVersion>> all(EnumItems<AndroidGPUVersion>().begin(),
                                                 EnumItems<AndroidGPUVersion>().end());
    // Compared as unsigned, so a negative value would come last and not first.
    std::ranges::sort(all, {}, [](auto& one) { return static_cast<uint32_t>(one.value); });
    std::string names;
    for (auto& one : all) names += fmt::format(", {}", one.name);
    return names;
}

}  // namespace keepfront
