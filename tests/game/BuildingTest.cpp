/*
 * Follows buildings through their life on the board: made from an id, placed, upgraded, saved and
 * loaded, sold, damaged, reborn, or dropped by another building. Tests take their buildings from
 * the fixture's Make and Place, change them directly or through the services, and read the result
 * from the building, the manager, the board, the money or the save. Some results are there at
 * once, such as money and upgrade states; others, such as removal, need frames or the entity
 * updater, so the order of stage.Frames, stage.Run and the checks matters.
 */
#include "framework/triggers/ContextTriggerData.h"
#include "game/board/TileBasement.h"
#include "game/board/pointer/ClickableCollider.h"
#include "game/data/ids/HQsType.h"
#include "game/data/ids/NeutralsType.h"
#include "game/data/ids/TowersType.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/buildings/NeutralTowerEntity.h"
#include "game/entities/weapons/BuildingEntitySpawner.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/run/SavedBuildings.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffectsService.h"
#include "game/rules/Skill.h"
#include "tests/game/BuildingStage.h"

namespace keepfront {
namespace {

TEST_F(Buildings, OfTheContentCanAllBeMadePlacedAndRemoved) {
    for (auto* keys : {&TowersType::Keys, &NeutralsType::Keys, &HQsType::Keys}) {
        for (const std::string& id : *keys) {
            SCOPED_TRACE(id);
            BuildingEntity& building = Make(id);
            EXPECT_EQ(building.buildingType, id);
            for (auto& effect : building.data->defaultUpgrade.effects) {
                EXPECT_TRUE(building.data->countsDamageOfUnits || !effect->IsCharacterEffect())
                    << "what it sends out strikes in its name";
            }
            TileBasement* tile = building.Kind() == BuildingType::HQ
                                     ? board.GetTileBasementByGlobalizedTilePos({0, 0})
                                     : PlaceFor(building);
            ASSERT_TRUE(tile);
            building.PlaceIt(*tile, true, false);
            manager.AddEntity(building);
            stage.Frames(3);
            manager.RemoveAndDestroy(building);
            stage.Frames(1);
            // Checked and cleared for each id, so that an error is reported under the id that
            // caused it and not again under the next.
            EXPECT_EQ(stage.errors, std::vector<std::string>());
            stage.errors.clear();
        }
    }
}

// -- its price and its upgrades --------------------------------------------------------

// What is rounded up makes 3 of 2: that would be half as much again.
TEST_F(Buildings, HaveUpgradesThatCostAsMuchMoreOrLessAsIsSaid) {
    std::vector<BuildingEntity*> towers{&Make("CB10"), &Make("CB18"), &Make("CB21")};
    for (const SkillData* one : Database::All<SkillData>()) {
        for (auto& effect : one->effects) {
            if (effect->gameEffectType != GameEffectType::UpgradeCost ||
                effect->gameEffectTarget != GameEffectTarget::Player)
                continue;
            Skill skill(*one);
            skill.ApplyEffects();
            for (const BuildingEntity* tower : towers) {
                for (const BuildingUpgradeLevelData& level : tower->upgrades) {
                    const BuildingUpgradeItemData& option = *level.upgradeA;
                    // The change in percent: a cost of 100 that becomes 90 gives -10. Only the
                    // first level is to change; for later levels said is 0. The tolerance of 5
                    // makes room for rounding, so the second check makes sure that a price moves
                    // exactly when the effect says so.
                    const float change = 100 * option.Cost() / static_cast<float>(option.cost) - 100,
                                said = &level == &tower->upgrades[0] ? effect->MathEffect()->value : 0;
                    EXPECT_NEAR(change, said, 5) << one->name << " of " << option.cost;
                    EXPECT_EQ(change != 0, said != 0) << one->name << " of " << option.cost;
                }
            }
            skill.RevertEffects();
        }
    }
}

TEST_F(Buildings, AreImprovedSavedRestoredAndSold) {
    CurrenciesService& money = Services::CurrenciesService();
    for (CurrencyType type : {CurrencyType::Supply, CurrencyType::Reconnaissance, CurrencyType::Tech})
        money.Set(type, 100);
    BuildingEntity& first = Place("F3H10CB01", {1, 0});
    stage.Frames(3);
    const GeneralSettingsData& settings = GlobalSettingsData::Instance().generalSettings;
    const float part = settings.sellPricePct / 100;
    first.SetSellPrice(GameEffectValue(60), CurrencyType::Supply);
    EXPECT_FLOAT_EQ(first.GetSellPrice(), 60 * part);
    first.UpdateUpgradeData();
    EXPECT_EQ(first.Option(0, 1)->upgradeState, UpgradeItemState::Unlocked);
    EXPECT_EQ(first.Option(1, 0)->upgradeState, UpgradeItemState::Locked);

    // Keeps the sum of what the tower has cost in supply: the 60 set above, then each upgrade
    // converted from its own currency. Selling must later bring the rounded share of this sum,
    // also after loading.
    float spent = 60;
    // Both options of the first level are bought, the second one first, but only one of the next.
    // That leaves option 0 there Disabled, where it was Locked before, and the level at 2, not 3:
    // levels count, not purchases.
    for (auto [level, item] : {std::pair{0, 1}, {0, 0}, {1, 1}}) {
        const BuildingUpgradeItemData& option = *first.Option(level, item);
        float had = money.Get(CurrencySpace::Live, option.costCurrencyType);
        first.BuyUpgrade(level, item);
        EXPECT_EQ(money.Get(CurrencySpace::Live, option.costCurrencyType), had - option.Cost());
        spent += settings.GetConvertedCurrency(option.costCurrencyType, CurrencyType::Supply, option.Cost());
    }
    EXPECT_EQ(first.Option(0, 0)->upgradeState, UpgradeItemState::Purchased);
    EXPECT_EQ(first.Option(1, 0)->upgradeState, UpgradeItemState::Disabled);
    EXPECT_EQ(first.currentUpgradeLevel, 2);
    first.LiveStatsAdd(LiveStatType::DamageDone, 30, first);
    // Read from the weapon itself, so that the comparison after loading fails if upgrades are only
    // marked as purchased but no longer act on it.
    auto strength = [](BuildingEntity& tower) {
        const Weapon& weapon = *tower.weaponSlots[0]->weapon;
        return std::pair(weapon.rateOfFire.Value(), weapon.distanceRange.Max());
    };
    auto before = strength(first);

    ProgressSaveData& save = Services::ProgressDataService().ProgressSaveData();
    save.HeroType = "F1H01";
    Services::ProgressDataService().Save();
    std::string file = WriteText(save);
    manager.Clear();
    stage.Frames(1);
    EXPECT_TRUE(board.GetTileBasementByGlobalizedTilePos({1, 0})->IsFree());

    save = {};
    ReadText(file, save);
    Services::ProgressDataService().IsLoading = true;
    stage.Wait(SavedBuildings::Load());
    SavedBuildings::RestoreFigures();
    Services::ProgressDataService().IsLoading = false;
    ASSERT_EQ(manager.Buildings().size(), 1u);
    BuildingEntity& second = **manager.Buildings().begin();
    EXPECT_EQ(second.tileBasements, std::vector{board.GetTileBasementByGlobalizedTilePos({1, 0})});
    EXPECT_TRUE(second.Option(0, 0)->IsPurchased() && second.Option(0, 1)->IsPurchased());
    EXPECT_TRUE(second.Option(1, 1)->IsPurchased());
    EXPECT_FALSE(second.IsCancellable());
    EXPECT_EQ(strength(second), before);
    EXPECT_EQ(second.GetLiveStats().DamageDone.valueThisGame, 30);
    EXPECT_EQ(second.GetSellPrice(), std::round(spent * part));

    float supply = money.Get(CurrencySpace::Live, CurrencyType::Supply);
    second.Sell();
    EXPECT_FLOAT_EQ(money.Get(CurrencySpace::Live, CurrencyType::Supply), supply + std::round(spent * part));
    EXPECT_TRUE(save.Buildings.empty() && manager.Buildings().empty());
    EXPECT_TRUE(board.GetTileBasementByGlobalizedTilePos({1, 0})->IsFree());
}

// What was left out on the way can still be bought, once.
TEST_F(Buildings, KeepTheirOptionsRightWhenTheyAreFullyUpgraded) {
    CurrenciesService& money = Services::CurrenciesService();
    BuildingEntity& tower = Place("CB04", {1, 0});
    int announced = 0;
    tower.OnFullyUpgradedEvent += [&] { announced++; };
    for (int level : {0, 1, 2}) tower.BuyUpgrade(level, 0);
    const BuildingUpgradeItemData& left = *tower.Option(0, 1);
    // Option 1 of the first level was passed over. With all three levels bought it still follows
    // the money: short of it at 0 supply, unlocked at 100.
    for (auto [supply, state] :
         {std::pair{0, UpgradeItemState::NotEnoughCurrency}, {100, UpgradeItemState::Unlocked}}) {
        money.Set(CurrencyType::Supply, static_cast<float>(supply));
        tower.UpdateUpgradeData();
        EXPECT_EQ(left.upgradeState, state);
    }
    tower.BuyUpgrade(0, 1);
    EXPECT_EQ(left.upgradeState, UpgradeItemState::Purchased);
    EXPECT_TRUE(tower.isFullyUpgraded);
    // Four purchases, one announcement: catching up on an option left out does not send the event
    // again.
    EXPECT_EQ(announced, 1);
}

TEST_F(Buildings, OfOldSavesHaveOneUpgradeALevel) {
    std::vector<PurchasedUpgrade> purchased;
    // An entry holds only the option; its place in the list is the level. So Index 1 comes first
    // and means option 1 of level 0, and Index 0 then means option 0 of level 1.
    ReadText(R"([{"Index": 1}, {"Index": 0}])", purchased);
    BuildingEntity& tower = Place("CB01", {1, 0});
    tower.LoadUpgrades(purchased);
    EXPECT_TRUE(tower.Option(0, 1)->IsPurchased() && tower.Option(1, 0)->IsPurchased());
    EXPECT_FALSE(tower.Option(0, 0)->IsPurchased());
    EXPECT_EQ(tower.currentUpgradeLevel, 2);
}

TEST_F(Buildings, AreTakenBackForAllTheyHaveCost) {
    BuildingEntity& tower = Place("CB01", {1, 0});
    tower.SetSellPrice(GameEffectValue(60), CurrencyType::Supply);
    tower.AssociatedBlueprintType = "BPCB01";
    EXPECT_TRUE(tower.IsCancellable());
    tower.CancelButtonClick();
    // The whole 60 comes back, not the share that selling pays, and the blueprint named above is
    // owned again.
    EXPECT_EQ(Services::CurrenciesService().Get(CurrencySpace::Live, CurrencyType::Supply), 60);
    EXPECT_EQ(Services::BlueprintsService().GetOwnedBlueprintCount({"BPCB01"}), 1);
    EXPECT_TRUE(manager.Buildings().empty());
}

// It ends also where the pointer leaves while a zone is being placed, when buildings cannot be clicked.
TEST_F(Buildings, AreMarkedAsLongAsThePointerIsOnThem) {
    BuildingEntity& tower = Place("CB01", {1, 0});
    auto& pointed = *tower.GetObject().GetInChildren<ClickableCollider>();
    int told = 0;
    bool isPointedAt = false;
    board.onBuildingHoverInCallback += [&](BuildingEntity&) { told++, isPointedAt = true; };
    board.onBuildingHoverOutCallback += [&](BuildingEntity&) { isPointedAt = false; };
    // The first round ends with HoverOut, the second with the start of zone placement, which must
    // end the hover by itself. The HoverOut that follows both finds the building left already, and
    // its look must then differ from the one read under the pointer.
    for (bool isPlacingZone : {false, true}) {
        stage.Run(0.1f);
        pointed.Hover();
        uint32_t mark = tower.RenderingLayers();
        EXPECT_TRUE(isPointedAt);
        if (isPlacingZone) {
            board.onZonePlacementPhaseBegin();
        } else {
            pointed.HoverOut();
        }
        EXPECT_FALSE(isPointedAt);
        pointed.HoverOut();
        EXPECT_NE(mark, tower.RenderingLayers());
    }
    // The zone phase is still on, so this third Hover is not passed on and told stays at the 2 of
    // the two rounds.
    stage.Run(0.1f);
    pointed.Hover();
    EXPECT_EQ(told, 2) << "nobody else hears of it meanwhile";
}

TEST_F(Buildings, CostLessToImproveWhereEffectsSaySo) {
    BuildingEntity& tower = Place("CB01", {1, 0});
    float price = tower.Option(0, 0)->Cost();
    Place("NB14", {1, 1});
    stage.Frames(3);
    // Six percent less, rounded up: a price of 21 would give 19.74 and so 20. The effect of NB14
    // has to reach the tower within the three frames run before.
    EXPECT_EQ(tower.Option(0, 0)->Cost(), std::ceil(price * 0.94f));
}

TEST_F(Buildings, HelpTheirNeighboursAsLongAsOneIsThere) {
    auto data = std::make_shared<GameEffectData>();
    ReadText(R"~("CB01: beside(range+1)")~", *data);
    Services::GameEffectsService().AddEffect(std::make_shared<GameEffect>(nullptr, nullptr, data));
    BuildingEntity& helped = Place("CB02", {1, 0});
    auto range = [&] { return helped.weaponSlots[0]->weapon->GetDistanceRangeMax(); };
    float alone = range();
    // Both stand beside helped, yet the range grows by 1 and not by 2. So the sale of the first
    // changes nothing, and only that of the second takes the bonus away.
    BuildingEntity &one = Place("CB01", {1, 1}), &other = Place("CB01", {1, -1});
    EXPECT_EQ(range(), alone + 1);
    one.Sell();
    stage.Frames(1);
    EXPECT_EQ(range(), alone + 1);
    other.Sell();
    stage.Frames(1);
    EXPECT_EQ(range(), alone);
}

// -- its place ---------------------------------------------------------------------------

TEST_F(Buildings, AcrossTheRoadTurnUntilItFits) {
    // One barricade is used for all the tries, so its angle carries over from one to the next. The
    // failed try at {1, 1} must leave it at 0, and the fit at {1, 5} needs 90.
    BuildingEntity& barricade = Make("CB08");
    auto fits = [&](const GlobalizedTilePos& pos) {
        TileBasement& tile = *board.GetTileBasementByGlobalizedTilePos(pos);
        tile.AddEntityPreview(barricade);
        bool isValid = barricade.ValidatePlacement();
        tile.RemoveEntityPreview();
        return isValid;
    };
    EXPECT_TRUE(fits({0, 1}));
    EXPECT_EQ(barricade.rotationAngle, 0);
    EXPECT_FALSE(fits({1, 1}));
    EXPECT_EQ(barricade.rotationAngle, 0);
    EXPECT_FALSE(fits({0, 5})) << "the road bends here";
    EXPECT_TRUE(fits({1, 5}));
    EXPECT_EQ(barricade.rotationAngle, 90);
}

TEST_F(Buildings, OfOthersWorkWhileThePlayerBuildsBesideThem) {
    // The reference cast throws if the factory made another type. NB05 and F301A beside the mirror
    // do not set it going; CB01 does, and selling it must stop the mirror at once, with no frame
    // in between.
    auto& mirror = dynamic_cast<NeutralTowerEntity&>(Place("NB06", {1, 0}));
    Place("NB05", {1, 1});
    Place("F301A", {1, -1});
    EXPECT_FALSE(mirror.isActive);
    BuildingEntity& tower = Place("CB01", {2, 0});
    EXPECT_TRUE(mirror.isActive);
    tower.Sell();
    EXPECT_FALSE(mirror.isActive);
}

// -- its health --------------------------------------------------------------------------

TEST_F(Buildings, AreArmouredAgainstThoseWhoRunIntoThem) {
    struct Case {
        float armor, damage;
        bool fromCollision;
        float hpLeft, credited;
    };
    BuildingEntity& wall = Place("CB08", {0, 1});
    // The wall has 300 health. Armour is a percentage that counts only in a collision: 30 lets 70
    // of 100 through. At 95 still 10 get through, not 5, and without a collision all 100 do. A
    // blow of 350 is credited with the 300 that were there to lose.
    for (const Case& one : {Case{30, 100, true, 230, 70},
                            {95, 100, true, 290, 10},
                            {30, 100, false, 200, 100},
                            {0, 350, true, 0, 300}}) {
        wall.Reborn();
        wall.armor = one.armor;
        auto& source = *stage.Add<TowerEntity>();
        wall.ApplyDamage(one.damage, &source, 1, one.fromCollision);
        EXPECT_FLOAT_EQ(wall.hp, one.hpLeft);
        EXPECT_FLOAT_EQ(source.liveStats->DamageDone.valueThisWave, one.credited);
        EXPECT_EQ(wall.IsDead, one.hpLeft == 0);
    }
    wall.Reborn();
    wall.ApplyDamage(1000, &wall, 1, true);
    EXPECT_EQ(wall.liveStats->DamageDone.valueThisWave, 0) << "who gives himself up has done no damage";
}

TEST_F(Buildings, ThatAreRebornDoNotLeave) {
    auto& hq = dynamic_cast<HQEntity&>(Place("HQ01", {0, 0}));
    int returns = 0;
    hq.OnRebornEvent.Add([&](auto&) { returns++; });
    manager.StartTheEntityUpdater();
    hq.ApplyDamage(1e6f, nullptr, 1, false);
    EXPECT_TRUE(manager.IsHQDead());
    // Comes before the updater has had a frame, so the headquarters must not be removed for the
    // death before it. The second Reborn meets a living headquarters: it fills the health again
    // but sends no event, hence 1 return for two calls.
    hq.Reborn();
    hq.hp = 1;
    hq.Reborn();
    EXPECT_EQ(returns, 1);
    stage.Run(2);
    EXPECT_FALSE(hq.IsDead || hq.markForRemoval);
    EXPECT_EQ(hq.hp, hq.MaxHp());

    hq.ApplyDamage(1e6f, nullptr, 1, false);
    stage.Run(2);
    EXPECT_TRUE(hq.markForRemoval);
}

TEST_F(Buildings, GainHealthFromUpgradesAlsoWhenTheyAreDown) {
    Services::CurrenciesService().Set(CurrencyType::Supply, 100);
    BuildingEntity& wall = Place("CB08", {0, 1});
    wall.ApplyDamage(1000, nullptr, 1, false);
    // An upgrade bought while the wall is down raises only the maximum, from 300 to 420; the
    // health stays 0 until Reborn fills it.
    wall.BuyUpgrade(0, 0);
    EXPECT_EQ(wall.hp, 0);
    wall.Reborn();
    EXPECT_FLOAT_EQ(wall.hp, 420);
}

// -- the headquarters ----------------------------------------------------------------------

TEST_F(Buildings, ThatOthersDropAreOnTheirOwnInAWave) {
    BuildingEntity& pad = Place("F301", PlaceFor(Make("F301"))->globalizedTilePos);
    BuildingEntity& team = Make("F301A");
    team.SetParent(&pad);
    EXPECT_FALSE(team.IsSellable()) << "nobody has paid for it";
    team.PlaceIt(*board.GetTileBasementByGlobalizedTilePos({1, 0}), true, false);
    manager.AddEntity(team);
    ProgressSaveData& save = Services::ProgressDataService().ProgressSaveData();
    EXPECT_EQ(save.Buildings.size(), 1u);
    // Starting lets go of the parent but has to remember it, as the damage still counts for pad
    // and EntityStopped puts team back under it. A second start must not lose that memory.
    team.EntityStarted();
    team.EntityStarted();
    EXPECT_FALSE(team.parent);
    team.LiveStatsAdd(LiveStatType::DamageDone, 40, team);
    EXPECT_EQ(pad.GetDamageDoneThisWave(), 40);
    team.EntityStopped();
    EXPECT_EQ(team.parent, &pad);

    BuildingEntity& lamp = Place("F1H10CB01", {1, 1});
    lamp.SetParent(&pad);
    EXPECT_EQ(std::ranges::count(lamp.GetBuildingsAround({0, 1}), &lamp), 0)
        << "it is no neighbour of its own";
    auto perHeight = std::make_shared<GameEffectData>();
    perHeight->scaleEffects = {{.scaleType = ScaleType::ByElevation}};
    const GameEffect effect(nullptr, nullptr, perHeight);
    // lamp has pad as its parent but is to scale by the height of its own tile. With equal heights
    // a mix-up would not show, so that ends the test.
    ASSERT_NE(pad.RootTileBasement()->TileHeight(), lamp.RootTileBasement()->TileHeight());
    for (BuildingEntity* one : {&pad, &lamp})
        EXPECT_EQ(one->GetGameEffectScaleValue(effect, {}), one->RootTileBasement()->TileHeight());
    lamp.SetParent(nullptr);
    EXPECT_TRUE(save.Buildings.Contains(LaethissaEntity::RESERVED_SAVED_ID));
    manager.StartTheEntityUpdater();
    // Turns false once the object is gone. The entry in the save goes at once with the kill, the
    // object while the updater runs.
    Ref<BuildingEntity> alive = &lamp;
    manager.KillLaetissaEntities();
    EXPECT_FALSE(save.Buildings.Contains(LaethissaEntity::RESERVED_SAVED_ID));
    stage.Run(1);
    EXPECT_FALSE(alive);
}

TEST_F(Buildings, OnAPlatformStandOnTheHighestGroundToo) {
    TileBasement* tiles[] = {board.GetTileBasementByGlobalizedTilePos({1, 0}),
                             board.GetTileBasementByGlobalizedTilePos({1, 1}),
                             board.GetTileBasementByGlobalizedTilePos({1, -1})};
    Skill lamps(SkillData::ResourceLoad("D2_22"));
    lamps.ApplyEffects();
    // Each height has its own tile, tiles[height - 3], on which SB01 are stacked until it is
    // reached. With the skill applied, the weapon detects at 4 and 5 but not at 3.
    for (int32_t height : {3, 4, 5}) {
        TileBasement& tile = *tiles[height - 3];
        while (tile.TileHeight() < height) Place("SB01", tile.globalizedTilePos);
        const Weapon& weapon = *Place("CB01", tile.globalizedTilePos).weaponSlots[0]->weapon;
        EXPECT_EQ(weapon.isDetection, height > 3) << height;
    }
}

TEST_F(Buildings, CountForGoalsAsSoonAsTheyStand) {
    auto begin = [](const char* json) {
        std::unique_ptr<ContextTriggerData> goal;
        ReadText(json, goal);
        goal->Initialize();
        return goal;
    };
    auto hasOne = begin(R"({"PlaceBuildings": {"buildingData": "CB01", "target": 1}})");
    auto hasNothingElse = begin(R"({"OnlyHaveSpecificBuildings": {"buildingData": ["CB01"]}})");
    BuildingEntity& gun = Place("CB01", {1, 0});
    EXPECT_TRUE(hasOne->IsFulfilled() && hasNothingElse->IsFulfilled());
    BuildingEntity& lamp = Make("F1H10CB01");
    lamp.SetParent(&gun);  // somebody has delivered it
    // The parent is set first, because Place sends the signal that a building stands. A building
    // with a parent still breaks the rule of having nothing but CB01.
    Place(lamp, {1, 1});
    EXPECT_FALSE(hasNothingElse->IsFulfilled());
}

TEST_F(Buildings, DropTeamsBesideThePath) {
    stage.CreatePoolsOfShots();
    stage.FindPaths();
    BuildingEntity& pad = Place("F301", PlaceFor(Make("F301"))->globalizedTilePos);
    Ref<BuildingEntity> team;
    struct Witness : IMessageObserver {
        std::function<void(BuildingEntity*)> see;
        void HandleMessage(const Message& message, const std::vector<Boxed>& data) override {
            if (message == GameplayEvent::OnBuildingPlace)
                see(Signal<GameplayEvent::OnBuildingPlace>::Read(data));
        }
    } witness;
    witness.see = [&](BuildingEntity* placed) { team = placed; };
    // Registered only after pad was placed, so the first building it sees is the one dropped. The
    // Ref also tells later when that building is gone.
    MessageRelay::Register<GameplayEvent>(&witness);
    Services::GameRoundService().isWaveInProgress = true;
    manager.StartTheEntityUpdater();
    for (int i = 0; i < 60 && !team; i++) stage.Run(0.5f);
    ASSERT_TRUE(team);
    EXPECT_EQ(team->buildingType, "F301A");
    EXPECT_EQ(team->originalParent, &pad);
    EXPECT_EQ(pad.GetChildLiveStat("F301A", LiveStatType::DamageDone).entityInstances, 1);
    EXPECT_EQ(stage.errors, std::vector<std::string>());
    TileBasement& landing = *team->rootTileBasement;
    manager.StopTheEntityUpdater();
    manager.PurgeRoundEntities();
    stage.Frames(1);
    EXPECT_FALSE(team);

    // Nothing is left of a drop that comes when the wave is over. Where something stands already, it lands
    // beside it.
    Weapon& launcher = *pad.weaponSlots[0]->weapon;
    // Lets a shot arrive at a tile and counts how many more objects there are three frames later.
    // The bullet is made before the first count, so it is not taken for something left behind.
    auto leaves = [&](TileBasement& place) {
        BulletEntity& bullet = *stage.Add<BulletEntity>();
        bullet.SetParent(&launcher);
        bullet.targetTransform.emplace(place.Transform());
        int objects = World::ObjectCount();
        launcher.Get<BuildingEntitySpawner>()->SpawnTheBuilding(bullet);
        EXPECT_FALSE(bullet.isAoeActive);
        stage.Frames(3);
        return World::ObjectCount() - objects;
    };
    EXPECT_EQ(leaves(landing), 0);
    manager.StartTheEntityUpdater();
    manager.StopTheEntityUpdater();
    // pad itself occupies this tile, so what is left here must have landed elsewhere.
    EXPECT_GT(leaves(*pad.rootTileBasement), 0);
}

}  // namespace
}  // namespace keepfront
