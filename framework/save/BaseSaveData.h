#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Fields.h"

#include <cstdint>

namespace keepfront {

// What a save component keeps. Data classes add their fields with FIELDS_OF(BaseSaveData, ...).
struct BaseSaveData {
    DateTime LastUpdated;
    uint32_t Version = 0;
    FIELDS(LastUpdated, Version)

    virtual ~BaseSaveData() = default;

    // Sets right what a file cannot hold, or held differently.
    virtual void AfterDecode() {}
};

}  // namespace keepfront
