/*
 * Takes each kind from the lists of ids, puts it on the grown board and checks one promise that
 * must hold for all of them: armed towers do damage, previews show the true reach, sold buildings
 * leave no trace, units finish their way and platforms can be built on. The kinds of a test share
 * one board, so what one of them leaves behind is met by the next. Some tests therefore also
 * compare the errors collected by the stage with an empty list at the end.
 */
#include "game/Services.h"
#include "game/data/fighters/BulletData.h"
#include "game/data/ids/AllyCharactersType.h"
#include "game/data/ids/TowersType.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffectsService.h"
#include "game/rules/Skill.h"
#include "game/saved/WeaponSavedData.h"
#include "tests/runs/GrownBoard.h"

namespace keepfront {
namespace {

// Whatever stands, walks or flies in the game.
class EveryKind : public GrownBoard {
protected:
    // What effects can change.
    std::string Figures() const {
        // One text of all buildings and units with their weapons. It is compared as a whole, so an
        // effect that stays on any of them shows.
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
        // Tells later whether the building still exists, which the plain reference can't.
        Ref<BuildingEntity> standing = &tower;
        Place(tower, PlaceFor(tower));
        // One weapon with damage is enough. A tower without any must do no damage, and isn't
        // waited for.
        bool isArmed = std::ranges::any_of(tower.weaponSlots, [](auto& slot) {
            return slot->weapon->weaponData->GetBulletData().areaOfEffectData.damage > 0;
        });
        manager.StartTheEntityUpdater();
        // A foe on every tile of every path, so that one is in reach wherever the tower has found
        // its place.
        for (auto& path : paths) {
            for (size_t dot = 1; dot <= path->Tiles.size(); dot++) Send("FW01", path, dot);
        }
        auto damage = [&] { return tower.GetLiveStats().DamageDone.valueThisGame; };
        // Ends with the first damage, and gives up after 30 rounds.
        for (int second = 0; isArmed && second < 30 && damage() == 0; second++) stage.Run(1);
        EXPECT_EQ(damage() > 0, isArmed) << id;
        // The updater stops before the foes are purged, so the next tower starts on an empty
        // field.
        manager.StopTheEntityUpdater();
        manager.PurgeRoundEntities();
        if (standing) manager.RemoveAndDestroy(tower);  // teams have gone with the wave
    }
    EXPECT_EQ(stage.errors, std::vector<std::string>());
}

// With all that its own powers, its place and its neighbours give.
TEST_F(EveryKind, OfTowerShowsInHandHowFarItWillReach) {
    // The greatest range of each weapon, and for those that shoot along a line also the number of
    // tiles in it. The elevation bonus is left out.
    auto reach = [](const BuildingEntity& tower) {
        std::vector<float> all;
        for (auto& slot : tower.weaponSlots) {
            all.push_back(slot->weapon->GetRangeWithoutElevationBonus().Max());
            if (auto* line = dynamic_cast<const StraightLineWeapon*>(slot->weapon.Get()))
                all.push_back(static_cast<float>(line->WholeLine().size()));
        }
        return all;
    };
    // Stays in force for all cards, so the preview has to reckon with it too. It is taken back at
    // the end.
    Skill fartherFromHigh(SkillData::ResourceLoad("F3H01S01"));
    fartherFromHigh.ApplyEffects();
    for (const char* mirror : {"", "NB06", "F3H10SB01"}) {
        for (const BlueprintData* card : Database::All<BlueprintData>()) {
            // This team comes from its tower, and is nobody's neighbour.
            if (card->towersType == "F3H07CB01A") continue;
            // Made before the card is taken, because its place and rotation are what the preview
            // must copy.
            Ref<BuildingEntity> tower = &Make(card->towersType);
            TileBasement& tile = PlaceFor(*tower);
            if (*mirror) PlaceRound({*tower->data, tile.globalizedTilePos, tower->rotationAngle}, mirror);
            // Leaves this card as the only one in the hand, with enough of its currency to pay for
            // it.
            Services::BlueprintsService().Clear();
            Services::BlueprintsService().AddBlueprint(card->name);
            Services::CurrenciesService().Set(card->costCurrencyType, 10000);
            player.Game().Take(card);
            stage.Frames(3);
            ASSERT_TRUE(player.Game().preview) << card->name;
            // Turned until both face the same way, as neighbours and lines of fire depend on the
            // rotation.
            player.Game().Show(tile);
            while (player.Game().preview->rotationAngle != tower->rotationAngle) player.Game().Turn();
            // Has to be read before the card is put back, which takes the preview away.
            const std::vector<float> inHand = reach(*player.Game().preview);
            player.Game().Take(nullptr);
            Place(*tower, tile);
            if (!tower) continue;  // a platform has become land
            EXPECT_EQ(reach(*tower), inHand) << card->towersType;
            manager.RemoveAndDestroy(*tower);
        }
    }
    fartherFromHigh.RevertEffects();
}

// Each building is improved in every way, and sold.
TEST_F(EveryKind, OfBuildingLeavesItsNeighboursAsTheyWere) {
    // Opens the advanced upgrades to every building, so that the loop below can buy them.
    RunningGame::Get().hasAdvancedUpgrades = [](auto&) { return true; };
    // Two units on the path, so that effects on units appear in the figures and not only those on
    // buildings.
    Send("F01", paths.front(), 9);
    Send("F2V_Tank", paths.front(), 1);
    stage.Frames(9);
    for (auto* keys : {&TowersType::Keys, &NeutralsType::Keys}) {
        for (const std::string& id : *keys) {
            BuildingEntity& building = Make(id);
            TileBasement& tile = PlaceFor(building);
            // They stand before the figures are noted, and the building itself isn't in them yet.
            // After its sale the text must be the same again.
            std::vector<BuildingEntity*> neighbours =
                PlaceRound({*building.data, tile.globalizedTilePos, building.rotationAngle});
            std::string before = Figures();
            Place(building, tile);
            for (int32_t level = 0; level < std::ssize(building.upgrades); level++) {
                // Both items of each level are bought, so the effects of either have to be undone
                // by the sale.
                for (int32_t item : {0, 1}) building.BuyUpgrade(level, item);
            }
            building.Sell();
            stage.Frames(1);
            EXPECT_EQ(Figures(), before) << id;
            // Makes room for the next kind, which brings its own neighbours.
            for (BuildingEntity* one : neighbours) one->Sell();
            stage.Frames(1);
        }
    }
    EXPECT_EQ(stage.errors, std::vector<std::string>());
}

TEST_F(EveryKind, OfUnitReachesItsEndAndTakesItsEffectsAlong) {
    std::vector<std::string> all = EnemyCharactersType::Keys;
    for (const std::string& ally : AllyCharactersType::Keys) {
        // Allies without health are left out, as the test waits for each unit to be gone.
        if (CharacterData::ResourceLoadAlly(ally).health > 0) all.push_back(ally);
    }
    size_t effects = Services::GameEffectsService().AllEffects().size();
    player.frame = 0.1f;
    for (const std::string& id : all) {
        // Enemies start at dot 12 of the path, allies at 0.
        Send(id, paths.front(), std::ranges::count(EnemyCharactersType::Keys, id) ? 12 : 0);
        manager.StartTheEntityUpdater();
        // The unit must have appeared first. Otherwise the wait for an empty field would end
        // before it came.
        player.WaitUntil([&] { return !manager.Characters().empty(); });
        player.WaitUntil([&] { return manager.Characters().empty(); });
        // Compared with the number before the first unit, so leftovers of any kind show at once
        // and with its id.
        EXPECT_EQ(Services::GameEffectsService().AllEffects().size(), effects) << id;
        manager.StopTheEntityUpdater();
    }
    EXPECT_EQ(stage.errors, std::vector<std::string>());
}

// So high that a tower can still be built on it.
TEST_F(EveryKind, OfPlatformLeavesItsTileToUse) {
    for (const char* id : {"SB01", "SB02", "SB02A", "F3H10SB01"}) {
        int32_t highest = 0;
        // Each height gets a new platform and tower, and the first place where the platform fits
        // at that height.
        for (int32_t height = 1; height <= 4; height++) {
            BuildingEntity &platform = Make(id), &tower = Make("CB01");
            for (const GlobalizedTilePos& place : player.BestPlaces(*tower.data)) {
                TileBasement& tile = TileAt(place);
                // The platform is only tried here: height and placement are read while the preview
                // lies on the tile, and it is removed before anything is placed.
                tile.AddEntityPreview(platform);
                bool fits = tile.TileHeight() == height && platform.ValidatePlacement();
                tile.RemoveEntityPreview();
                if (!fits) continue;
                Place(platform, tile);
                // The tower too is only shown and never placed, so the platform's tile stays free
                // of it.
                tile.AddEntityPreview(tower);
                EXPECT_TRUE(tower.ValidatePlacement()) << id << " on height " << height;
                tile.RemoveEntityPreview();
                highest = tile.TileHeight();
                break;
            }
        }
        // If no place had been found for the last height, the loop would have checked nothing
        // there. This makes that fail.
        EXPECT_EQ(highest, 4) << id;
    }
}

}  // namespace
}  // namespace keepfront
