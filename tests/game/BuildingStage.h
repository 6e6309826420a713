/*
 * Gives tests a small board and the means to put buildings on it. The constructor lays a
 * headquarters zone and a second zone; Make then has the factory deliver a building that stands
 * nowhere yet, PlaceFor can look for a tile, and Place puts it down, registers it with the manager
 * and signals that it stands.
 */
#pragma once

#include "game/data/ids/HQsType.h"
#include "game/data/ids/NeutralsType.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityFactory.h"
#include "game/entities/EntityManager.h"
#include "tests/game/BoardStage.h"

namespace keepfront {

// A board with a headquarters, and high ground to build on.
struct Buildings : testing::Test {
    // Stays the first field: members are initialised in the order they are declared, and factory
    // is added through it.
    BoardStage stage;
    EntityManager& manager = *EntityManager::Instance();
    ZoneManager& board = *ZoneManager::Instance();
    EntityFactory& factory = *stage.Add<EntityFactory>();

    Buildings() {
        stage.Place("HQ01_NS", 0, 0, "NS");
        stage.Place("ZoneC1_002", 0, 1, "NE");
        RunningGame::Get().isSwarmReady = [] { return true; };
    }

    // Where the building fits, as it is turned.
    TileBasement* PlaceFor(BuildingEntity& building) {
        for (int32_t y = -2; y <= 7; y++) {
            for (int32_t x = -2; x <= 2; x++) {
                TileBasement& tile = *board.GetTileBasementByGlobalizedTilePos({x, y});
                tile.AddEntityPreview(building);
                bool fits = building.ValidatePlacement();
                // Taken off before returning, so that no try, failed or not, leaves a preview on
                // the board.
                tile.RemoveEntityPreview();
                if (fits) return &tile;
            }
        }
        return nullptr;
    }

    BuildingEntity& Make(const std::string& id) {
        BuildingEntity* made = nullptr;
        auto deliver = [&](BuildingEntity& building) { made = &building; };
        // An id in neither list goes to the regular towers. deliver has to run before the call
        // returns, as made is dereferenced right after.
        if (std::ranges::count(HQsType::Keys, id)) {
            factory.InstantiateHQ(id, nullptr, deliver);
        } else if (std::ranges::count(NeutralsType::Keys, id)) {
            factory.InstantiateNeutralTower(id, nullptr, deliver);
        } else {
            factory.InstantiateRegularTower(id, nullptr, true, nullptr, deliver);
        }
        return *made;
    }

    BuildingEntity& Place(const std::string& id, const GlobalizedTilePos& pos) {
        return Place(Make(id), pos);
    }
    BuildingEntity& Place(BuildingEntity& made, const GlobalizedTilePos& pos) {
        made.SetSaveDataID(manager.GetNewSavedEntityId());
        made.PlaceIt(*board.GetTileBasementByGlobalizedTilePos(pos), true, false);
        manager.AddEntity(made);
        Signal<GameplayEvent::OnBuildingPlace>::Send(&made);
        return made;
    }
};

}  // namespace keepfront
