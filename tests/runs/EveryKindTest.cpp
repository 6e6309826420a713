#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/PathsManager.h"
#include "game/board/paths/TilePath.h"
#include "game/data/fighters/BulletData.h"
#include "game/data/ids/AllyCharactersType.h"
#include "game/data/ids/EnemyCharactersType.h"
#include "game/data/ids/NeutralsType.h"
#include "game/data/ids/TowersType.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityFactory.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/weapons/StraightLineWeapon.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/rules/GameEffectsService.h"
#include "game/saved/WeaponSavedData.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"

namespace keepfront {
namespace {

// Whatever stands, walks or flies in the game, on the board of a run.
class EveryKind : public testing::Test {
protected:
    Stage stage;
    RunPlayer player{"GREENS"};
    EntityManager& manager = GrowBoard();
    const std::vector<std::shared_ptr<TilePath>>& paths = PathsManager::Instance()->Paths;

    EntityManager& GrowBoard() {
        for (int wave = 1; wave <= 8; wave++) {
            player.Prepare();
            player.SkipWave();
        }
        player.Prepare();
        RunningGame::Get().isSwarmReady = [] { return true; };
        EntityManager::Instance()->GetHQEntity()->OverrideHP(1e9f, GameEffectValue(1e9f));
        return *EntityManager::Instance();
    }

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
        return std::ranges::any_of(building.weaponSlots, [](auto& slot) {
            auto* weapon = dynamic_cast<const StraightLineWeapon*>(slot->weapon.Get());
            return weapon && weapon->TargetsOnPath().empty();
        });
    }

    // Beside a way of the foes, or else on it.
    TileBasement& PlaceFor(BuildingEntity& building) const {
        std::vector<GlobalizedTilePos> places = player.BestPlaces(*building.data);
        for (const TilePathDot& dot : paths.front()->Tiles) places.push_back(dot.Pos);
        for (const GlobalizedTilePos& place : places) {
            TileBasement& tile = TileAt(place);
            for (int turn = 0; turn < 4; turn++) {
                tile.AddEntityPreview(building);
                bool fits = building.ValidatePlacement() && !LooksAtNothing(building);
                tile.RemoveEntityPreview();
                if (fits) return tile;
                building.RotateToRight(false);
            }
        }
        throw std::runtime_error("no place for " + building.buildingType);
    }

    void Place(BuildingEntity& building, TileBasement& tile) {
        building.SetSaveDataID(manager.GetNewSavedEntityId());
        building.PlaceIt(tile, true, false);
        manager.AddEntity(building);
        MessageRelay::Dispatch(GameplayEvent::OnBuildingPlace, {&building});
        stage.Frames(3);
    }

    // Twin Guns on all free tiles up to two tiles away.
    std::vector<BuildingEntity*> PlaceRound(const Footprint& middle) {
        std::vector<BuildingEntity*> guns;
        for (int32_t y = middle.start.Y - 2; y <= middle.end.Y + 2; y++) {
            for (int32_t x = middle.start.X - 2; x <= middle.end.X + 2; x++) {
                TileBasement* tile = ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos({x, y});
                if (!tile || !tile->IsFree() || tile->TileHeight() < 1 || middle.Covers({x, y})) continue;
                Place(*guns.emplace_back(&Make("CB01")), *tile);
            }
        }
        return guns;
    }

    void Send(const std::string& id, const std::shared_ptr<TilePath>& path, size_t dot) {
        bool isEnemy = std::ranges::count(EnemyCharactersType::Keys, id);
        manager.SpawnCharacter(
            {.characterId = id, .path = path, .dotIndex = static_cast<float>(dot), .isEnemy = isEnemy});
    }

    // What effects can change.
    std::string Figures() const {
        std::string all;
        auto add = [&](const EntityWithWeaponSlots& entity, float maxHp, float other) {
            all += fmt::format("{}: {}, {}\n", entity.GetEntityType(), maxHp, other);
            for (auto& slot : entity.weaponSlots) all += WriteText(slot->weapon->GenerateSavedData()) + "\n";
        };
        for (BuildingEntity* one : manager.Buildings()) add(*one, one->MaxHp(), one->armor);
        for (CharacterEntity* one : EntityFactory::Instance().CharacterByEntity())
            add(*one, one->MaxHp(), one->Speed());
        return all;
    }
};

TEST_F(EveryKind, OfTowerHurtsWhomItReaches) {
    for (const std::string& id : TowersType::Keys) {
        BuildingEntity& tower = Make(id);
        Ref<BuildingEntity> standing = &tower;
        Place(tower, PlaceFor(tower));
        bool isArmed = std::ranges::any_of(tower.weaponSlots, [](auto& slot) {
            return slot->weapon->weaponData->GetBulletData().areaOfEffectData.damage > 0;
        });
        manager.StartTheEntityUpdater();
        for (auto& path : paths) {
            for (size_t dot = 1; dot <= path->Tiles.size(); dot++) Send("FW01", path, dot);
        }
        auto damage = [&] { return tower.GetLiveStats().DamageDone.valueThisGame; };
        for (int second = 0; isArmed && second < 30 && damage() == 0; second++) stage.Run(1);
        EXPECT_EQ(damage() > 0, isArmed) << id;
        manager.StopTheEntityUpdater();
        manager.PurgeRoundEntities();
        if (standing) manager.RemoveAndDestroy(tower);  // teams have gone with the wave
    }
    EXPECT_EQ(stage.errors, std::vector<std::string>());
}

// Each building is improved in every way, and sold.
TEST_F(EveryKind, OfBuildingLeavesItsNeighboursAsTheyWere) {
    RunningGame::Get().hasAdvancedUpgrades = [](auto&) { return true; };
    Send("F01", paths.front(), 9);
    Send("F2V_Tank", paths.front(), 1);
    stage.Frames(9);
    for (auto* keys : {&TowersType::Keys, &NeutralsType::Keys}) {
        for (const std::string& id : *keys) {
            BuildingEntity& building = Make(id);
            TileBasement& tile = PlaceFor(building);
            std::vector<BuildingEntity*> neighbours =
                PlaceRound({*building.data, tile.globalizedTilePos, building.rotationAngle});
            std::string before = Figures();
            Place(building, tile);
            for (int32_t level = 0; level < std::ssize(building.upgrades); level++) {
                for (int32_t item : {0, 1}) building.BuyUpgrade(level, item);
            }
            building.Sell();
            stage.Frames(1);
            EXPECT_EQ(Figures(), before) << id;
            for (BuildingEntity* one : neighbours) one->Sell();
            stage.Frames(1);
        }
    }
    EXPECT_EQ(stage.errors, std::vector<std::string>());
}

TEST_F(EveryKind, OfUnitReachesItsEndAndTakesItsEffectsAlong) {
    std::vector<std::string> all = EnemyCharactersType::Keys;
    for (const std::string& ally : AllyCharactersType::Keys) {
        if (CharacterData::ResourceLoadAlly(ally).health > 0) all.push_back(ally);
    }
    size_t effects = Services::GameEffectsService().AllEffects().size();
    player.frame = 0.1f;
    for (const std::string& id : all) {
        Send(id, paths.front(), std::ranges::count(EnemyCharactersType::Keys, id) ? 12 : 0);
        manager.StartTheEntityUpdater();
        player.WaitUntil([&] { return !manager.Characters().empty(); });
        player.WaitUntil([&] { return manager.Characters().empty(); });
        EXPECT_EQ(Services::GameEffectsService().AllEffects().size(), effects) << id;
        manager.StopTheEntityUpdater();
    }
    EXPECT_EQ(stage.errors, std::vector<std::string>());
}

}  // namespace
}  // namespace keepfront
