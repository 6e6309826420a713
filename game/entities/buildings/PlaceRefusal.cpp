/*
 * Judges where a building is being held, tile by tile and as a whole. FindRefusals first lets
 * Refuse look at each tile alone, then compares the heights of those that passed, while
 * WouldStandInVain asks whether it would have anything to do there.
 */
#include "game/entities/buildings/PlaceRefusal.h"

#include "game/board/TileBasement.h"
#include "game/board/ZoneManager.h"
#include "game/entities/buildings/BarricadeEntity.h"

namespace keepfront {

static PlaceRefusal Refuse(const BuildingEntity& building, const TileBasement* tile) {
    using enum PlaceRefusal;
    // The order matters: a missing tile has to be caught before the others read it, and the first
    // reason that fits is the one named.
    return !tile                                                ? Edge
           : !tile->IsFree()                                    ? Taken
           : tile->TileHeight() < building.minimumHeightAllowed ? Path
           : tile->TileHeight() > building.maximumHeightAllowed ? Height
                                                                : None;
}

// Most of its tiles say how high it would stand, so that those are named that one has to get away from.
std::vector<PlaceRefusal> FindRefusals(const BuildingEntity& building) {
    using enum PlaceRefusal;
    auto* barricade = dynamic_cast<const BarricadeEntity*>(&building);
    // Here the list has a single entry for the whole building, not one per tile.
    if (barricade && !barricade->DoesRoadFit()) return {NoPath};
    std::vector<const TileBasement*> tiles;
    std::vector<PlaceRefusal> refusals;
    std::map<int32_t, int> levels;
    for (const GlobalizedTilePos& pos : building.GetFootprint().Tiles()) {
        tiles.push_back(ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(pos));
        refusals.push_back(Refuse(building, tiles.back()));
        if (refusals.back() == None) levels[tiles.back()->TileHeight()]++;
    }
    // In a tie the lowest level wins, as the map is sorted by height. With heights 1, 1 and 2, the
    // tile at 2 becomes a Step.
    auto level = std::ranges::max_element(levels, {}, [](const auto& one) { return one.second; });
    for (size_t i = 0; i < tiles.size(); i++) {
        // If no tile passed, level points past the end, but then no refusal is None and it isn't
        // read.
        if (refusals[i] == None && tiles[i]->TileHeight() != level->first) refusals[i] = Step;
    }
    return refusals;
}

// Its neighbours, troops or the headquarters, from wherever it stands.
static bool ServesOthers(const BuildingData& data) {
    return std::ranges::any_of(data.defaultUpgrade.effects, [](const auto& effect) {
        return effect->gameEffectTarget != GameEffectTarget::Self ||
               effect->gameEffectType == GameEffectType::ExternalGameEffect;
    });
}

bool WouldStandInVain(const BuildingEntity& building) {
    return building.IsOutOfReach() && !ServesOthers(*building.data);
}

}  // namespace keepfront
