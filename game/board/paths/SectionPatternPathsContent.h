#pragma once

#include "framework/util/SerializableDictionary.h"
#include "game/data/zones/PathDirection.h"

#include <string>
#include <vector>

namespace keepfront {

// The pieces of road of every zone pattern, as they lie when the zone stands unturned in the middle of the
// board.

struct SectionDot {
    int32_t dot = 0;  // the key of a tile
    PathDirection direction = PathDirection::none;
    FIELDS(dot, direction)
};

struct SectionPath {
    std::vector<SectionDot> dots;
    FIELDS(dots)
};

struct SectionPatternEntryPoint {
    int32_t entryPointId = 0;  // the key of the tile on which all its paths begin
    std::vector<SectionPath> paths;
    FIELDS(entryPointId, paths)
};

struct SectionPatternPathsContent {
    SerializableDictionary<std::string, std::vector<SectionPatternEntryPoint>> patterns;
    FIELDS(patterns)
};

}  // namespace keepfront
