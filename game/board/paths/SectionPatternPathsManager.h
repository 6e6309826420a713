#pragma once

#include "framework/util/MonoSingleton.h"
#include "game/board/paths/SectionPatternPathsContent.h"
#include "game/board/paths/TilePathSearch.h"

#include <filesystem>

namespace keepfront {

class Zone;

// Knows the roads of every zone pattern, so that nobody has to walk them tile by tile during a run. They come
// from content/ZonePathsDefinitions.json. After a zone was redrawn, "make-zone-paths" writes that file anew.
class SectionPatternPathsManager : public MonoSingleton<SectionPatternPathsManager> {
public:
    // Once, before the first zone is placed. Without the file, it finds all roads itself.
    Routine TryCreatePatternsCaching();

    // A placed zone's pieces of road, by the tile of the board on which they begin.
    OrderedMap<int32_t, std::vector<std::shared_ptr<TilePath>>> LoadTilePathsFromPattern(Zone& zone) const;

    // Finds all roads, with one zone after the other alone on the board: it must not be in use.
    Routine CPC_CreateTilePathsPerZone();
    // One line for each pattern.
    std::string ToText() const;

    static std::filesystem::path SaveFile();
    // What the file lacks, or says wrongly: a zone would miss it when it is placed.
    static std::vector<std::string> Mistakes();

private:
    SectionPatternPathsContent patternsContent;
    bool cacheCreated = false;

    void OnInitialize() override {}
    void SavePathsOf(Zone* zone, const std::vector<GlobalizedTilePos>& starts);
};

}  // namespace keepfront
