#pragma once

#include "game/data/ids/BaseId.h"
#include "game/data/ids/Catalogue.h"

namespace keepfront {

// The first zone of an expedition, by headquarters and by the sides to which its roads lead.
struct HQPatternsEnum {
    CATALOGUE(HQId, Items, HQ01_N, HQ01_NES, HQ01_NESW, HQ01_NS, HQ02_N, HQ02_NES, HQ02_NESW, HQ02_NS, HQ03_N,
              HQ03_NES, HQ03_NESW, HQ03_NS)
};

}  // namespace keepfront
