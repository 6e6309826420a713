#pragma once

#include "game/data/ids/BaseId.h"
#include "game/data/ids/Catalogue.h"

namespace keepfront {

// The zones that come with a nest.
struct NestZonePatternsEnum {
    CATALOGUE(ZoneId, Items, NestZoneC1_001, NestZoneC1_002, NestZoneL1_001, NestZoneL1_002, NestZoneT1_001,
              NestZoneT1_002, NestZoneT1_003, NestZoneX1_001, NestZoneX1_002, NestZoneX1_003, NestZoneX1_004,
              NestZoneX1_005)
};

}  // namespace keepfront
