/*
 * Plays effects, lightning and the raising of a building on a test stage, and judges them by what
 * would be drawn or by how often a callback comes. The draw list stands for the player's eyes:
 * each item gives one place, and an empty list means that nothing is seen. The tests move time on
 * with Run, so the counts and distances belong to chosen moments in the life of an effect.
 */
#include "engine/render/Drawable.h"
#include "engine/scene/Template.h"
#include "game/entities/buildings/TowerEntity.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "presentation/buildings/BuildingDisplay.h"
#include "presentation/effects/VisualEffectPool.h"
#include "presentation/weapons/ElectricChargeVisualEffect.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

// The fourth column of an item's matrix is its translation. The places keep the order of the draw
// list, and the first test needs that order to stay the same between frames, because it compares
// them index by index.
std::vector<Vector3> PlacesOfAllThatIsSeen() {
    DrawList list;
    Drawable::Collect(list);
    std::vector<Vector3> places;
    for (const DrawItem& item : list.items) places.emplace_back(item.place[3]);
    return places;
}

TEST(Effects, FlyOnFromFrameToFrameAndEndByThemselves) {
    Stage stage;
    auto sparks = Template::FromText(R"({"components": [{"type": "VisualEffectController", "layers": [
        {"count": 5, "life": [0.5, 0.5], "speed": [2, 2]}, {"delay": 0.4, "life": [0.2, 0.4]}]}]})",
                                     "sparks");
    VisualEffectPool::SendEvent(*sparks, {10, 0, 0}, NoTurn);
    // The last argument is the size, and it stretches the flight as well: these five go three
    // times as far as those of the first event.
    VisualEffectPool::SendEvent(*sparks, {20, 0, 0}, NoTurn, 3);
    std::vector<Vector3> first = PlacesOfAllThatIsSeen();
    // Two events with five particles each. The second layer still waits for its delay of 0.4
    // seconds.
    ASSERT_EQ(first.size(), 10u);
    EXPECT_EQ(PlacesOfAllThatIsSeen(), first) << "looking twice changes nothing";

    stage.Run(0.1f);
    std::vector<Vector3> second = PlacesOfAllThatIsSeen();
    ASSERT_EQ(second.size(), 10u);
    for (size_t i = 0; i < 10; i++) {
        float size = i < 5 ? 1 : 3;
        // For the small ones this is 1 * 2 * 0.1 * 0.9 = 0.18, for the large ones 0.54.
        EXPECT_NEAR(glm::distance(first[i], second[i]), size * 2 * 0.1f * 0.9f, 1e-3f) << i;
    }
    // Now at 0.45 seconds: the first ten live until 0.5, and the delayed layer has added one for
    // each event.
    stage.Run(0.35f);
    EXPECT_EQ(PlacesOfAllThatIsSeen().size(), 12u);
    // Now at 0.85 seconds. The delayed ones have ended by 0.4 + 0.4 = 0.8 at the latest.
    stage.Run(0.4f);
    EXPECT_TRUE(PlacesOfAllThatIsSeen().empty());
}

TEST(Effects, FlyInCurvesToWhereTheyAreSent) {
    Stage stage;
    auto drops = Template::FromText(
        R"({"components": [{"type": "VisualEffectController", "layers": [{"count": 5, "life": [1, 1], "bend": 2}]}]})",
        "drops");
    Vector3 from(1, 0, 0), to(5, 1, 0);
    VisualEffectPool::SendEvent(*drops, from, to);
    // An upper bound on the result holds for all the drops, a lower bound only for at least one of
    // them. With nothing to be seen it gives 0.
    auto farthestFrom = [](auto goal) {
        float farthest = 0;
        for (const Vector3& place : PlacesOfAllThatIsSeen())
            farthest = std::max(farthest, glm::distance(place, goal));
        return farthest;
    };
    EXPECT_LT(farthestFrom(from), 1e-3f);
    stage.Run(0.5f);
    EXPECT_GT(farthestFrom(glm::mix(from, to, 0.5f)), 0.3f);
    // Stops at 0.99 seconds, just before the life of 1 is over. Later the list would be empty, and
    // the check below would pass without proving anything.
    stage.Run(0.49f);
    EXPECT_LT(farthestFrom(to), 0.5f);
}

TEST(Lightning, StandsUntilItsTargetDiesOrTheWeaponStops) {
    Stage stage;
    Weapon& weapon = *stage.Add<Weapon>();
    weapon.exitAnchors.emplace_back(&weapon.GetObject());
    SceneObject& lightning = stage.Add<LineRenderer>()->GetObject();
    weapon.GetObject().Add<ElectricChargeVisualEffect>([&](auto& one) {
        one.weapon = &weapon;
        one.randomPathLineRenderer = lightning.Add<RandomPathLineRenderer>();
        one.strike = SceneObject::Create("Strike");
    });
    CharacterEntity& target = *stage.Add<CharacterEntity>();
    target.GetTransform().SetPosition({3, 0, 0});
    // Each question also lets half a second go by, so the lightning has time to appear or to
    // vanish.
    auto isSeen = [&] {
        stage.Run(0.5f);
        return !PlacesOfAllThatIsSeen().empty();
    };
    EXPECT_FALSE(isSeen());
    weapon.OnStartFiring({&target});
    EXPECT_TRUE(isSeen());
    weapon.OnEndFiring();
    EXPECT_FALSE(isSeen());

    weapon.OnStartFiring({&target});
    target.IsDead = true;
    EXPECT_FALSE(isSeen());
    target.IsDead = false;
    EXPECT_FALSE(isSeen()) << "who comes from the pool again is another one";
}

// The building waits for it before anybody can click it.
TEST(BuildingDisplay, TellsOnceThatTheBuildingStands) {
    Stage stage;
    TowerEntity& tower = *stage.Add<TowerEntity>();
    stage.Add<BuildingDisplay>([&](BuildingDisplay& display) { display.buildingEntity = &tower; });
    int built = 0;
    auto place = [&](bool playAnimation) { tower.OnShowBuildingPlacement([&] { built++; }, playAnimation); };

    // Without the animation the callback comes within the call itself, before any frame has
    // passed.
    place(false);
    EXPECT_EQ(built, 1);
    // With the animation it comes between 0.4 and 0.6 seconds later.
    place(true);
    stage.Run(0.4f);
    EXPECT_EQ(built, 1);
    stage.Run(0.2f);
    EXPECT_EQ(built, 2);

    // Both kinds of death cut the animation short at 0.2 seconds, before its callback was due. The
    // two rounds must still add two calls to the two before them, however long the stage runs on.
    for (auto* interruption : {&tower.OnDieEvent, &tower.OnCollisionDieEvent}) {
        place(true);
        stage.Run(0.2f);
        (*interruption)(tower, nullptr);
        stage.Run(1);
        tower.OnRebornEvent(tower);
        stage.Run(1);
    }
    EXPECT_EQ(built, 4);
}

}  // namespace
}  // namespace keepfront
