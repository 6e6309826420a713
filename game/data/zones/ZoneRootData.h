#pragma once

#include "engine/core/Fields.h"
#include "engine/core/Ordered.h"
#include "engine/scene/Template.h"
#include "game/data/zones/SectionPattern.h"
#include "game/data/zones/ZonePathType.h"
#include "game/data/zones/ZoneShape.h"

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace keepfront {

// A zone that can be dealt, with or without a nest.
struct ZoneDataContent {
    Ref<SectionPattern> sectionPattern;
    FIELDS(sectionPattern)

    // Read from the roads at the middles of the zone's sides.
    ZoneShape Shape() const;

private:
    mutable std::optional<ZoneShape> shape;
};

// The zone on which the headquarters stands.
struct HQDataContent {
    ZonePathType pathType = ZonePathType::Random;
    Ref<SectionPattern> sectionPattern;
    FIELDS(pathType, sectionPattern)
};

// Land around the placed zones that nobody has explored.
struct UnchartedDataContent {
    int32_t weight = 1;  // how often it is drawn, against the others
    Ref<SectionPattern> sectionPattern;
    FIELDS(weight, sectionPattern)
};

// Every pattern from which the board may be built, in the order of content/zones.
class ZoneRootData : public Asset {
public:
    OrderedMap<ZoneId, ZoneDataContent> zonePatterns, nestZonePatterns;
    OrderedMap<HQId, HQDataContent> hqPatterns;
    OrderedMap<UnchartedId, UnchartedDataContent> unchartedPatterns;

    Ref<Template> zoneTemplate, unchartedZoneTemplate, zoneBasementCollider, tileBasementCollider,
        propsSpawner;
    FIELDS(zoneTemplate, unchartedZoneTemplate, zoneBasementCollider, tileBasementCollider, propsSpawner)

    // The zones of the game, read on first use.
    static ZoneRootData& Load();
    static std::unique_ptr<ZoneRootData> LoadAsset(const std::string& folder);

    // With a list, mistakes go there and reading goes on; without, the first one is raised.
    void Read(const std::filesystem::path& folder, std::vector<std::string>* mistakes = nullptr);

    bool HasZone(const ZoneId& id) const {
        return zonePatterns.Contains(id) || nestZonePatterns.Contains(id);
    }

    // Of a zone with or without a nest. An unknown id is logged and has no pattern.
    SectionPattern* GetZoneSectionPattern(const ZoneId& id) const;

    // All others raise an error when they don't know the id.
    ZoneShape GetZoneShape(const ZoneId& id) const { return zonePatterns.At(id).Shape(); }
    ZoneShape GetNestZoneShape(const ZoneId& id) const { return nestZonePatterns.At(id).Shape(); }
    SectionPattern* GetHqSectionPattern(const HQId& id) const { return hqPatterns.At(id).sectionPattern; }
    SectionPattern* GetUnchartedSectionPattern(const UnchartedId& id) const {
        return unchartedPatterns.At(id).sectionPattern;
    }
    int32_t GetUnchartedWeight(const UnchartedId& id) const { return unchartedPatterns.At(id).weight; }

    std::vector<ZoneId> GetZoneKeys() const;
    std::vector<ZoneId> GetNestZoneKeys() const;
    std::vector<HQId> GetHQKeys() const;
    std::vector<UnchartedId> GetUnchartedKeys() const;

private:
    std::vector<std::unique_ptr<SectionPattern>> patterns;

    template <class Zones>
    void ReadZones(const std::filesystem::path& file, Zones& zones, std::vector<std::string>* mistakes);
};

}  // namespace keepfront
