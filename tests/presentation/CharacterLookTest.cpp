/*
 * Checks how fighters look by raising their events and reading what would be drawn: material
 * values, meshes, and objects that appear or vanish. The fixture owns one character and its data;
 * Spawn hangs the animation and the model on it and then raises OnSpawn, after which tests let
 * time run to see values rise and fade. The test of the open shell sets up a board of its own, and
 * the one for the walk compares the baked texture directly with the mesh.
 */
#include "engine/models/ModelObject.h"
#include "engine/render/Drawable.h"
#include "engine/scene/World.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/entities/weapons/BulletEntity.h"
#include "presentation/characters/CharacterModel.h"
#include "presentation/characters/CharacterShield.h"
#include "presentation/characters/HatchAnimation.h"
#include "tests/game/BoardStage.h"

namespace keepfront {
namespace {

struct CharacterLook : testing::Test {
    Stage stage;
    CharacterData data;
    CharacterEntity& character = *stage.Add<CharacterEntity>();

    CharacterLook() { character.characterData = &data; }

    // As it comes from its pool.
    void Spawn(const char* id) {
        // The name and both components are in place before OnSpawn is raised, because that event
        // is what puts the look into its starting state.
        data.name = id;
        character.GetObject().Add<CharacterFireAnimation>(
            [&](CharacterFireAnimation& one) { one.characterEntity = &character; });
        SceneObject::Create("Model", &character.GetTransform())
            ->Add<CharacterModel>([&](CharacterModel& one) {
                one.characterEntity = &character;
                one.material = Assets::Load<Material>("materials/Characters");
            });
        character.OnSpawn(character, nullptr);
    }

    static float Shown(const char* value) {
        DrawList list;
        Drawable::Collect(list);
        // Reads the first item drawn, so the model has to come first in the list; at() throws when
        // nothing is drawn.
        return list.items.at(0).material->GetFloat(value);
    }
};

TEST_F(CharacterLook, TellsWhatHoldsItBackAndWhatHidesIt) {
    // Set before the spawn, so the fighter starts at full weight instead of fading into hiding.
    character.isCamouflage = true;
    Spawn("F08");
    EXPECT_EQ(Shown("_CamouflageWeight"), 1) << "it comes hidden";
    character.OnSetCamouflage(false);
    // Half a second brings the weight from 1 to about 0.5, so the whole fade takes around a
    // second.
    stage.Run(0.5f);
    EXPECT_NEAR(Shown("_CamouflageWeight"), 0.5f, 0.05f);

    character.OnSetPinned(true);
    // Stops partway through the rise, so a jump at the release would show in the next comparison.
    stage.Run(0.1f);
    float reached = Shown("_Slow");
    EXPECT_NEAR(reached, 0.5f, 0.2f);
    character.OnSetPinned(false);
    EXPECT_EQ(Shown("_Slow"), reached) << "it wears off from where it is";
    stage.Run(0.3f);
    EXPECT_EQ(Shown("_Slow"), 0);

    character.OnSetPinned(true);
    stage.Run(0.3f);
    // Spawned again at full effect and without a frame in between: the reset has to be immediate,
    // not a fade.
    character.OnSpawn(character, nullptr);
    EXPECT_EQ(Shown("_Slow"), 0) << "nothing is left of an earlier life";
}

TEST_F(CharacterLook, BurstsItsBubbleOnce) {
    character.shield = 50;
    Spawn("F05");
    SceneObject& model = character.GetTransform().Find("Model")->object;
    model.Add<CharacterShield>([&](CharacterShield& one) { one.characterEntity = &character; });
    // The shield was added after Spawn had raised this event, so it is raised once more for the
    // new component.
    character.OnSpawn(character, nullptr);
    auto isSeen = [] {
        DrawList list;
        Drawable::Collect(list);
        // The bubble is told by its mesh, so the fighter's own model in the list isn't mistaken
        // for it.
        static const Mesh* bubble = MeshOf(FindModel("bubble", "line")->parts.front());
        return std::ranges::any_of(list.items, [](const DrawItem& item) { return item.mesh == bubble; });
    };
    stage.Run(1);
    EXPECT_TRUE(isSeen());
    // The first hit shows the burst, which is over after 0.6 seconds. The second finds the shield
    // already at zero and must not show it again.
    for (int hit = 0; hit < 2; hit++) {
        character.shield = 0;
        character.OnShieldDamage(character, nullptr, 60);
        EXPECT_EQ(isSeen(), hit == 0);
        stage.Run(0.6f);
        EXPECT_FALSE(isSeen());
    }
}

TEST_F(CharacterLook, ShinesWhereAHitCameFrom) {
    Spawn("F08");
    stage.Frames(1);
    BulletEntity& shot = *stage.Add<BulletEntity>();
    SceneObject& gun = *SceneObject::Create("Gun");
    // Gun and shot are on opposite sides of the fighter, so the sign of x tells which of them the
    // light was taken from.
    gun.transform.SetPosition({-4, 0, 0});
    shot.weaponTransform = &gun;
    shot.GetTransform().SetPosition({1, 0, 0});
    auto light = [] {
        DrawList list;
        Drawable::Collect(list);
        return Vector3(list.items.at(0).material->GetVector("_Damage"));
    };
    // Damage of 5 out of 20 is a quarter of the health and gives a light of full length 1. Out of
    // 9000 the same hit has to stay faint.
    character.maxHp.baseValue = 20;
    character.OnDamage(character, &shot, 5);
    EXPECT_NEAR(glm::distance(light(), Vector3(-1, 0, 0)), 0, 1e-3f) << "whatever side the shot has burst on";
    character.OnCollisionDamage(character, &shot, 5);
    // Without the gun, the direction has to come from the shot's own place at x = 1.
    Destroy(&gun);
    stage.Run(0.3f);
    EXPECT_EQ(light(), Vector3(0));
    character.OnDamage(character, &shot, 5);
    EXPECT_NEAR(glm::distance(light(), Vector3(1, 0, 0)), 0, 1e-3f) << "the gun is gone";
    stage.Run(0.3f);
    character.maxHp.baseValue = 9000;
    character.OnDamage(character, &shot, 5);
    EXPECT_LT(glm::length(light()), 0.5f) << "an Old One under fire keeps his looks";
}

TEST(OpenShell, StaysUntilTheWaveIsOverOrTheRun) {
    BoardStage stage;
    CharacterEntity& character = *stage.Add<CharacterEntity>();
    SceneObject& model = *SceneObject::Create("Model", &character.GetTransform());
    // The shell carries ClearOnWaveEnd, so counting those components counts the shells.
    auto shell = Template::FromText(R"({"name": "Shell", "ClearOnWaveEnd": {}})", "shell");
    character.GetObject().Add<HatchAnimation>([&](HatchAnimation& one) {
        one.characterEntity = &character;
        one.closedEgg = &model;
        one.openEggPrefab = shell.get();
    });
    auto shells = [&] {
        stage.Frames(1);
        return World::FindAll<ClearOnWaveEnd>().size();
    };
    // The first pass ends the wave and then clears the board; the second clears it while the wave
    // is still on. Either way no shell may be left.
    for (bool isLost : {false, true}) {
        stage.Place("HQ01_NS", 0, 0, "NS");
        character.OnSpawnCharactersEvent(character);
        EXPECT_FALSE(model.IsActive());
        EXPECT_EQ(shells(), 1u);
        if (!isLost) {
            MessageRelay::Dispatch(GameplayEvent::WaveEnd);
            EXPECT_EQ(shells(), 0u);
        }
        ZoneManager::Instance()->Clear();
        EXPECT_EQ(shells(), 0u);
        // The closed egg has to come back with the reset, as the next pass opens the same
        // character again.
        character.OnResetAnimation();
        EXPECT_TRUE(model.IsActive());
    }
}

TEST_F(CharacterLook, LevelsItsGunWhileItStandsAndFires) {
    Spawn("F1T_ProtectorM2_Grenadier");
    auto* fight = character.Get<CharacterFireAnimation>();
    // With w = 0 only the rotation of the hand acts on the vector, so the result is a direction
    // without the hand's position.
    auto muzzle = [&] { return Vector3(fight->Hand() * Vector4(Up, 0)); };
    EXPECT_EQ(muzzle(), Up);
    character.OnSetMoving(false);
    stage.Run(0.3f);
    EXPECT_NEAR(glm::distance(muzzle(), Forward), 0, 1e-3f);
    character.OnSetMoving(true);
    stage.Run(0.3f);
    EXPECT_EQ(muzzle(), Up);
}

TEST_F(CharacterLook, KeepsItsWalkInATexture) {
    const AnimationMapData& crawl = *Assets::Load<AnimationMapData>("Crawl");
    const BakedWalk& baked = BakedWalk::Of("F01", "", crawl);
    const std::vector<Vertex>& corners = baked.GetMesh().Data().vertices;
    const auto& numbers = dynamic_cast<const NumberTexture&>(*baked.GetAnimation().texture).numbers;
    const int32_t moving = baked.MovingCorners();
    // Some corners must move and some must not, or the loop below would have nothing to check.
    ASSERT_GT(moving, 0);
    ASSERT_LT(moving, static_cast<int32_t>(corners.size()));
    for (float cycle : {0.0f, 0.25f, 0.5f, 0.75f}) {
        // The sine is 0, 1, 0 and -1 at the four cycles, so the reach is nothing or a quarter of
        // the distance. Legs step either way, which is why sizes are compared.
        float reach = std::abs(std::sin(2 * Pi * cycle)) * crawl.distance / 4;
        for (int32_t i = 0; i < moving; i++) {
            // Each frame stores the moving corners only, in the order in which they lead the
            // vertex list. With 40 of them, frame 3 begins at number 120.
            Vector3 place(numbers[baked.Frame(cycle) * moving + i]);
            EXPECT_NEAR(std::abs(place.z - corners[i].position.z), reach, 1e-4f) << "a leg steps";
        }
    }
    // The version for far away must really be simpler than the near one.
    EXPECT_LT(baked.GetMesh().FromAfar().Data().Triangles(), baked.GetMesh().Data().Triangles());
}

}  // namespace
}  // namespace keepfront
