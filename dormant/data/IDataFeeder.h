#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace keepfront {

// A server with newer versions of what designers write. Answers are expected on the main thread.
class IDataFeeder {
public:
    virtual ~IDataFeeder() = default;

    virtual bool UseThisFeeder() const = 0;
    // Under which key it keeps the DataVersions of all others.
    virtual std::string VersionsFileName() const = 0;

    using StaticData = std::map<std::string, std::string>;  // JSON by key, for those that it knows
    virtual void GetStaticData(const std::vector<std::string>& keys,
                               std::function<void(const StaticData&)> onSuccess,
                               std::function<void()> onFailure) = 0;
};

}  // namespace keepfront
