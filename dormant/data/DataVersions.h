#pragma once

#include "framework/data/ManagedDataRoot.h"

#include <compare>

namespace keepfront {

// 1.10.0 comes after 1.9. In JSON it stands as this text.
struct VersionNumber {
    std::vector<int32_t> parts;

    VersionNumber() = default;
    // Raises an error when the text is anything else.
    explicit VersionNumber(std::string_view text);
    std::string Text() const;
    auto operator<=>(const VersionNumber&) const = default;
};
void ReadJson(const JsonReader& from, VersionNumber& version);
void WriteJson(const VersionNumber& version, Json& to);

struct DataVersion {
    static constexpr int32_t STARTING_VERSION = 1;
    std::string id;
    int32_t version = STARTING_VERSION;
    FIELDS(id, version)
};

// Which version there is of each root, by its save key.
struct DataVersions {
    std::vector<DataVersion> versions;
    VersionNumber appVersion;  // of the program that wrote this
    FIELDS(versions, appVersion)

    int32_t GetVersion(std::string_view key) const;  // 0 when there is none
    void SetVersion(const std::string& key, int32_t version);
};

// Programs older than this are sent to the store.
class MinimumDeviceVersions : public ManagedData<MinimumDeviceVersions> {
public:
    std::string minimumIosVersion, minimumAndroidVersion, minimumPcVersion;
    std::string iosStoreLink, androidStoreLink;
    FIELDS(minimumIosVersion, minimumAndroidVersion, minimumPcVersion, iosStoreLink, androidStoreLink)

    const std::string& GetMinimumVersion() const { return minimumAndroidVersion; }
    const std::string& GetStoreLink() const { return androidStoreLink; }

    // Or equal. Parts that are no numbers don't count.
    bool IsVersionHigherThan(std::string_view version) const;
};

}  // namespace keepfront
