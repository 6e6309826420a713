/*
 * Looks a zone's ground up by id in zonePatterns alone, not among nest, headquarters or uncharted
 * zones.
 */
#include "game/data/zones/SectionPattern.h"

#include "game/data/zones/ZoneRootData.h"

namespace keepfront {

SectionPattern* SectionPattern::ResourceLoadZone(const ZoneId& id) {
    const ZoneDataContent* zone = ZoneRootData::Load().zonePatterns.Find(id);
    return zone ? zone->sectionPattern.Get() : nullptr;
}

}  // namespace keepfront
