/*
 * Two probe singletons, one a plain object and one a scene component, count how often they are
 * initialised while the tests drive them through first use, destruction and changes of scene. The
 * counts are static and outlive a stage, so each test sets its own to zero before it asks for an
 * instance.
 */
#include "framework/util/MonoSingleton.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

struct Almanac : BaseSingleton<Almanac> {
    static inline int made = 0;
    bool sawItself = false;
    void OnInitialize() override {
        made++;
        // Asking for the instance from within its own initialisation must give this object back,
        // not begin a second one.
        sawItself = &Instance() == this;
    }
};

struct Foghorn : MonoSingleton<Foghorn> {
    static inline int made = 0;
    void OnWake() override { Instance(); }
    void OnInitialize() override { made++; }
};
COMPONENT(Foghorn)

TEST(Singletons, PlainOnesAreMadeOnFirstUseAndAgainAfterTheirEnd) {
    Stage stage;
    Almanac::made = 0;
    EXPECT_FALSE(Almanac::IsInstanceActive());
    EXPECT_TRUE(Almanac::Instance().sawItself);
    static_cast<ISingleton&>(Almanac::Instance()).Initialize();
    EXPECT_EQ(Almanac::made, 1);
    Almanac::DestroyInstance();
    EXPECT_FALSE(Almanac::IsInstanceActive());
    EXPECT_TRUE(Almanac::Instance().IsInitialized());
    EXPECT_EQ(Almanac::made, 2);
    stage.Restart();
    EXPECT_FALSE(Almanac::IsInstanceActive());
}

TEST(Singletons, SceneOnesAreFoundOrMade) {
    Stage stage;
    Foghorn::made = 0;
    World::DefineScene("Coast", [] { SceneObject::Create("tower")->Add<Foghorn>(); });
    World::DefineScene("Sea", [] {});

    Foghorn* own = Foghorn::Instance();
    EXPECT_EQ(own->GetObject().name, "Foghorn");
    World::LoadScene("Sea");
    stage.Frames(1);
    EXPECT_EQ(Foghorn::Instance(), own) << "one that made itself survives its scene";
    EXPECT_EQ(Foghorn::made, 1);
    own->DestroySingleton();
    stage.Frames(1);
    EXPECT_TRUE(Foghorn::IsInstanceNull());

    World::LoadScene("Coast");
    Foghorn* placed = Foghorn::Instance();
    EXPECT_EQ(placed->GetObject().name, "tower");
    World::LoadScene("Coast");
    EXPECT_NE(Foghorn::Instance(), placed) << "the new scene's own counts at once";
    World::LoadScene("Sea");
    stage.Frames(1);
    EXPECT_EQ(Foghorn::Instance()->GetObject().name, "Foghorn");
    // One horn that made itself, two from loading Coast twice, and one more made in the empty Sea:
    // 1 + 2 + 1.
    EXPECT_EQ(Foghorn::made, 4);
}

}  // namespace
}  // namespace keepfront
