/*
 * Adds things to the board around a new zone: a neutral building on raised ground, and flat zones
 * in enclosed holes. SpawnNeutralBuilding is a routine that first makes sure a place and a
 * candidate exist, then draws them, waits for the entity, and places and registers it before
 * announcing it. FillTheVoid looks at the four cells beside the given one and tries a filler as a
 * preview before registering it.
 */
#include "game/flow/placing/NewLand.h"

#include "game/board/inhand/ZonePreviewScreen.h"
#include "game/data/ids/NeutralsType.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityFactory.h"
#include "game/entities/InVain.h"
#include "game/entities/buildings/NeutralTowerEntity.h"
#include "game/flow/RunParts.h"
#include "game/rules/RandomService.h"

namespace keepfront {

constexpr PathDirection Sides[] = {PathDirection::north, PathDirection::south, PathDirection::west,
                                   PathDirection::east};

static bool IsHigh(const GlobalizedTilePos& pos) {
    const TileBasement* tile = Zones().GetTileBasementByGlobalizedTilePos(pos);
    return tile && tile->IsFree() && tile->TileHeight() > 0;
}

// The tile needs a free raised neighbour on at least one side, and that neighbour may lie in the
// next zone.
static bool IsPlaceValidForNeutralBuilding(const GlobalizedTilePos& pos) {
    return IsHigh(pos) && std::ranges::any_of(Sides, [&](auto side) { return IsHigh(pos.Next(side)); });
}

// Callers pass the last value they want, such as 2 for a tile offset or size - 1 for an index.
static int32_t Draw(int32_t first, int32_t last) {
    return RandomService::Range(RandomType::Zone, first, last);
}

// Some cut a price that goes no lower.
static bool GivesNothing(const std::string& id) {
    return AreInVain(BuildingData::ResourceLoadNeutral(id).defaultUpgrade.effects);
}

// The id is taken by value because the routine outlives the call. The cell is only referred to, so
// it must exist until the routine ends.
Routine NewLand::SpawnNeutralBuilding(ZoneBasement& cell, std::string id) {
    bool hasPlace = false;
    // The draw below repeats until it hits a valid tile, so it would not end if there were none.
    cell.GetAllTileBasement([&](TileBasement& tile) {
        hasPlace = hasPlace || IsPlaceValidForNeutralBuilding(tile.globalizedTilePos);
    });
    std::vector<std::string> known(NeutralsType::Keys.begin(), NeutralsType::Keys.end());
    std::erase_if(known,
                  [](auto& one) { return !RunningGame::Get().isBuildingUnlocked(one) || GivesNothing(one); });
    // A forced id goes ahead even if it isn't unlocked or gives nothing; the filtered list matters
    // only when the dice choose.
    if (!hasPlace || (id.empty() && known.empty())) co_return;

    GlobalizedTilePos place(0, 0);
    do {
        int32_t x = Draw(-2, 2), y = Draw(-2, 2);
        // Cells are five tiles wide and centred on multiples of five: zonePos.X = 2 gives x from 8
        // to 12.
        place = {5 * cell.zonePos.X + x, 5 * cell.zonePos.Y + y};
    } while (!IsPlaceValidForNeutralBuilding(place));
    if (id.empty()) id = known[Draw(0, static_cast<int32_t>(known.size()) - 1)];

    // Shared with the callback, so it can still write its result if this routine is gone by then.
    auto made = std::make_shared<Ref<BuildingEntity>>();
    EntityFactory::Instance().InstantiateNeutralTower(id, &ZonePreviewScreen::Instance()->GetTransform(),
                                                      [made](BuildingEntity& one) { *made = &one; });
    while (!*made) co_await NextFrame{};
    BuildingEntity& building = **made;
    building.IsBuildingPreview = false;
    for (int32_t turns = Draw(0, 3); turns > 0; turns--) building.RotateToRight(true);
    building.SetSaveDataID(EntityManager::Instance()->GetNewSavedEntityId());
    building.PlaceIt(*Zones().GetTileBasementByGlobalizedTilePos(place), true, true);
    EntityManager::Instance()->AddEntity(building);
    // The cast to a reference throws if the id made another kind of building.
    dynamic_cast<NeutralTowerEntity&>(building).CheckIfAnyAdjacentBuilding();
    Signal<GameplayEvent::OnDiscoveringNeutral>::Send(&building);
}

static void Fill(const NormalizedZonePos& pos) {
    const Zone* north = Zones().GetZoneByNormalizedPos(pos.Next(PathDirection::north));
    const Zone* south = Zones().GetZoneByNormalizedPos(pos.Next(PathDirection::south));
    const Zone* east = Zones().GetZoneByNormalizedPos(pos.Next(PathDirection::east));
    const Zone* west = Zones().GetZoneByNormalizedPos(pos.Next(PathDirection::west));
    if (Zones().GetZoneByNormalizedPos(pos) || !north || !south || !east || !west) return;
    // A road leading into the hole from any side rules it out, since the shapes excluded below
    // leave it nothing to join.
    if (north->IsPathToSouth() || south->IsPathToNorth() || east->IsPathToWest() || west->IsPathToEast())
        return;
    OrderedSet<ZoneShape> excluded{ZoneShape::L, ZoneShape::T, ZoneShape::X, ZoneShape::StraigthLine};
    Zone* filler = Zones().InstantiateNewZone(excluded);
    ZoneBasement& cell = Zones().GetZoneBasementByNormalizedPos(pos);
    cell.AddZonePreview(*filler);
    bool isDangerous;
    // The check needs the filler on the cell as a preview, so a refused one is taken off again
    // before it is destroyed. The danger flag isn't used here.
    if (cell.isPreviewPlacementValid(isDangerous)) {
        cell.RegisterZone(*filler, true, true);
        filler->LoadTilePathFromPattern();
    } else {
        cell.RemoveZonePreview();
        Destroy(&filler->GetObject());
    }
}

void NewLand::FillTheVoid(const NormalizedZonePos& around) {
    for (PathDirection side : Sides) Fill(around.Next(side));
}

}  // namespace keepfront
