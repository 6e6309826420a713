#include "engine/Program.h"
#include "game/Services.h"
#include "game/data/ids/EnemyCharactersType.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/units/Toughness.h"
#include "game/entities/weapons/AreaOfEffect.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/flow/GameRoundService.h"
#include "game/rules/GameEffectsService.h"
#include "tests/runs/RichBoard.h"
#include "ui/parts/tooltips/TodaysTexts.h"

namespace keepfront {
namespace {

struct TrueTexts : RichBoard {
    TrueTexts() : RichBoard("F3H05") {}
};

// The panel, the box of the weapon and the offer for a better one agree with the shots.
TEST_F(TrueTexts, TellTheFiguresOfToday) {
    BuildingEntity& mortar = Build("CB04");
    auto says = [](const std::string& text, int32_t foes) {
        EXPECT_THAT(text, testing::HasSubstr(fmt::format("up to {} foes", foes)));
    };
    auto hits = [&] { return mortar.weaponSlots[0]->weapon->dummyBullet->dummyAoe->maxTarget; };
    says(TodaysTexts::Introduction(mortar), 4);
    mortar.BuyUpgrade(0, 0);
    mortar.BuyUpgrade(1, 0);
    says(TodaysTexts::Introduction(mortar), 7);
    says(TodaysTexts::Of(*mortar.data), 4);
    Own("D2_05");
    says(TodaysTexts::Of(*mortar.data), 5);
    says(TodaysTexts::Of(*mortar.Option(2, 0), mortar), 10);
    mortar.BuyUpgrade(2, 0);
    stage.Frames(3);
    EXPECT_EQ(hits(), 10);
    const Weapon& weapon = *mortar.weaponSlots[0]->weapon;
    says(TodaysTexts::Of(*weapon.weaponData, &weapon), 10);
    says(TodaysTexts::Introduction(mortar), 10);
}

// Also those of a foe whom nobody has met yet.
TEST_F(TrueTexts, TellHowMuchSomebodyHasToLose) {
    for (const char* doctrine : {"D2_27", "D3_20", "ND06", "D1_31"}) Own(doctrine);
    Services::GameRoundService().roundIndex = 20;
    Services::GameRoundService().hqTension = 7;
    Services::GameEffectsService().UpdateAllScaleEffect();
    std::vector<std::string> all = EnemyCharactersType::Keys;
    all.insert(all.end(), {"F1T_ProtectorM2_Grenadier", "F2V_Tank", "F2H01"});
    for (const std::string& id : all) {
        const CharacterData& kind = CharacterData::ResourceLoadEnemy(id);
        const Toughness told = Toughness::Of(kind);
        Send(id, paths.front(), 9);
        stage.Frames(9);
        ASSERT_EQ(manager.Characters().size(), 1u) << id;
        const CharacterEntity& came = *(*manager.Characters().begin()).second;
        EXPECT_NEAR(came.MaxHp(), told.health, 0.1f) << id;
        EXPECT_NEAR(came.maxShield, told.shield, 0.1f) << id;
        manager.PurgeRoundEntities();
    }
    const CharacterData& hulk = CharacterData::ResourceLoadEnemy("F07");
    EXPECT_THAT(TodaysTexts::Of(hulk),
                testing::HasSubstr(fmt::format("{:.0f} health", Toughness::Of(hulk).health)));
}

// "Pins every foe around it."
TEST_F(TrueTexts, SpeakOfEverybodyWhereEverybodyIsMeant) {
    RunningGame::Get().isWaveInProgress = [] { return true; };
    for (const char* id : {"CB11", "CB20"}) {
        BuildingEntity& tower = Build(id);
        const GlobalizedTilePos place = tower.GetRootGlobalizedTilePos();
        const float reach = tower.weaponSlots[0]->weapon->GetRange().Max();
        std::set<int32_t> tiles;
        for (auto& path : paths) {
            for (size_t dot = 2; dot < path->Tiles.size(); dot++) {
                const GlobalizedTilePos& pos = path->Tiles[dot].Pos;
                if (pos.IsInsideDistanceRange(place, 0, reach * reach) && tiles.insert(pos.Key()).second)
                    Send("F07", path, dot);
            }
        }
        stage.Frames(3);
        for (CharacterEntity* one : manager.EnemyCharacters())
            one->getVelocity = [](double, float) { return 0.0f; };
        manager.StartTheEntityUpdater();
        std::set<int32_t> pinned;
        for (int frame = 0; frame < 30; frame++) {
            Program::Frame(0.1f);
            for (CharacterEntity* one : manager.EnemyCharacters()) {
                if (one->isPinned) pinned.insert(one->selfId);
            }
        }
        manager.StopTheEntityUpdater();
        EXPECT_GT(tiles.size(), 3u);
        EXPECT_EQ(pinned.size(), tiles.size()) << id;
        manager.PurgeRoundEntities();
        manager.RemoveAndDestroy(tower);
        stage.Frames(2);
    }
}

}  // namespace
}  // namespace keepfront
