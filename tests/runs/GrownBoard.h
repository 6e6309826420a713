/*
 * Plays a run forward to its ninth round and gives tests the means to put buildings and characters
 * on the board it has grown. A test usually makes a building, looks for a tile with PlaceFor,
 * which also turns the building until it fits, and then hands both to Place. PlaceRound does
 * without that search and fills the free tiles around a footprint. Send puts a character on a path
 * at a given dot. The board is reached through the game's singletons, so the fixture's stage and
 * player have to live as long as the test.
 */
#pragma once

#include "game/board/ZoneManager.h"
#include "game/board/paths/PathsManager.h"
#include "game/board/paths/TilePath.h"
#include "game/data/ids/EnemyCharactersType.h"
#include "game/data/ids/NeutralsType.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityFactory.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/weapons/StraightLineWeapon.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"
#include "tools/ScriptedHands.h"

namespace keepfront {

// The board of a run in its ninth round, on which any building can be placed and anybody sent.
class GrownBoard : public testing::Test {
protected:
    explicit GrownBoard(const std::string& hero = "F1H01") : manager(GrowBoard(hero)) {}

    Stage stage;
    RunPlayer player{"GREENS"};
    // The order of these members matters: GrowBoard runs while this one is initialised and uses
    // the player above it, and the paths below are fetched after the land has been laid.
    EntityManager& manager;
    const std::vector<std::shared_ptr<TilePath>>& paths = PathsManager::Instance()->Paths;

    EntityManager& GrowBoard(const std::string& hero) {
        player.Game().heroType = hero;
        for (int wave = 1; wave <= 8; wave++) {
            player.Prepare();
            player.SkipWave();
        }
        // Eight waves have been prepared and skipped. The ninth is prepared but not skipped, so
        // the board stands ready before it.
        player.Prepare();
        RunningGame::Get().isSwarmReady = [] { return true; };
        // With so many hit points the headquarters outlasts what a test sends against it, and the
        // run doesn't end in the middle.
        EntityManager::Instance()->GetHQEntity()->OverrideHP(1e9f, GameEffectValue(1e9f));
        return *EntityManager::Instance();
    }

    // The factory hands the building over through the callback, which writes to a local. It has to
    // be called before the factory returns, or there is nothing to dereference. An id that is not
    // among the neutrals is taken for a regular tower.
    static BuildingEntity& Make(const std::string& id) {
        BuildingEntity* made = nullptr;
        auto deliver = [&](BuildingEntity& building) { made = &building; };
        if (std::ranges::count(NeutralsType::Keys, id)) {
            EntityFactory::Instance().InstantiateNeutralTower(id, nullptr, deliver);
        } else {
            EntityFactory::Instance().InstantiateRegularTower(id, nullptr, true, nullptr, deliver);
        }
        return *made;
    }

    static TileBasement& TileAt(const GlobalizedTilePos& pos) {
        return *ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(pos);
    }

    // What fires along a line needs a way on it.
    static bool LooksAtNothing(const BuildingEntity& building) {
        // Other weapons give null in the cast and don't count. One line weapon without a target on
        // the path is enough to refuse the place.
        return std::ranges::any_of(building.weaponSlots, [](auto& slot) {
            auto* weapon = dynamic_cast<const StraightLineWeapon*>(slot->weapon.Get());
            return weapon && weapon->TargetsOnPath().empty();
        });
    }

    // Beside a way of the foes, or else on it.
    TileBasement& PlaceFor(
        BuildingEntity& building,
        const std::function<bool(const TileBasement&)>& test = [](auto&) { return true; }) const {
        std::vector<GlobalizedTilePos> places = player.BestPlaces(*building.data);
        for (const TilePathDot& dot : paths.front()->Tiles) places.push_back(dot.Pos);
        for (const GlobalizedTilePos& place : places) {
            TileBasement& tile = TileAt(place);
            // The preview has to lie on the tile while the three questions are asked, and it is
            // taken off before the answer is used. On success the building keeps the heading that
            // fitted, so Place can follow directly.
            for (int turn = 0; turn < 4; turn++) {
                tile.AddEntityPreview(building);
                bool fits = building.ValidatePlacement() && !LooksAtNothing(building) && test(tile);
                tile.RemoveEntityPreview();
                if (fits) return tile;
                building.RotateToRight(false);
            }
        }
        throw std::runtime_error("no place for " + building.buildingType);
    }

    void Place(BuildingEntity& building, TileBasement& tile) {
        // The id is given before the building is laid and registered, and the signal goes out
        // last, when the manager has already been told of the building.
        building.SetSaveDataID(manager.GetNewSavedEntityId());
        building.PlaceIt(tile, true, false);
        manager.AddEntity(building);
        Signal<GameplayEvent::OnBuildingPlace>::Send(&building);
        stage.Frames(3);
    }

    // Towers of this kind on all free tiles up to two tiles away.
    std::vector<BuildingEntity*> PlaceRound(const Footprint& middle, const std::string& id = "CB01") {
        std::vector<BuildingEntity*> guns;
        // Around a single tile at 5,5 this walks from 3 to 7 both ways, 25 tiles, of which the
        // middle is left out. Null stands for a place without land.
        for (int32_t y = middle.start.Y - 2; y <= middle.end.Y + 2; y++) {
            for (int32_t x = middle.start.X - 2; x <= middle.end.X + 2; x++) {
                TileBasement* tile = ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos({x, y});
                if (!tile || !tile->IsFree() || tile->TileHeight() < 1 || middle.Covers({x, y})) continue;
                Place(*guns.emplace_back(&Make(id)), *tile);
            }
        }
        return guns;
    }

    void Send(const std::string& id, const std::shared_ptr<TilePath>& path, size_t dot) {
        // An id that is not listed among the enemies is spawned as no enemy.
        bool isEnemy = std::ranges::count(EnemyCharactersType::Keys, id);
        manager.SpawnCharacter(
            {.characterId = id, .path = path, .dotIndex = static_cast<float>(dot), .isEnemy = isEnemy});
    }
};

}  // namespace keepfront
