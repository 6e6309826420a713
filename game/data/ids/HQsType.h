#pragma once

#include "game/data/ids/Catalogue.h"

namespace keepfront {

// The headquarters.
struct HQsType {
    CATALOGUE(std::string, Keys, HQ01, HQ02, HQ03)
};

}  // namespace keepfront
