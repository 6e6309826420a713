#pragma once

#include "engine/core/Asset.h"
#include "engine/scene/Template.h"
#include "game/board/biome/SectionObject.h"
#include "game/board/biome/TileRule.h"

namespace keepfront {

// One of the pieces of ground that fit the same place.
struct TileObjectData {
    Ref<Template> objectTemplate;  // with a SectionObject
    int32_t weight = 1;            // how often it is taken, against the others
    FIELDS(objectTemplate, weight)
};

// A kind of piece: where it fits, and what it looks like.
struct Tile {
    TileRule rule;
    int32_t probablity = 100;  // in percent
    std::vector<TileObjectData> tileObjects;
    FIELDS(rule, probablity, tileObjects)

    // Nothing when the dice leave the place empty.
    const Template* TryGetTileTemplateAt() const;
};

// One layer of a biome's ground, such as its roads or its cliffs, laid piece by piece.
class TileSystem : public Asset {
public:
    std::string materialID;
    BorderInterpretation borderInterpretation = BorderInterpretation::Empty;
    HeightValidity heightValidity = HeightValidity::All;
    bool shouldCombine = true;  // the pieces become a part of the zone's one mesh
    std::vector<Tile> tiles;    // every one that fits is placed
    FIELDS(materialID, borderInterpretation, heightValidity, shouldCombine, tiles)

    static std::unique_ptr<TileSystem> LoadAsset(const std::string& path);

    // All pieces of one cell of the ground, which lies between four nodes.
    std::vector<SectionObject*> TryGetTileObjectInstance(const glm::ivec3& cell, const CornerNodes& corners,
                                                         Transform& parent) const;

    static float ConvertHeightToWorldHeight(int height) { return static_cast<float>(height) * 0.25f; }
};

}  // namespace keepfront
