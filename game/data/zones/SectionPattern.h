#pragma once

#include "engine/core/Asset.h"
#include "game/data/ids/BaseId.h"
#include "game/data/zones/Section.h"

namespace keepfront {

// The ground that the authors have drawn for one zone. Its name is the zone's id.
class SectionPattern : public Asset {
public:
    Section section;

    // Nothing when no zone that can be dealt has this id.
    static SectionPattern* ResourceLoadZone(const ZoneId& id);
};

}  // namespace keepfront
