/*
 * Checks when components, scenes and transforms change state: which hook runs at what moment, how
 * long a destroyed object still answers, and what moves along with a parent. Narrators write their
 * hooks into the shared story, and TakeStory hands it over and empties it, so a comparison sees
 * just what happened since the previous one. A Stage gives the tests their world; leaving its
 * scope ends the program, which some tests use on purpose.
 */
#include "engine/Application.h"
#include "engine/core/Time.h"
#include "tests/Stage.h"

namespace keepfront {

// Static, so it outlives the Stage and can still be read after the world is gone. The tests share
// it, and one that leaves lines behind would disturb the next.
static std::vector<std::string> story;

static std::vector<std::string> TakeStory() { return std::exchange(story, {}); }
using Story = std::vector<std::string>;

struct Narrator : Component {
    void Tell(const char* what) { story.push_back(GetObject().name + " " + what); }
    void OnWake() override { Tell("wakes"); }
    void OnEnable() override { Tell("works"); }
    void OnStart() override { Tell("starts"); }
    void OnDisable() override { Tell("rests"); }
    void OnDestroy() override { Tell("goes"); }
};

struct Counter : Component {
    int updates = 0, lateUpdates = 0;
    void OnUpdate() override { updates++; }
    void OnLateUpdate() override { lateUpdates++; }
};

struct Greeter {
    virtual ~Greeter() = default;
    virtual int Greet() = 0;
};
// Greeter knows nothing of Component and is the second base, so finding or holding this component
// as a Greeter has to work across the two bases.
struct PoliteGreeter : Component, Greeter {
    int Greet() override { return 7; }
};

TEST(LifeCycle, HooksRunOnceAndInOrder) {
    Stage stage;
    SceneObject* parent = SceneObject::Create("parent");
    parent->SetActive(false);
    SceneObject* child = SceneObject::Create("child", &parent->transform);
    child->Add<Narrator>();
    EXPECT_EQ(TakeStory(), Story{}) << "nobody wakes below an inactive parent";

    parent->SetActive(true);
    EXPECT_EQ(TakeStory(), (Story{"child wakes", "child works"}));
    // Two frames but a single "starts": OnStart waits for the first frame after waking and is not
    // repeated.
    stage.Frames(2);
    EXPECT_EQ(TakeStory(), Story{"child starts"});

    // Off and on again repeats neither waking nor starting, just the pair of rest and work.
    parent->SetActive(false);
    parent->SetActive(true);
    stage.Frames(1);
    EXPECT_EQ(TakeStory(), (Story{"child rests", "child works"}));

    // Already resting when its parent is destroyed, the child doesn't rest a second time; at the
    // frame's end it merely goes.
    child->Get<Narrator>()->SetEnabled(false);
    Destroy(parent);
    EXPECT_EQ(TakeStory(), Story{"child rests"}) << "destroying waits for the frame's end";
    stage.Frames(1);
    EXPECT_EQ(TakeStory(), Story{"child goes"});
}

TEST(LifeCycle, WhatIsDestroyedAnswersUntilTheFrameEndsAndIsAbsentAfterwards) {
    Stage stage;
    PoliteGreeter* greeter = stage.Add<PoliteGreeter>();
    Ref<Greeter> throughInterface = greeter;
    Ref<SceneObject> object = &greeter->GetObject();
    int before = World::ObjectCount();

    Destroy(object);
    // Destroying twice must count once: the number of objects falls by exactly one below.
    Destroy(object);
    EXPECT_EQ(throughInterface->Greet(), 7);
    EXPECT_EQ(World::Find<Greeter>(), greeter);
    stage.Frames(1);
    EXPECT_FALSE(throughInterface);
    EXPECT_FALSE(object);
    EXPECT_EQ(World::ObjectCount(), before - 1);

    Ref<SceneObject> later = SceneObject::Create("later");
    // The delay is one second: after 0.9 s the object is there, after 1.1 s it is gone.
    Destroy(later, 1);
    stage.Run(0.9f);
    EXPECT_TRUE(later);
    stage.Run(0.2f);
    EXPECT_FALSE(later);
    Ref<SceneObject> now = SceneObject::Create("now");
    DestroyNow(now);
    EXPECT_FALSE(now);
}

// Wakes another object while it is being disabled itself, the moment at which a closing world
// could come to life again.
struct Successor : Component {
    Ref<SceneObject> next;
    void OnDisable() override { next->SetActive(true); }
};

TEST(LifeCycle, NobodyBeginsWhenTheProgramEnds) {
    {
        Stage stage;
        auto* leaving = stage.Add<Successor>();
        leaving->next = SceneObject::Create("next");
        leaving->next->SetActive(false);
        // The object is inactive, so the Narrator has not woken yet. Leaving the scope disables
        // the Successor, which activates this object, and still the story must stay empty.
        leaving->next->Add<Narrator>();
    }
    EXPECT_EQ(TakeStory(), Story{});
}

TEST(LifeCycle, OnlyWorkingComponentsAreUpdated) {
    Stage stage;
    Counter* counter = stage.Add<Counter>();
    stage.Frames(3);
    counter->SetEnabled(false);
    stage.Frames(3);
    counter->SetEnabled(true);
    stage.Frames(2);
    // Three frames before the pause and two after it; the three between don't count.
    EXPECT_EQ(counter->updates, 5);
    EXPECT_EQ(counter->lateUpdates, 5);
}

TEST(LifeCycle, AFailingComponentIsReportedAndTheOthersGoOn) {
    Stage stage;
    struct Clumsy : Component {
        void OnWake() override { throw std::runtime_error("tripped"); }
        void OnUpdate() override { throw std::runtime_error("spilled"); }
    };
    // The failure in OnWake doesn't switch the component off: its OnUpdate still runs in the next
    // frame and gives the second line. Both lines name the component's type, then its object.
    stage.Add<Clumsy>();
    Counter* counter = stage.Add<Counter>();
    stage.Frames(1);
    EXPECT_EQ(counter->updates, 1);
    EXPECT_EQ(stage.errors,
              (Story{"Clumsy of 'Clumsy' failed: tripped", "Clumsy of 'Clumsy' failed: spilled"}));
}

TEST(Scenes, ANewSceneStandsWhenTheCallReturnsAndTheOldOneAnswersUntilTheFrameEnds) {
    Stage stage;
    struct Traveller : Component {
        // Changes the scene from inside a hook, while World::Start is still going through the
        // components of the first scene.
        void OnStart() override { World::LoadScene("Second"); }
    };
    World::DefineScene("First", [] {
        SceneObject::Create("bystander")->Add<Counter>();
        World::Survive(*SceneObject::Create("survivor"));
        SceneObject::Create("traveller")->Add<Traveller>();
    });
    World::DefineScene("Second", [] { SceneObject::Create("native")->Add<PoliteGreeter>(); });
    World::DefineScene("Extra", [] { SceneObject::Create("guest"); });

    ASSERT_TRUE(World::LoadScene("First"));
    Ref<SceneObject> bystander = World::FindObject("bystander");
    // When this returns, both scenes' objects exist: the new one can be searched, and the old one
    // answers just through references already held.
    World::Start();
    EXPECT_TRUE(World::Find<Greeter>());
    EXPECT_TRUE(bystander);
    EXPECT_FALSE(World::Find<Counter>()) << "a leaving scene is searched no more";
    stage.Frames(1);
    EXPECT_FALSE(bystander);
    EXPECT_TRUE(World::FindObject("survivor"));

    // Additive loading leaves "Second" standing and active, and unloading the addition waits for
    // the frame's end like other destruction.
    World::LoadScene("Extra", SceneMode::Additive);
    EXPECT_TRUE(World::FindObject("guest") && World::FindObject("native"));
    EXPECT_EQ(World::ActiveScene().name, "Second");
    World::UnloadScene("Extra");
    stage.Frames(1);
    EXPECT_FALSE(World::FindObject("guest"));
    EXPECT_FALSE(World::LoadScene("Nowhere"));
    EXPECT_EQ(stage.errors, Story{"There is no scene 'Nowhere'."});
}

TEST(Application, QuitTellsThenFlushesThenDestroys) {
    TakeStory();
    {
        Stage stage;
        struct Listener : Narrator {
            void OnApplicationQuit() override { Tell("hears quit"); }
        };
        stage.Add<Listener>();
        Application::OnFlush() += [] { story.push_back("flush"); };
        Application::OnQuitting() +=
            [] { story.push_back(Application::IsQuitting() ? "quitting" : "too early"); };
        // Drops the waking and working that adding the Listener told, so that the story begins
        // with the end of the Stage. No frame has run, hence no "starts" either.
        TakeStory();
    }
    EXPECT_EQ(TakeStory(),
              (Story{"Listener hears quit", "flush", "quitting", "Listener rests", "Listener goes"}));
}

TEST(Transform, KeepsWorldOrLocalPlaceWhenItMovesToAnotherParent) {
    Stage stage;
    SceneObject* ship = SceneObject::Create("ship");
    ship->transform.SetPosition({10, 0, 0});
    ship->transform.SetRotation(Yaw(90));
    ship->transform.SetLocalScale(Vector3(2));
    SceneObject* sailor = SceneObject::Create("sailor");
    sailor->transform.SetPosition({12, 0, 0});

    auto near = [](const Vector3& a, const Vector3& b) { return glm::distance(a, b) < 1e-4f; };
    sailor->transform.SetParent(&ship->transform);
    EXPECT_TRUE(near(sailor->transform.Position(), {12, 0, 0}));
    // The sailor is (2, 0, 0) away from the ship; undoing the yaw gives (0, 0, 2), and undoing the
    // scale of 2 gives (0, 0, 1).
    EXPECT_TRUE(near(sailor->transform.LocalPosition(), {0, 0, 1})) << "a yaw of 90 turns z to x";
    ship->transform.SetPosition({0, 5, 0});
    EXPECT_TRUE(near(sailor->transform.Position(), {2, 5, 0}));
    EXPECT_TRUE(near(sailor->transform.WorldScale(), Vector3(1)));

    // With false the local place is kept instead, so (0, 0, 1) now counts from the world's origin.
    sailor->transform.SetParent(nullptr, false);
    EXPECT_TRUE(near(sailor->transform.Position(), {0, 0, 1}));
    ship->transform.SetParent(&sailor->transform);
    // The ship already hangs on the sailor, so this call would close a circle and must change
    // nothing.
    sailor->transform.SetParent(&ship->transform);
    EXPECT_EQ(sailor->transform.Parent(), nullptr) << "nobody stands on who stands on them";
    // The last way points straight up, where "up" alone cannot settle the roll; Right must stay
    // level there too.
    for (const Vector3& way :
         {Vector3(1, 0, 0), {0, 0, -1}, {-0.1f, 0, -1}, {-3, 2, -1}, {1, -5, 2}, {0, 1, 0}}) {
        EXPECT_TRUE(near(LookRotation(way) * Forward, glm::normalize(way)));
        EXPECT_NEAR((LookRotation(way) * Right).y, 0, 1e-4f) << "it leans to no side";
    }
}

}  // namespace keepfront
