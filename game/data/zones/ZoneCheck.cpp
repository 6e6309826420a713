/*
 * Checks the zone data in a folder and returns what is wrong with it as lines of text. CheckZones
 * reads the data, then takes the four kinds of zones in turn: it compares their ids with the
 * catalogue and gives each section that could be read to a ZoneCheck. That tests the land by rules
 * common to all kinds, then the rules of its own kind, and asks Roads where the roads lead.
 * Mistakes are added to one shared list and stop nothing, so a single run reports on all zones.
 */
#include "game/data/zones/ZoneCheck.h"

#include "game/data/zones/HQPatternsEnum.h"
#include "game/data/zones/NestZonePatternsEnum.h"
#include "game/data/zones/UnchartedPatternsEnum.h"
#include "game/data/zones/ZonePatternsEnum.h"
#include "game/data/zones/ZoneRootData.h"

#include <algorithm>
#include <fmt/format.h>

namespace keepfront {

using Tile = glm::ivec2;  // from (-2, -2) in the north-west to (2, 2) in the south-east

// North, east, south, west: CheckHQ pairs these by index with the letters of "NESW", so the order
// must stay.
constexpr std::array<Tile, 4> Ways{{{0, -1}, {1, 0}, {0, 1}, {-1, 0}}};

// The larger distance from the centre decides: (-2, 1) gives 2 and is on the edge, (1, 1) gives 1
// and is not.
static bool IsEdge(Tile tile) { return std::max(std::abs(tile.x), std::abs(tile.y)) == 2; }
static bool IsExit(Tile tile) { return IsEdge(tile) && (tile.x == 0 || tile.y == 0); }

// Answers where the roads of one section run. Tiles beyond the zone count as neither road nor
// nest, so callers may ask about neighbours of an edge tile without checking bounds. It keeps a
// reference, so the section must outlive it.
class Roads {
public:
    explicit Roads(const Section& section) : section(section) {}

    bool IsRoad(Tile tile) const {
        const SectionNode* node = section.Tile(tile.x, tile.y);
        return node && node->isPath;
    }
    bool IsNest(Tile tile) const {
        const SectionNode* node = section.Tile(tile.x, tile.y);
        return node && node->isEntryPoint;
    }

    std::vector<Tile> Beside(Tile tile) const {
        std::vector<Tile> roads;
        for (Tile way : Ways) {
            if (IsRoad(tile + way)) roads.push_back(tile + way);
        }
        return roads;
    }

    // Wherever the road leads from here. It ends at a nest, for nobody walks over one.
    std::vector<Tile> Reach(Tile from) const {
        // The list is both the result and the queue of tiles still to visit. It grows during the
        // loop, which is why the loop counts by index: push_back may invalidate iterators. The
        // search ends because no tile enters twice.
        std::vector<Tile> reached{from};
        for (size_t i = 0; i < reached.size(); i++) {
            // A nest is part of the result, but the search does not go on from it.
            if (IsNest(reached[i])) continue;
            for (Tile next : Beside(reached[i])) {
                if (std::ranges::find(reached, next) == reached.end()) reached.push_back(next);
            }
        }
        return reached;
    }

private:
    const Section& section;
};

// Checks one zone and writes down what is wrong with it.
class ZoneCheck {
public:
    // The roads are built from the member section, which must therefore stay declared before them.
    // The file name, pattern and list are only referred to and must outlive the check.
    ZoneCheck(std::string_view file, const SectionPattern& pattern, std::vector<std::string>& mistakes)
        : file(file), id(pattern.name), section(pattern.section), roads(section), mistakes(mistakes) {}

    void CheckZone(ZoneShape shape, bool hasNest) {
        CheckLand();
        if (shape != ShapeOfId()) {
            Mistake("its roads make the shape {}, its id says {}", NameOf(shape), NameOf(ShapeOfId()));
        }
        int nests = 0;
        ForEachTile([&](Tile tile) {
            // Nests are asked for first because a '*' lies at height 0 and so is a road as well.
            // CheckRoad would report a nest at the end of a side road as leading nowhere.
            if (roads.IsNest(tile)) {
                nests++;
                CheckNest(tile);
            } else if (roads.IsRoad(tile)) {
                CheckRoad(tile);
            }
        });
        if (hasNest && nests == 0) Mistake("it has no nest");
        if (!hasNest && nests > 0) Mistake("it has a nest");
    }

    // A crossing under the headquarters, and a straight road to each side that the id names.
    void CheckHQ(ZonePathType pathType) {
        CheckLand();
        // What follows the underscore: "NES" for HQ01_NES, so pathType must have the value 3.
        std::string_view sides = std::string_view(id).substr(id.find('_') + 1);
        if (static_cast<size_t>(pathType) != sides.size()) {
            Mistake("pathType is {}, its id names {} sides", NameOf(pathType), sides.size());
        }
        ForEachTile([&](Tile tile) {
            bool expected = tile == Tile(0, 0);
            for (size_t i = 0; i < Ways.size(); i++) {
                // Each way covers two tiles, the inner one and the exit. HQ01_N thus expects a
                // road at (0, 0), (0, -1) and (0, -2) and nowhere else.
                bool onTheWay = tile == Ways[i] || tile == 2 * Ways[i];
                expected |= onTheWay && sides.find("NESW"[i]) != sides.npos;
            }
            // A nest is a mistake even where a road is expected.
            if (roads.IsRoad(tile) != expected || roads.IsNest(tile)) {
                Mistake("{}: expected {}", Place(tile), expected ? "a road" : "no road");
            }
        });
    }

    void CheckUncharted() {
        CheckLand();
        ForEachTile([&](Tile tile) {
            // This finds nests too, as their tiles are roads.
            if (roads.IsRoad(tile)) Mistake("{}: nobody has built a road here yet", Place(tile));
        });
    }

private:
    std::string_view file;
    const std::string& id;
    const Section& section;
    Roads roads;
    std::vector<std::string>& mistakes;

    // Roads that meet wherever two zones meet, and hills that are whole wherever a zone is laid. As corners
    // are never road, every zone also has room for two buildings side by side.
    void CheckLand() {
        ForEachTile([&](Tile tile) {
            if (IsEdge(tile) && !IsExit(tile) && roads.IsRoad(tile)) {
                Mistake("{}: a road may leave only at the middle of a side", Place(tile));
            }
            // Tile gives null for a section without nodes, so this needs an initialized one.
            // CheckZones passes on no other.
            if (IsEdge(tile) && section.Tile(tile.x, tile.y)->height > 2) {
                Mistake("{}: the edge may be no higher than 2", Place(tile));
            }
            // Looks east and south only, so a block of four is reported once, at its north-western
            // tile.
            if (roads.IsRoad(tile) && roads.IsRoad(tile + Tile(1, 0)) && roads.IsRoad(tile + Tile(0, 1)) &&
                roads.IsRoad(tile + Tile(1, 1))) {
                Mistake("{}: the road is two tiles wide", Place(tile));
            }
        });
    }

    void CheckRoad(Tile tile) {
        // Inside the zone a road tile needs a way in and a way out. Edge tiles are exempt, since
        // their road goes on in the next zone.
        if (!IsEdge(tile) && roads.Beside(tile).size() < 2)
            Mistake("{}: the road leads nowhere", Place(tile));
        if (!IsExit(tile)) return;
        // Reach includes the tile it starts from, so that one must not count as its own
        // destination.
        auto isEnd = [&](Tile end) { return end != tile && (IsExit(end) || roads.IsNest(end)); };
        if (std::ranges::none_of(roads.Reach(tile), isEnd)) {
            Mistake("{}: the road reaches no other side", Place(tile));
        }
    }

    // A nest may stand between two roads only if they also meet elsewhere.
    void CheckNest(Tile nest) {
        std::vector<Tile> beside = roads.Beside(nest);
        // Starts at one neighbour. As Reach never passes through a nest, any other neighbour it
        // finds is connected by another route. With a single neighbour the test holds at once.
        std::vector<Tile> reached = beside.empty() ? beside : roads.Reach(beside[0]);
        auto isReached = [&](Tile road) { return std::ranges::find(reached, road) != reached.end(); };
        if (IsExit(nest) || beside.empty() || !std::ranges::all_of(beside, isReached)) {
            Mistake("{}: a nest must lie at the end of a side road", Place(nest));
        }
    }

    // The letter behind "Zone", as in ZoneC1_001.
    ZoneShape ShapeOfId() const {
        // Takes the character four places after the start of "Zone", so NestZoneT1_002 gives 'T'
        // just as a plain zone would. Mind the letters: 'C' stands for the shape L, and 'L' for
        // the straight line.
        switch (id[id.find("Zone") + 4]) {
            case 'C':
                return ZoneShape::L;
            case 'L':
                return ZoneShape::StraigthLine;
            case 'T':
                return ZoneShape::T;
            case 'X':
                return ZoneShape::X;
            default:
                return ZoneShape::NoPath;
        }
    }

    static void ForEachTile(const std::function<void(Tile)>& check) {
        for (int y = -2; y <= 2; y++) {
            for (int x = -2; x <= 2; x++) check({x, y});
        }
    }

    // Counts from 1, as an author counts in the written map: (-2, -2) is row 1, column 1.
    static std::string Place(Tile tile) { return fmt::format("row {}, column {}", tile.y + 3, tile.x + 3); }

    template <class... A>
    void Mistake(fmt::format_string<A...> text, A&&... arguments) {
        mistakes.push_back(
            fmt::format("{}: {}: {}", file, id, fmt::format(text, std::forward<A>(arguments)...)));
    }
};

// The order counts as well: zones are drawn by it, so a new one in between would change every board.
template <class Id, class Content>
static void CheckIds(std::string_view file, const OrderedMap<Id, Content>& zones,
                     const std::vector<Id>& catalogue, std::vector<std::string>& mistakes) {
    // Tells below whether this call added anything, since the list already holds mistakes from
    // earlier checks.
    size_t before = mistakes.size();
    for (auto& [id, zone] : zones) {
        if (std::ranges::find(catalogue, id) == catalogue.end())
            mistakes.push_back(fmt::format("{}: {}: no such id", file, id.ToString()));
    }
    for (const Id& id : catalogue) {
        if (!zones.Contains(id)) mistakes.push_back(fmt::format("{}: {}: missing", file, id.ToString()));
    }
    // The order is compared only when both sides hold the same ids. A single missing one would
    // shift all that follow and make them look misplaced.
    if (mistakes.size() > before) return;
    // Finds the first difference only: with A, B, C in the catalogue and A, C, B in the data, it
    // reports that B was expected at C.
    auto misplaced = std::ranges::mismatch(zones, catalogue, {}, [](auto& zone) { return zone.first; });
    if (misplaced.in2 != catalogue.end())
        mistakes.push_back(fmt::format("{}: {}: expected {} here", file, misplaced.in1->first.ToString(),
                                       misplaced.in2->ToString()));
}

std::vector<std::string> CheckZones(const std::filesystem::path& folder) {
    std::vector<std::string> mistakes;
    ZoneRootData data;
    data.Read(folder, &mistakes);

    auto check = [&](std::string_view file, const auto& zones, const auto& catalogue, auto checkZone) {
        CheckIds(file, zones, catalogue, mistakes);
        // A zone with an unknown id is still checked. A section left empty is passed over, since
        // ReadJson has already reported why it could not be read.
        for (auto& [id, zone] : zones) {
            if (!zone.sectionPattern) {
                mistakes.push_back(fmt::format("{}: {}: no sectionPattern", file, id.ToString()));
            } else if (zone.sectionPattern->section.Initialized()) {
                ZoneCheck one(file, *zone.sectionPattern, mistakes);
                checkZone(one, zone);
            }
        }
    };
    // The flag says whether a nest must be there: ordinary zones may have none, nest zones need at
    // least one.
    check("zones.json", data.zonePatterns, ZonePatternsEnum::Items,
          [](ZoneCheck& check, const ZoneDataContent& zone) { check.CheckZone(zone.Shape(), false); });
    check("nest-zones.json", data.nestZonePatterns, NestZonePatternsEnum::Items,
          [](ZoneCheck& check, const ZoneDataContent& zone) { check.CheckZone(zone.Shape(), true); });
    check("hq-zones.json", data.hqPatterns, HQPatternsEnum::Items,
          [](ZoneCheck& check, const HQDataContent& zone) { check.CheckHQ(zone.pathType); });
    check("uncharted-zones.json", data.unchartedPatterns, UnchartedPatternsEnum::Items,
          [](ZoneCheck& check, const UnchartedDataContent&) { check.CheckUncharted(); });
    return mistakes;
}

}  // namespace keepfront
