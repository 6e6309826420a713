/*
 * Reads the four zone files of a folder into ordered maps and answers lookups in them by id.
 * LoadAsset runs Read, which sends each file through ReadZones, and then fills the templates from
 * board.json. The patterns belong to the root itself, and the zones only refer to them. A zone's
 * shape is worked out from its pattern when first asked for.
 */
#include "game/data/zones/ZoneRootData.h"

#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"

namespace keepfront {

ZoneShape ZoneDataContent::Shape() const {
    // The first answer is kept, so a later change to the pattern's roads doesn't alter the shape.
    if (shape) return *shape;
    auto road = [this](int x, int y) {
        const SectionNode* tile = sectionPattern->section.Tile(x, y);
        return tile && tile->isPath;
    };
    bool east = road(2, 0), west = road(-2, 0), north = road(0, -2), south = road(0, 2);
    switch (east + west + north + south) {
        case 4:
            shape = ZoneShape::X;
            break;
        case 3:
            shape = ZoneShape::T;
            break;
        case 2:
            // East equal to west means both or neither, so the two roads face each other: east and
            // west, or north and south. East with north gives true against false, a bend.
            shape = east == west ? ZoneShape::StraigthLine : ZoneShape::L;
            break;
        // No road, or a single one.
        default:
            shape = ZoneShape::NoPath;
    }
    return *shape;
}

ZoneRootData& ZoneRootData::Load() { return *Assets::Load<ZoneRootData>("zones"); }

std::unique_ptr<ZoneRootData> ZoneRootData::LoadAsset(const std::string& folder) {
    auto zones = std::make_unique<ZoneRootData>();
    zones->Read(Folders::Content() / folder);
    ReadText(ReadContent(folder + "/board.json"), *zones);
    return zones;
}

void ZoneRootData::Read(const std::filesystem::path& folder, std::vector<std::string>* mistakes) {
    ReadZones(folder / "zones.json", zonePatterns, mistakes);
    ReadZones(folder / "nest-zones.json", nestZonePatterns, mistakes);
    ReadZones(folder / "hq-zones.json", hqPatterns, mistakes);
    ReadZones(folder / "uncharted-zones.json", unchartedPatterns, mistakes);
}

template <class Zones>
void ZoneRootData::ReadZones(const std::filesystem::path& file, Zones& zones,
                             std::vector<std::string>* mistakes) {
    JsonReader::Options options{.file = file.filename(), .mistakes = mistakes, .strict = true};
    // A zone doesn't name its pattern but holds it.
    options.link = [this](const JsonReader& from, const std::function<bool(Object*)>& accept) {
        // Each pattern has its own allocation, so its address holds while the vector grows.
        patterns.push_back(std::make_unique<SectionPattern>());
        ReadJson(from, patterns.back()->section);
        accept(patterns.back().get());
    };
    try {
        std::optional<std::string> text = ReadFile(file);
        // Raised as a JsonError so that a missing file takes the same way as a malformed one.
        if (!text) throw JsonError(fmt::format("{}: no such file", file.string()));
        JsonDocument document(*text, options.file);
        keepfront::Read(JsonReader(*document, options), zones);
    } catch (const JsonError& error) {
        if (!mistakes) throw;
        mistakes->push_back(error.what());
    }
    // The link callback doesn't know the zone's id, so names are given once the map is filled.
    for (auto& [id, zone] : zones) {
        if (zone.sectionPattern) zone.sectionPattern->name = id.ToString();
    }
}

SectionPattern* ZoneRootData::GetZoneSectionPattern(const ZoneId& id) const {
    // An id in both maps gets the pattern without a nest.
    for (auto* zones : {&zonePatterns, &nestZonePatterns}) {
        if (const ZoneDataContent* zone = zones->Find(id)) return zone->sectionPattern;
    }
    Log::Error("ZoneId {} not found", id.ToString());
    return nullptr;
}

template <class Id, class Content>
static std::vector<Id> KeysOf(const OrderedMap<Id, Content>& zones) {
    std::vector<Id> keys;
    for (auto& [id, zone] : zones) keys.push_back(id);
    return keys;
}

std::vector<ZoneId> ZoneRootData::GetZoneKeys() const { return KeysOf(zonePatterns); }
std::vector<ZoneId> ZoneRootData::GetNestZoneKeys() const { return KeysOf(nestZonePatterns); }
std::vector<HQId> ZoneRootData::GetHQKeys() const { return KeysOf(hqPatterns); }
std::vector<UnchartedId> ZoneRootData::GetUnchartedKeys() const { return KeysOf(unchartedPatterns); }

}  // namespace keepfront
