#pragma once

// Names by which content is addressed. Ids of different kinds cannot be compared, so that the "HQ01_N" of the
// zones is never taken for that of the headquarters.

#include <functional>
#include <string>

namespace keepfront {

template <class Kind>
class BaseId {
public:
    explicit BaseId(std::string name) : name(std::move(name)) {}

    static BaseId CreateId(std::string name) { return BaseId(std::move(name)); }

    const std::string& ToString() const { return name; }
    size_t Hash() const { return std::hash<std::string>()(name); }
    bool operator==(const BaseId&) const = default;

private:
    std::string name;
};

using ZoneId = BaseId<struct OfZones>;  // also for zones with a nest
using HQId = BaseId<struct OfHQs>;
using UnchartedId = BaseId<struct OfUncharted>;

}  // namespace keepfront
