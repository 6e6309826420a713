/*
 * Drives the manager's frame loop with an entity that notes each time step it is given. The
 * fixture swaps the global speed multipliers for 1, 2 and 3 and puts them back afterwards, as
 * other tests share them. Time reaches the entities only while the updater runs, so it has to be
 * started before the tests play frames of chosen length and compare steps, deaths and lookups.
 */
#include "game/data/settings/GlobalSettingsData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/GameEntity.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

struct Walker : GameEntity {
    std::vector<float> steps;
    int wavesBegun = 0;
    bool isStarted = false;

    bool NeedUpdate() const override { return true; }
    void EntityUpdate(float seconds) override { steps.push_back(seconds); }
    void EntityStarted() override { isStarted = true; }
    void EntityStopped() override { isStarted = false; }
    void OnWaveBeginMessage() override { wavesBegun++; }
    const std::string& GetEntityType() const override { return GetObject().name; }
    bool IsMatchFilter(const GameEffectFilters&) override { return false; }
};

struct FrameLoop : testing::Test {
    Stage stage;
    EntityManager& manager = *EntityManager::Instance();
    std::vector<float>& speeds = GlobalSettingsData::Instance().generalSettings.speedMultipliers;
    // Members are initialised in order of declaration, so the reference above is bound before its
    // old contents are taken out here.
    std::vector<float> authoredSpeeds = std::exchange(speeds, {1, 2, 3});

    ~FrameLoop() override { speeds = authoredSpeeds; }

    Walker& Add() {
        Walker& made = *stage.Add<Walker>();
        manager.AddEntity(made);
        return made;
    }
};

TEST_F(FrameLoop, MovesEntitiesByGameTimeAndNeverTooFar) {
    Walker& walker = Add();
    // An index, not a factor: 1 picks the multiplier 2.
    manager.SetSpeedMultiplier(1);
    manager.StartTheEntityUpdater();
    EXPECT_TRUE(walker.isStarted);
    Program::Frame(0.1f);
    Program::Frame(1);
    // Starting gives one step of 0. Then 0.1 seconds at double speed are 0.2, cut into four steps
    // of 0.05; a whole second counts for just 0.6, in ten steps of 0.06.
    std::vector<float> steps{0};
    steps.insert(steps.end(), 4, 0.05f);
    steps.insert(steps.end(), 10, 0.06f);
    EXPECT_THAT(walker.steps, testing::Pointwise(testing::FloatNear(1e-5f), steps));

    manager.StopTheEntityUpdater();
    EXPECT_FALSE(walker.isStarted);
    stage.Run(10);
    manager.StartTheEntityUpdater();
    // Ten seconds of standstill are not made up for: restarting adds a single step of 0.
    EXPECT_EQ(walker.steps.size(), steps.size() + 1);
    EXPECT_EQ(walker.steps.back(), 0);
    EXPECT_TRUE(Add().isStarted);
}

TEST_F(FrameLoop, CyclesThroughThreeSpeeds) {
    std::vector<bool> isFaster;
    for (int i = 0; i < 3; i++) {
        manager.ApplySpeedMultiplier();
        isFaster.push_back(manager.IsLastSpeedMultiplierIndex());
    }
    EXPECT_EQ(isFaster, (std::vector{true, false, true}));
    EXPECT_EQ(manager.SpeedMultiplierIndex(), 0);
}

TEST_F(FrameLoop, CompletesADeathInTimeAndDestroysLater) {
    Walker& walker = Add();
    Ref<Walker> alive = &walker;
    int deaths = 0;
    manager.AddToDeadRoutine(walker, 0.5f, [&] {
        deaths++;
        walker.Dead(nullptr, false);
    });
    manager.StartTheEntityUpdater();
    Program::Frame(0.25f);
    EXPECT_EQ(deaths, 0);
    Program::Frame(0.25f);
    EXPECT_EQ(deaths, 1);
    EXPECT_EQ(manager.GetEntityBySelfId(walker.selfId), nullptr);

    // 15 frames make 3.75 seconds after the death, and the object is still there; two more pass 4
    // seconds and it is gone.
    for (int i = 0; i < 15; i++) Program::Frame(0.25f);
    EXPECT_TRUE(alive);
    Program::Frame(0.25f);
    Program::Frame(0.25f);
    EXPECT_FALSE(alive);
}

TEST_F(FrameLoop, DropsTheDeathOfThoseWhoHaveLeft) {
    Walker& walker = Add();
    manager.AddToDeadRoutine(walker, 0.5f, [] { ADD_FAILURE(); });
    // Leaving cancels the pending death, and adding the same entity again must not bring it back.
    manager.RemoveEntity(walker);
    manager.AddEntity(walker);
    manager.StartTheEntityUpdater();
    stage.Run(1);
}

TEST_F(FrameLoop, ForgetsWhomOthersDestroy) {
    Walker& walker = Add();
    Add();
    manager.StartTheEntityUpdater();
    // Both marks are pending when the object goes by another way; the frames and the message after
    // it must not touch the old pointer.
    walker.MarkForRemoval();
    walker.MarkForDeletion();
    Destroy(&walker.GetObject());
    stage.Run(5);
    MessageRelay::Dispatch(GameplayEvent::WaveBegin);
}

TEST_F(FrameLoop, HandsOutEachSavedIdOnce) {
    manager.AddSavedEntityId(1);
    manager.AddSavedEntityId(2);
    EXPECT_EQ(manager.GetNewSavedEntityId(), 3);
    // A freed id isn't handed out again: the next is 4, not 1.
    manager.RemoveSavedEntityId(1);
    EXPECT_EQ(manager.GetNewSavedEntityId(), 4);
}

}  // namespace
}  // namespace keepfront
