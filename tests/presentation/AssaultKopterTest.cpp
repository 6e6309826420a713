/*
 * Follows a helicopter that takes assault teams from its pad to their places. The fixture links
 * pad, weapon slot, spawner and animation; Mark then announces a team through the spawner, as the
 * tower would. A team keeps the pad as its parent until it is delivered, which is how the tests
 * tell waiting from fighting. Time passes only through stage.Run and stage.Frames, so the seconds
 * in the tests follow the flight.
 */
#include "engine/scene/World.h"
#include "framework/messaging/MessageRelay.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/entities/EntityManager.h"
#include "game/entities/weapons/BuildingEntitySpawner.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "presentation/characters/AssaultKopterAnimation.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

struct AssaultKopter : testing::Test {
    Stage stage;
    EntityManager& manager = *EntityManager::Instance();
    TowerEntity& pad = *stage.Add<TowerEntity>();
    BuildingEntitySpawner* spawner = nullptr;
    Transform* helicopter = nullptr;

    AssaultKopter() {
        Weapon& weapon = *stage.Add<Weapon>();
        spawner = weapon.GetObject().Add<BuildingEntitySpawner>();
        pad.weaponSlots.emplace_back(stage.Add<WeaponSlot>([&](WeaponSlot& slot) { slot.weapon = &weapon; }));
        SceneObject* heliport = SceneObject::Create("Heliport", &pad.GetTransform());
        helicopter = &stage
                          .Add<AssaultKopterAnimation>([&](AssaultKopterAnimation& one) {
                              one.buildingEntity = &pad;
                              one.heliport = heliport;
                          })
                          ->GetTransform();
        // Slot, spawner and heliport are in place by now, and the updater has to run, since teams
        // are not delivered while it is stopped.
        pad.OnInitiliazed();
        manager.StartTheEntityUpdater();
        stage.Frames(2);
    }

    // As the tower puts it on the board.
    AssaultTeamEntity& Mark(const Vector3& place) {
        AssaultTeamEntity& team = *stage.Add<AssaultTeamEntity>();
        team.GetTransform().SetPosition(place);
        // Parent and position are set before the spawner announces the team.
        team.parent = &pad;
        spawner->OnBuildingSpawned(team);
        return team;
    }

    // On its own, as it is in a fight.
    static bool Fights(const AssaultTeamEntity& team) { return !team.parent; }
};

TEST_F(AssaultKopter, BringsOneTeamAfterTheOther) {
    AssaultTeamEntity& first = Mark({3, 0, 0});
    Ref<AssaultTeamEntity> gone = &Mark({0, 0, 9});
    AssaultTeamEntity& last = Mark({-3, 0, 0});
    first.EntityStarted();
    EXPECT_FALSE(Fights(first)) << "not even when the wave goes on after a pause";
    // Destroyed while it waits its turn, this team must take up no flight time: the last one
    // fights by 2.7 + 0.5 + 3.2 = 6.4 seconds.
    Destroy(&gone->GetObject());

    stage.Run(2.7f);
    EXPECT_FALSE(Fights(first));
    EXPECT_NEAR(helicopter->Position().x, 3, 1e-3f);
    stage.Run(0.5f);
    EXPECT_TRUE(Fights(first));
    EXPECT_FALSE(Fights(last));
    stage.Run(3.2f);
    EXPECT_TRUE(Fights(last));
}

TEST_F(AssaultKopter, WaitsDuringAPauseAndComesHomeAfterTheWave) {
    AssaultTeamEntity& team = Mark({3, 0, 0});
    stage.Run(1);
    Vector3 held = helicopter->Position();
    manager.StopTheEntityUpdater();
    // Longer than the 3.2 seconds a delivery takes, so a flight that went on would show.
    stage.Run(5);
    EXPECT_NEAR(glm::distance(held, helicopter->Position()), 0, 0.2f);
    EXPECT_FALSE(Fights(team));

    // Sent while the updater is still stopped: the way home doesn't wait for it, and the team
    // stays undelivered.
    MessageRelay::Dispatch(GameplayEvent::WaveEnd);
    stage.Run(3);
    EXPECT_NEAR(glm::length(helicopter->Position()), 0, 1e-3f);
    EXPECT_FALSE(Fights(team));
}

}  // namespace
}  // namespace keepfront
