#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Fields.h"

#include <string>

namespace keepfront {

// What designers write many of: buildings, blueprints, achievements.
class ManagedSubData : public Asset {
public:
    std::string uniqueID;
    FIELDS(uniqueID)
};

}  // namespace keepfront
