#pragma once

#include "engine/core/Ordered.h"
#include "engine/scene/SceneObject.h"
#include "game/board/paths/TilePath.h"
#include "game/data/ids/BaseId.h"
#include "game/data/zones/ZoneShape.h"

namespace keepfront {

class Biome;
class SectionBuilder;
class SectionPattern;
class ZoneAnimation;
class ZoneBasement;
class ZonePreview;

// A piece of land, 5 x 5 tiles: on the board, or in the player's hand. Tiles run from -2 to 2 on both axes,
// and north is at y = -2, however the zone is turned.
class Zone : public Component {
public:
    ZoneId id{""};
    Ref<ZoneBasement> basement;  // its cell, on the board

    // The pieces of its roads, by the tile on which they begin.
    OrderedMap<int32_t, std::vector<std::shared_ptr<TilePath>>> pathsCached;

    Ref<SectionBuilder> sectionBuilder;
    Ref<ZonePreview> zonePreview;
    Ref<ZoneAnimation> zoneAnimation;
    FIELDS(sectionBuilder, zonePreview, zoneAnimation)

    float Angle() const { return angle; }
    ZoneShape Shape() const { return zoneShape; }
    std::string GetSectionPatternName() const;

    void SetSectionPattern(SectionPattern* pattern);
    void SetBiome(Biome* biome);
    void RebuildZone(bool isPreview);

    // In degrees: a quarter turn takes the north side to the west.
    void SetRotation(float yAngle);
    void RotateToRight();

    bool IsPathHere(int32_t x, int32_t y) const;
    bool IsEntryPointHere(int32_t x, int32_t y) const;  // a nest
    bool IsPathToNorth() const { return IsPathHere(0, -2); }
    bool IsPathToSouth() const { return IsPathHere(0, 2); }
    bool IsPathToEast() const { return IsPathHere(2, 0); }
    bool IsPathToWest() const { return IsPathHere(-2, 0); }
    int32_t GetTileHeight(int32_t x, int32_t y) const;  // of the ground, in steps; -1 beyond the zone

    // Takes its pieces of road from the patterns' cache, and the marks on them from the saved companion.
    void LoadTilePathFromPattern();

    void RevealZone();
    // The look of a zone in the player's hand.
    void SetPreview(bool enabled);
    void SetPreviewColor(bool isValid);
    void SetLayer(const std::string& layer);

    // Whether it may stay in its cell as it is turned.
    bool IsPlacementValid(bool& isDangerousForPathsFinding) const;
    int32_t GetNbPath() const;  // sides with a road

private:
    float angle = 0;
    ZoneShape zoneShape = ZoneShape::NoPath;

    const struct SectionNode* NodeAt(int32_t x, int32_t y) const;
    void DetermineZoneShape();
    bool MeetsNeighbours(bool& closesLoop, bool& isDangerousForPathsFinding) const;
};

}  // namespace keepfront
