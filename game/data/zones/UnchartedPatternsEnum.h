/*
 * Lists the ids of the zones for unexplored land, in the order in which CheckZones expects to find
 * them in the data.
 */
#pragma once

#include "game/data/ids/BaseId.h"
#include "game/data/ids/Catalogue.h"

namespace keepfront {

// Land that nobody has explored yet.
struct UnchartedPatternsEnum {
    CATALOGUE(UnchartedId, Items, UnchartedZone_001, UnchartedZone_002, UnchartedZone_003, UnchartedZone_004,
              UnchartedZone_005, UnchartedZone_006, UnchartedZone_007, UnchartedZone_008, UnchartedZone_009,
              UnchartedZone_010)
};

}  // namespace keepfront
