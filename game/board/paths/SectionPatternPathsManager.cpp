/*
 * Keeps the pieces of road of each zone pattern relative to the zone's middle, and turns and
 * shifts them onto the board for a placed zone. The patterns are read from the file, or found with
 * TilePathSearch when that gives none. TryCreatePatternsCaching must have finished before
 * LoadTilePathsFromPattern is called, since a pattern that isn't there makes it throw. The search
 * registers zones on the shared board and clears it after each, so it can't run while a board is
 * in play.
 */
#include "game/board/paths/SectionPatternPathsManager.h"

#include "engine/core/Files.h"
#include "game/board/Zone.h"
#include "game/board/ZoneFactory.h"
#include "game/board/ZoneManager.h"
#include "game/board/places/ZoneUtils.h"
#include "game/data/zones/ZoneRootData.h"

namespace keepfront {

COMPONENT(SectionPatternPathsManager)

std::filesystem::path SectionPatternPathsManager::SaveFile() {
    return Folders::Content() / "ZonePathsDefinitions.json";
}

// Without the file the content stays empty. Both callers take that as a sign that the roads are to
// be found anew, and not as a mistake.
static SectionPatternPathsContent ReadPaths(std::vector<std::string>* mistakes) {
    SectionPatternPathsContent content;
    const std::string file = SectionPatternPathsManager::SaveFile().filename();
    if (auto text = ReadFile(SectionPatternPathsManager::SaveFile())) {
        JsonDocument document(*text, file);
        JsonReader::Options options{.file = file, .mistakes = mistakes};
        Read(JsonReader(*document, options), content);
    }
    return content;
}

// Dots are kept relative to the middle of a zone of 5 x 5 tiles, so both coordinates run from -2
// to 2. A dot at {3, 0} would already lie in the neighbouring zone.
static bool LiesInZone(const SectionDot& dot) {
    const GlobalizedTilePos tile(dot.dot);
    return std::max(std::abs(tile.X), std::abs(tile.Y)) <= 2;
}

std::vector<std::string> SectionPatternPathsManager::Mistakes() {
    std::vector<std::string> mistakes;
    const SectionPatternPathsContent content = ReadPaths(&mistakes);
    if (content.patterns.empty()) return mistakes;  // it will be made anew
    auto check = [&](const std::string& zone) {
        const auto* entries = content.patterns.Find(zone);
        bool isWhole =
            entries && std::ranges::all_of(*entries, [](const SectionPatternEntryPoint& entry) {
                // LoadTilePathsFromPattern takes the first path of each entry and the first and
                // last dot of each path without a test, so an entry without paths or a path
                // without dots counts as missing.
                return !entry.paths.empty() && std::ranges::all_of(entry.paths, [](const SectionPath& path) {
                    return !path.dots.empty() && std::ranges::all_of(path.dots, LiesInZone);
                });
            });
        if (!isWhole)
            mistakes.push_back(fmt::format("{}: the roads of {} are missing: run make-zone-paths",
                                           SaveFile().filename().string(), zone));
    };
    const ZoneRootData& zones = ZoneRootData::Load();
    for (const ZoneId& id : zones.GetZoneKeys()) check(id.ToString());
    for (const ZoneId& id : zones.GetNestZoneKeys()) check(id.ToString());
    for (const HQId& id : zones.GetHQKeys()) check(id.ToString());
    return mistakes;
}

Routine SectionPatternPathsManager::TryCreatePatternsCaching() {
    // The flag is set before anything is awaited, so a second call never begins a second search.
    // It returns at once, even while the first call is still finding roads.
    if (std::exchange(cacheCreated, true)) co_return;
    patternsContent = ReadPaths(nullptr);
    if (patternsContent.patterns.empty()) co_await CPC_CreateTilePathsPerZone();
}

// Each dot is first turned about the zone's middle and then moved to where that middle lies on the
// board. In an unturned zone at {1, 0} the middle is tile {5, 0}, so the dot {0, -2} comes to lie
// on {5, -2}.
OrderedMap<int32_t, std::vector<std::shared_ptr<TilePath>>>
SectionPatternPathsManager::LoadTilePathsFromPattern(Zone& zone) const {
    GlobalizedTilePos center = NormalizedTilePos{0, 0, zone.basement->zonePos}.ConvertToGlobalizedTilePos();
    float angle = -zone.Angle();
    auto load = [&](const SectionPath& from) {
        auto piece = std::make_shared<TilePath>();
        piece->zone = &zone;
        for (const SectionDot& dot : from.dots) {
            GlobalizedTilePos tile(dot.dot);
            glm::ivec2 turned = ZoneUtils::Vecton2IntRotation(tile.X, tile.Y, angle);
            // The dot keeps a plain pointer to its piece. When it is copied into a longer way,
            // TilePath::MarkAsRemoved still reaches the piece through it, so the piece has to
            // outlive such copies.
            piece->Tiles.push_back({center + GlobalizedTilePos(turned.x, turned.y),
                                    ZoneUtils::RotateDirection(dot.direction, angle), piece.get()});
        }
        // The end is taken relative to the middle again, but already turned. A piece that ends
        // elsewhere keeps an empty NestZoneName, by which ZonePathSearch knows that the way goes
        // on behind it.
        GlobalizedTilePos end = piece->LastDot().Pos - center;
        if (zone.IsEntryPointHere(end.X, end.Y)) piece->NestZoneName = zone.GetSectionPatternName();
        return piece;
    };
    OrderedMap<int32_t, std::vector<std::shared_ptr<TilePath>>> pieces;
    const auto* entries = patternsContent.patterns.Find(zone.GetSectionPatternName());
    if (!entries)
        throw std::out_of_range(fmt::format("The roads of {} are missing in {}: run make-zone-paths.",
                                            zone.GetSectionPatternName(), SaveFile().string()));
    for (const SectionPatternEntryPoint& entry : *entries) {
        std::vector<std::shared_ptr<TilePath>> beginningHere;
        for (const SectionPath& path : entry.paths) beginningHere.push_back(load(path));
        // The key is read after turning, because the search looks pieces up by tiles of the board.
        // One key serves the whole entry, as its paths all begin on the same tile.
        int32_t begin = beginningHere.front()->Tiles.front().Pos.Key();
        pieces.Add(begin, std::move(beginningHere));
    }
    return pieces;
}

Routine SectionPatternPathsManager::CPC_CreateTilePathsPerZone() {
    const ZoneRootData& zones = ZoneRootData::Load();
    const ZoneFactory& factory = ZoneFactory::Instance();
    patternsContent.patterns.clear();
    std::vector<ZoneId> ids = zones.GetZoneKeys();
    for (const ZoneId& id : zones.GetNestZoneKeys()) ids.push_back(id);
    for (const ZoneId& id : ids) {
        // Each start lies one tile beyond the middle of a side, so that the way begins with the
        // step onto the zone's edge: from {0, -3} onto {0, -2}. The headquarters below has its
        // roads begin in its middle instead.
        SavePathsOf(factory.InstantiateZone(id), {{0, -3}, {-3, 0}, {3, 0}, {0, 3}});
        co_await NextFrame{};
    }
    for (const HQId& id : zones.GetHQKeys()) {
        SavePathsOf(factory.InstantiateHeadQuarterZone(nullptr, zones.GetHqSectionPattern(id)), {{0, 0}});
        co_await NextFrame{};
    }
}

// Roads that begin in the middle of the zone begin with that tile.
void SectionPatternPathsManager::SavePathsOf(Zone* zone, const std::vector<GlobalizedTilePos>& starts) {
    ZoneManager& board = *ZoneManager::Instance();
    // In the middle of the board the keys of tiles are at the same time positions relative to the
    // zone, which is what LoadTilePathsFromPattern expects of a dot.
    board.GetZoneBasementByNormalizedPos({0, 0}).RegisterZone(*zone);
    OrderedMap<int32_t, SectionPatternEntryPoint> entries;
    for (const GlobalizedTilePos& start : starts) {
        for (const TilePathSearch::Way& way : TilePathSearch().PathFindingByTile(start)) {
            SectionPath path;
            // The search leaves out the tile it starts from, but a way from the headquarters needs
            // it: TilePath::HqExit reads the second tile as the gate. The added dot takes the
            // direction of the first step.
            if (start == GlobalizedTilePos()) path.dots.push_back({start.Key(), way.front().Direction});
            for (const TilePathDot& dot : way) path.dots.push_back({dot.Pos.Key(), dot.Direction});
            int32_t begin = path.dots.front().dot;
            entries[begin].entryPointId = begin;
            entries[begin].paths.push_back(std::move(path));
        }
    }
    std::vector<SectionPatternEntryPoint>& saved = patternsContent.patterns[zone->GetSectionPatternName()];
    for (auto& [begin, entry] : entries) saved.push_back(std::move(entry));
    board.Clear();
}

std::string SectionPatternPathsManager::ToText() const {
    std::string text = "{\"patterns\": {\n";
    for (const auto& [pattern, entries] : patternsContent.patterns) {
        // The text ends with this brace only before the first pattern, so commas come between
        // patterns and none after the last.
        if (!text.ends_with("{\n")) text += ",\n";
        text += fmt::format("\"{}\": {}", pattern, WriteText(entries));
    }
    return text + "\n}}\n";
}

}  // namespace keepfront
