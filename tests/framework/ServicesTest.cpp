/*
 * Starts tables of services over several frames and checks their order, their dependencies and
 * their end, then stores single objects through the save server. Starter listens for the
 * announcement and runs the manager, while the Crew services write their coming and going into the
 * shared story. A service is made only when the one before it in the table is ready, so a
 * dependency has to stand earlier in the table. Disposal runs the other way round.
 */
#include "framework/messaging/MessageRelay.h"
#include "framework/save/SaveServer.h"
#include "framework/services/ComponentInitializationManager.h"
#include "framework/services/ServicesInitializer.h"
#include "tests/Stage.h"
#include "tests/framework/Lighthouse.h"

namespace keepfront {
namespace {

std::vector<std::string> story;

struct Tea : IDependency {
    static inline int brewed = 0;
    Tea() { brewed++; }
};

template <class T>
bool IsThere() {
    // GetService throws for a service that isn't there, and this turns that into a plain answer.
    try {
        ServiceHub::GetService<T>();
        return true;
    } catch (const std::logic_error& error) {
        return false;
    }
}

template <int Number>
struct Crew : IService {
    Dependencies given;
    Routine Initialize(const Dependencies& dependencies) override {
        given = dependencies;
        story.push_back(fmt::format("{} comes", Number));
        // Takes as many frames as its number, so Crew<0> is ready without waiting and Crew<2>
        // holds up whoever follows it.
        for (int i = 0; i < Number; i++) co_await NextFrame();
    }
    void Dispose() override {
        story.push_back(fmt::format("{} goes", Number));
        EXPECT_TRUE(IsThere<Crew<1>>()) << "who was made last can be asked to the end";
    }
};

struct Deserter : IService {
    Routine Initialize(const Dependencies&) override {
        // Waits a frame first, so the error arises in a later frame and not in the call that
        // started it.
        co_await NextFrame();
        throw std::runtime_error("over the rail");
    }
    void Dispose() override {}
};

struct Starter : IMessageObserver {
    ComponentInitializationManager manager;
    int announced = 0;

    explicit Starter(ServicesInitializer::Table services) {
        // Registered before the start, so that no announcement can be missed.
        MessageRelay::Register<ServicesEvent>(this);
        manager.AddComponentInitialization(std::make_unique<ServicesInitializer>(std::move(services)));
        Routines::Start(manager.StartInitialization());
    }
    void HandleMessage(const Message&, const std::vector<Boxed>&) override { announced++; }
};

TEST(Services, AreMadeOneAfterAnotherAndDisposedInReverse) {
    Stage stage;
    story.clear();
    // The type after CreateService is the one to make, and the types behind it are its
    // dependencies. Crew<1> asks for a Tea, which isn't in the table, and for the finished
    // Crew<2>.
    Starter starter({ServicesInitializer::CreateService<Crew<0>>, ServicesInitializer::CreateService<Crew<2>>,
                     ServicesInitializer::CreateService<Crew<1>, Tea, Crew<2>>});
    EXPECT_FALSE(IsThere<Crew<0>>()) << "also a service that is ready at once is found in the next frame";
    stage.Frames(1);
    EXPECT_TRUE(IsThere<Crew<0>>());
    EXPECT_EQ(story.size(), 2u) << "the third waits for the second";
    EXPECT_FLOAT_EQ(starter.manager.GetCompletionProgress(), 0.25f);
    stage.Frames(3);
    EXPECT_TRUE(IsThere<Crew<1>>());
    EXPECT_EQ(starter.announced, 0);
    stage.Frames(1);
    EXPECT_EQ(starter.announced, 1);
    EXPECT_TRUE(starter.manager.IsDone());
    EXPECT_EQ(starter.manager.GetCompletionProgress(), 1);

    // Dependencies arrive in the order they are named. The Tea was made for this purpose, once,
    // while the Crew<2> is the very object the hub hands out.
    const Dependencies& given = ServiceHub::GetService<Crew<1>>().given;
    ASSERT_EQ(given.size(), 2u);
    EXPECT_TRUE(dynamic_cast<Tea*>(given[0].get()));
    EXPECT_EQ(given[1].get(), &ServiceHub::GetService<Crew<2>>());
    EXPECT_EQ(Tea::brewed, 1);

    Routines::Start(starter.manager.StartInitialization());
    stage.Frames(5);
    EXPECT_EQ(starter.announced, 1) << "a second start changes nothing";
    story.clear();
    ServiceHub::Dispose();
    EXPECT_EQ(story, (std::vector<std::string>{"1 goes", "2 goes", "0 goes"}));
    EXPECT_FALSE(IsThere<Crew<0>>());
}

TEST(Services, AFailureIsToldAndEndsTheStart) {
    // Three ways to fail: a service that throws while it starts, a dependency that no entry
    // provides, and the same service twice. None may lead to an announcement or count as done.
    for (auto& [table, reason] : std::vector<std::pair<ServicesInitializer::Table, std::string>>{
             {{ServicesInitializer::CreateService<Deserter>}, "over the rail"},
             {{ServicesInitializer::CreateService<Crew<0>, Crew<1>>}, "Cannot find service of Type "},
             {{ServicesInitializer::CreateService<Crew<0>>, ServicesInitializer::CreateService<Crew<0>>},
              "There are two services of Type "}}) {
        Stage stage;
        Starter starter(table);
        stage.Frames(5);
        EXPECT_EQ(starter.announced, 0);
        EXPECT_FALSE(starter.manager.IsDone());
        ASSERT_FALSE(stage.errors.empty()) << reason;
        EXPECT_NE(stage.errors[0].find(reason), std::string::npos) << stage.errors[0];
    }
    Stage stage;
    ComponentInitializationManager empty;
    // A start with nothing to initialize is an error too, and doesn't count as done.
    Routines::Start(empty.StartInitialization());
    EXPECT_EQ(stage.errors.size(), 1u);
    EXPECT_FALSE(empty.IsDone());
}

struct Tender {
    int32_t miles = 0;
    FIELDS(miles)
};

TEST(SaveServer, KeepsOtherObjectsToo) {
    Stage stage;
    std::optional<Tender> found;
    auto ask = [&] {
        SaveServer::RequestObjectData<Tender>("tender", "ship", [&](auto object) { found = object; });
    };
    // No save interface is bound yet, so the request throws instead of waiting for one.
    EXPECT_THROW(ask(), std::logic_error);
    SaveServer::BindSaveInterface<Lighthouse>();
    Lighthouse::files = {{"tender", R"({"miles": 8})"}};
    ask();
    EXPECT_EQ(found.value().miles, 8);
    bool isGone = false;
    SaveServer::DeleteObjectData("tender", "ship", [&] { isGone = true; });
    EXPECT_TRUE(isGone);
    ask();
    // Found still held the 8, so an empty value shows that the callback also runs for a missing
    // object. The miss is reported as one error.
    EXPECT_FALSE(found);
    EXPECT_EQ(stage.errors.size(), 1u);
}

}  // namespace
}  // namespace keepfront
