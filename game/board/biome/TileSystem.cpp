/*
 * Lays the pieces of one ground layer on a cell. For each height step that the layer covers, every
 * tile whose rule matches the corners draws a template, which is then instantiated under the
 * parent and placed by the matrix of the match. The dice are thrown only after a match, and a tile
 * that draws nothing is skipped.
 */
#include "game/board/biome/TileSystem.h"

#include "engine/core/Random.h"
#include "game/board/biome/BoardContent.h"

namespace keepfront {

const Template* Tile::TryGetTileTemplateAt() const {
    Random& random = Random::Cosmetic();
    if (tileObjects.empty() || (probablity < 100 && random.Range(0, 101) >= probablity)) return nullptr;
    if (tileObjects.size() == 1) return tileObjects.front().objectTemplate;
    int32_t total = 0;
    for (const TileObjectData& one : tileObjects) total += one.weight;
    int32_t drawn = random.Range(0, total);
    for (const TileObjectData& one : tileObjects) {
        // With weights 1 and 3 the total is 4: a draw of 0 falls below zero at the first piece, a
        // draw of 2 goes to 1 and then to -2, which takes the second.
        drawn -= one.weight;
        if (drawn < 0) return one.objectTemplate;
    }
    return nullptr;
}

std::unique_ptr<TileSystem> TileSystem::LoadAsset(const std::string& path) {
    return ReadBoardContent<TileSystem>(path);
}

std::vector<SectionObject*> TileSystem::TryGetTileObjectInstance(const glm::ivec3& cell,
                                                                 const CornerNodes& corners,
                                                                 Transform& parent) const {
    std::vector<SectionObject*> placed;
    // Ground runs through steps 1 to 4, Path through step 0 alone, and the rest through 0 to 4.
    int first = heightValidity == HeightValidity::Ground,
        last = heightValidity == HeightValidity::Path ? 0 : 4;
    for (int step = first; step <= last; step++) {
        for (const Tile& tile : tiles) {
            auto turned = tile.rule.Match(corners, heightValidity, step, borderInterpretation);
            const Template* piece = turned ? tile.TryGetTileTemplateAt() : nullptr;
            if (!piece) continue;
            SectionObject* made = piece->Instantiate(&parent)->Get<SectionObject>();
            Transform& place = made->GetTransform();
            place.SetLocalPosition(Vector3(cell) - SectionCenterOffset +
                                   Vector3(0, ConvertHeightToWorldHeight(step), 0));
            // Two mirrors are half a turn, so that at most one remains.
            place.SetLocalRotation(LookRotation(Vector3((*turned)[2]), Vector3((*turned)[1])));
            // A mirror in Z alone turns the forward axis round, so the rotation is half a turn,
            // and the mirror in X set here puts the X axis right again.
            place.SetLocalScale({glm::determinant(*turned) < 0 ? -1 : 1, 1, 1});
            placed.push_back(made);
        }
    }
    return placed;
}

}  // namespace keepfront
