/*
 * Checks how characters come out of their pools through the factory, and how the manager spaces
 * out characters of one kind. Each test creates the pools first, since the spawned characters are
 * drawn from them, then runs frames on the stage and looks at the characters' state. Hooks of
 * RunningGame and shared settings take the place of a running game, so they are set before
 * anything is spawned.
 */
#include "game/data/CharacterPool.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityFactory.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/units/Toughness.h"
#include "tests/game/BoardStage.h"

namespace keepfront {
namespace {

TEST(EntityFactory, CopiesCharactersFromOneOfTheirKind) {
    BoardStage stage;
    stage.CreatePoolsOfShots();
    PoolManager::CreatePool<CharacterEntity>(0, "characters/Foe", PoolOf("F01"), nullptr);
    PoolManager::CreatePool<CharacterEntity>(0, "characters/Ally", PoolOf("F2V_Tank"), nullptr);
    // Tension 3 times multiplier 5 makes 15 percent, which is where the factor 1.15 for enemy
    // health below comes from.
    RunningGame::Get().hqTension = [] { return 3; };
    GlobalSettingsData::Instance().generalSettings.tensionMultiplier = 5;

    EntityFactory& factory = *stage.Add<EntityFactory>();
    std::vector<CharacterEntity*> made;
    auto deliver = [&](CharacterEntity& character) { made.push_back(&character); };
    // The second run comes after recycling and a cache reset; health left over from the first
    // would show as a bonus on top of a bonus.
    for (int run = 0; run < 2; run++) {
        for (int i = 0; i < 2; i++) factory.InstantiateEnemyCharacter("F01", deliver);
        factory.InstantiateAllyCharacter("F2V_Tank", nullptr, deliver);
        stage.Frames(3);
        ASSERT_EQ(made.size(), 3u);
        EXPECT_EQ(factory.CharacterByEntity().size(), 2u);
        float health = 1.15f * static_cast<float>(CharacterData::ResourceLoadEnemy("F01").health);
        EXPECT_FLOAT_EQ(made[0]->hp, health);
        EXPECT_FLOAT_EQ(made[1]->MaxHp(), health) << "or the next healing takes it back";
        EXPECT_EQ(made[2]->hp, made[2]->MaxHp());
        EXPECT_TRUE(made[2]->weaponSlots.size() == 1 && made[2]->WeaponsAreReady());
        for (CharacterEntity* character : std::exchange(made, {})) character->Recycle();
        factory.ResetCharacterCaching();
        EXPECT_TRUE(factory.CharacterByEntity().empty());
    }
    // Tension is still set here, yet this one keeps the health from its data.
    const CharacterData& oldOne = CharacterData::ResourceLoadEnemy("FW01");
    EXPECT_FLOAT_EQ(Toughness::Of(oldOne).health, static_cast<float>(oldOne.health))
        << "whatever came before";
    EXPECT_TRUE(Database::Find<BuildingData>(EntityFactory::GetRandomBuildingId()));
    // An unknown id is reported as one error, and the callback isn't called.
    factory.InstantiateNeutralTower("Nobody", nullptr, [](BuildingEntity&) { ADD_FAILURE(); });
    EXPECT_EQ(stage.errors.size(), 1u);
}

// The wave waits for those who are held back.
TEST(CharacterSpawner, KeepsADistanceBetweenUnitsOfAKind) {
    BoardStage stage;
    stage.Place("HQ01_N", 0, 0, "N");
    stage.FindPaths();
    stage.CreatePoolsOfShots();
    PoolManager::CreatePool<CharacterEntity>(0, "characters/Foe", PoolOf("F01"), nullptr);
    RunningGame::Get().isSwarmReady = [] { return true; };
    EntityManager& manager = *EntityManager::Instance();
    stage.Add<EntityFactory>()->InstantiateHQ("HQ01", nullptr, [&](auto& hq) { manager.AddEntity(hq); });
    // This writes into the loaded data itself, so the test sets it to 0 when done.
    float& distance = const_cast<float&>(CharacterData::ResourceLoadEnemy("F01").minimumDelayBetweenSameType);
    distance = 3;
    // Both are asked for at once: the first appears, the second is held back for 3 seconds.
    for (int i = 0; i < 2; i++)
        manager.SpawnCharacter(
            {.characterId = "F01", .path = PathsManager::Instance()->Paths.at(0), .dotIndex = 7});
    manager.StartTheEntityUpdater();
    RoutineHandle wave = Routines::Start(manager.WaitEndOfWave());
    auto killAll = [&] {
        for (CharacterEntity* foe : manager.GetAllCharactersEntity(true)) foe->Dead(nullptr, false);
    };
    stage.Run(0.2f);
    EXPECT_EQ(manager.EnemyCharacters().size(), 1u);
    killAll();
    // 2.9 seconds in, nobody is on the field, but the one held back keeps the wave open.
    stage.Run(2.7f);
    EXPECT_TRUE(wave.IsRunning() && manager.EnemyCharacters().empty());
    stage.Run(0.3f);
    EXPECT_EQ(manager.EnemyCharacters().size(), 1u);
    killAll();
    stage.Run(1.6f);
    EXPECT_FALSE(wave.IsRunning());
    distance = 0;
}

}  // namespace
}  // namespace keepfront
