/*
 * Hands the footprint of a building to the decal's own material, tile by tile with a mark for
 * those that refuse it, then moves the decal to the root tile and shows it. ShowUnder needs a
 * building with a root tile, which BuildingPreview checks.
 */
#include "presentation/buildings/PlacingGround.h"

#include "engine/scene/NeededTemplate.h"
#include "game/board/TileBasement.h"
#include "game/entities/buildings/PlaceRefusal.h"

namespace keepfront {

COMPONENT(PlacingGround)

PlacingGround& PlacingGround::Make() {
    return *NeededTemplate::Get<"effects/PlacingGround">().Instantiate(nullptr)->Get<PlacingGround>();
}

void PlacingGround::ShowUnder(const BuildingEntity& building) {
    constexpr size_t Most = 16;  // that the shader takes
    std::vector<GlobalizedTilePos> tiles = building.GetFootprint().Tiles();
    std::vector<PlaceRefusal> refusals = FindRefusals(building);
    std::vector<Vector4> marks(Most, Vector4(0));
    // Tiles and refusals are paired by index, so neither list may be overrun; of 20 tiles the
    // first 16 are shown.
    size_t count = std::min({tiles.size(), refusals.size(), Most});
    for (size_t i = 0; i < count; i++)
        marks[i] = {tiles[i].ConvertToVector2(), refusals[i] != PlaceRefusal::None, 0};
    Material& material = OwnMaterial();
    material.SetVectors("_Tiles", marks);
    material.SetInt("_TileCount", static_cast<int32_t>(count));
    material.SetColor("_Valid", validColor);
    material.SetColor("_Invalid", invalidColor);
    GetTransform().SetPosition(building.rootTileBasement->Transform().Position());
    GetObject().SetActive(true);
}

}  // namespace keepfront
