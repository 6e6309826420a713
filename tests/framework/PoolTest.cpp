/*
 * Exercises object pools through a component that writes down the calls it gets. Pond registers a
 * template under the name "fish", from which the pools build their objects, so a Pond has to stand
 * before a pool is made. The first test drives one pool directly and follows three objects through
 * use, return and destruction. The others go through PoolManager, first to see which pool a
 * request reaches, then to resize one pool over fifty rounds while its objects are out, counting
 * what stays in the world.
 */
#include "engine/scene/Template.h"
#include "framework/pool/PoolManager.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

ENUM(FishKind, Herring, Cod)
ENUM(NetKind, Small, Large)

struct Fish : Component, IPoolable {
    Ref<AbstractPool> owner;
    // One letter is added per call, so the text shows order and repeats: "ada" means handed out,
    // taken back and handed out again.
    std::string life;
    void Init(AbstractPool& pool) override { owner = &pool; }
    void Allocate() override { life += "a"; }
    void Deallocate() override { life += "d"; }
    void Destroy() override { life += "x"; }
    void Recycle() override { owner->Recycle(this); }
};
COMPONENT(Fish)

struct Net : Fish {};

// A program with a template of a fish.
struct Pond : Stage {
    Pond() { Assets::Put("fish", Template::FromText(R"({"components": [{"type": "Fish"}]})", "fish.json")); }
};

// Gives nullptr if the pool doesn't run the callback or hands out something that isn't a Fish.
Fish* Catch(AbstractPool& pool) {
    Fish* caught = nullptr;
    pool.Acquire([&](IPoolable* one) { caught = dynamic_cast<Fish*>(one); });
    return caught;
}

TEST(Pool, HandsOutWhoWaitedLongest) {
    Pond stage;
    AbstractPool pool(2, "fish", nullptr);
    Fish *first = Catch(pool), *second = Catch(pool), *third = Catch(pool);
    EXPECT_EQ(pool.Size(), 3) << "an empty pool grows";
    EXPECT_EQ(first->GetTransform().Parent(), nullptr);
    EXPECT_EQ(first->GetTransform().Position(), Vector3(0));
    second->Recycle();
    // A second return of the same object must not count. Otherwise two objects would wait as
    // three, and life would gain another "d".
    second->Recycle();
    first->Recycle();
    EXPECT_EQ(pool.AvailableItems(), 2);
    EXPECT_EQ(second->GetTransform().Position(), Vector3(-9999, 0, 0));
    // The second fish was returned before the first, so it leaves first.
    EXPECT_EQ(Catch(pool), second);
    EXPECT_EQ(second->life, "ada");

    AbstractPool other(0, "fish", nullptr);
    EXPECT_THROW(other.Recycle(third), std::logic_error);
    // The first fish is the only one waiting now, so the next request meets an object that is gone
    // and has to get another.
    DestroyNow(&first->GetObject());
    EXPECT_NE(Catch(pool), nullptr) << "who was destroyed behind its back is forgotten";
    pool.DestroyAndDeallocateAll();
    EXPECT_THROW(Catch(pool), std::logic_error);
    EXPECT_THROW(pool.RecycleAll(), std::logic_error);
    EXPECT_EQ(stage.errors, std::vector<std::string>());
    // No template is called "whale". The constructor reports that as an error and doesn't throw.
    AbstractPool(1, "whale", nullptr);
    EXPECT_EQ(stage.errors.size(), 1u);
}

TEST(PoolManager, KeepsPoolsApartByClassAndIdentifier) {
    Pond stage;
    SceneObject* sea = SceneObject::Create("sea");
    PoolManager::CreatePool<Fish>(1, "fish", FishKind::Cod, &sea->transform);
    PoolManager::CreatePool<Fish>(2, "fish", NetKind::Large, &sea->transform);
    Fish *cod = nullptr, *none = nullptr;
    PoolManager::Acquire<Fish>(FishKind::Cod, [&](Fish* one) { cod = one; });
    // No pool has this identifier, so the callback doesn't run and none stays null.
    PoolManager::Acquire<Fish>(FishKind::Herring, [&](Fish* one) { none = one; });
    // Net derives from Fish, yet a request for Net must not be served from the pool of Fish.
    PoolManager::Acquire<Net>(FishKind::Cod, [&](Net*) { ADD_FAILURE(); });
    ASSERT_TRUE(cod);
    EXPECT_EQ(none, nullptr);
    EXPECT_EQ(sea->transform.ChildCount(), 2u);

    PoolManager::CreatePool<Fish>(1, "fish", FishKind::Cod, &sea->transform);
    cod->Recycle();
    EXPECT_EQ(cod->life, "ad") << "it goes back to its own pool, which was replaced";
}

TEST(PoolManager, FiftyWavesLeaveNothingBehind) {
    Pond stage;
    SceneObject* sea = SceneObject::Create("sea");
    PoolManager::CreatePool<Fish>(0, "fish", FishKind::Cod, &sea->transform);
    stage.Frames(1);
    int objects = World::ObjectCount();
    for (int wave = 0; wave < 50; wave++) {
        int done = 0;
        // The callback has run by the time the call returns, as done is checked without a frame in
        // between.
        PoolManager::SetPoolCountTo<Fish>(20 + wave, FishKind::Cod, [&] { done++; });
        std::vector<Fish*> out;
        // Ten more than the pool was set to: wave 0 prepares 20 and takes 30, so the pool also has
        // to grow.
        for (int i = 0; i < 30 + wave; i++)
            PoolManager::Acquire<Fish>(FishKind::Cod, [&](Fish* one) { out.push_back(one); });
        // With all objects out, a count of 0 can't remove them yet. They go once they are recycled
        // below.
        PoolManager::SetPoolCountTo<Fish>(0, FishKind::Cod, [&] { done++; });
        EXPECT_EQ(done, 2);
        // The objects are counted only after a frame, which gives pending destruction time to
        // finish.
        stage.Frames(1);
        ASSERT_EQ(World::ObjectCount(), objects + 30 + wave) << "who is out can't go";
        for (Fish* one : out) one->Recycle();
        PoolManager::UnloadAssets();
        stage.Frames(1);
        ASSERT_EQ(World::ObjectCount(), objects);
        ASSERT_EQ(Assets::OpenCount(), 0);
    }
}

}  // namespace
}  // namespace keepfront
