/*
 * Records who hears which message in a shared journal and compares the order. Watchmen write there
 * from HandleMessage, beacons from an action, and TakeJournal empties it, so that each check sees
 * only what came since the last one. The other tests look at boxed values and at the messages that
 * pause and focus changes of the application cause.
 */
#include "engine/Application.h"
#include "engine/core/Time.h"
#include "engine/scene/Template.h"
#include "framework/messaging/ApplicationStateMonitor.h"
#include "framework/messaging/GameEvent.h"
#include "framework/messaging/MessageRelay.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

ENUM(Weather, Calm, Storm)
ENUM(Port, Open, Closed)

static std::vector<std::string> journal;
static std::vector<std::string> TakeJournal() { return std::exchange(journal, {}); }
using Journal = std::vector<std::string>;

struct Watchman : IMessageObserver {
    std::string name;
    std::function<void(const Message&)> act = [](const Message&) {};

    explicit Watchman(std::string name) : name(std::move(name)) {
        MessageRelay::Register<Weather, Port>(this);
    }
    void HandleMessage(const Message& message, const std::vector<Boxed>&) override {
        auto weather = message.As<Weather>();
        std::string_view text = weather ? NameOf(*weather) : NameOf(*message.As<Port>());
        // Written before act, which may dispatch again or throw.
        journal.push_back(name + " " + std::string(text));
        act(message);
    }
};

TEST(MessageRelay, DeliversInOrderThroughNestedDispatchRemovalAndFailure) {
    Stage stage;
    Watchman a("a"), b("b");
    auto c = std::make_unique<Watchman>("c");
    MessageRelay::Register<Weather>(&a);  // once is enough

    a.act = [&](const Message& message) {
        // A message sent from within a handler waits until the current one has reached everybody.
        // So "a is back" comes before "b Storm", and the three Closed entries come last.
        if (message == Weather::Storm) {
            MessageRelay::Dispatch(Port::Closed);
            journal.push_back("a is back");
        }
    };
    MessageRelay::Dispatch(Weather::Storm);
    EXPECT_EQ(TakeJournal(),
              (Journal{"a Storm", "a is back", "b Storm", "c Storm", "a Closed", "b Closed", "c Closed"}));

    std::unique_ptr<Watchman> late;
    a.act = [&](const Message&) {
        // Here c leaves before its turn and late joins while Calm is under way; a message goes to
        // those who were there at its start and still are.
        c = nullptr;
        if (!late) late = std::make_unique<Watchman>("late");
    };
    MessageRelay::Dispatch(Weather::Calm);
    EXPECT_EQ(TakeJournal(), (Journal{"a Calm", "b Calm"})) << "who left or came meanwhile hears nothing";

    a.act = [&](const Message& message) {
        if (message != Weather::Storm) return;
        MessageRelay::Dispatch(Port::Open);
        throw std::runtime_error("fell asleep");
    };
    EXPECT_THROW(MessageRelay::Dispatch(Weather::Storm), std::runtime_error);
    TakeJournal();
    MessageRelay::Unregister<Port>(&b);
    MessageRelay::UnregisterFromAll(late.get());
    // The Open that was waiting when the exception ended the last dispatch is not lost. It is
    // delivered first, to a alone, since b no longer listens to Port and late to nothing; then
    // Calm goes to a and b.
    MessageRelay::Dispatch(Weather::Calm);
    EXPECT_EQ(TakeJournal(), (Journal{"a Open", "a Calm", "b Calm"}));
}

TEST(MessageRelay, CarriesValuesAndObjects) {
    Stage stage;
    GameEventPublisher* publisher = stage.Add<GameEventPublisher>();
    std::vector<Boxed> data{publisher, 3, "text", Weather::Storm, Vector3(1, 2, 3)};
    // A component can be asked for as its base class, while another class of component gives null.
    // Plain values have to be asked for by their own type: an int is not converted to float, the
    // cast throws.
    EXPECT_EQ(data[0].Get<Component*>(), publisher);
    EXPECT_EQ(data[0].Get<GameEventListener*>(), nullptr);
    EXPECT_EQ(data[1].Get<int>(), 3);
    EXPECT_EQ(data[2].Get<std::string>(), "text");
    EXPECT_EQ(data[3].Get<Weather>(), Weather::Storm);
    EXPECT_EQ(data[4].Get<Vector3>().z, 3);
    EXPECT_THROW(data[1].Get<float>(), std::bad_any_cast);
    // The box must notice that the component is gone and give null, not an old pointer.
    DestroyNow(publisher);
    EXPECT_EQ(data[0].Get<Component*>(), nullptr);
}

TEST(ApplicationStateMonitor, TellsTheRelay) {
    struct Listener : IMessageObserver {
        std::vector<std::string> heard;
        Listener() { MessageRelay::Register<ApplicationStateEvent>(this); }
        void HandleMessage(const Message& message, const std::vector<Boxed>&) override {
            heard.emplace_back(NameOf(*message.As<ApplicationStateEvent>()));
        }
    };
    Stage stage;
    Listener listener;
    ApplicationStateMonitor::Initialize();
    // The scene changes after Initialize, so the monitor has to outlast the old scene to tell of
    // what follows.
    World::DefineScene("Next", [] {});
    World::LoadScene("Next");
    stage.Frames(1);
    Application::Focus(false);
    Application::Pause(true);
    Application::Pause(false);
    Application::Focus(true);
    EXPECT_EQ(listener.heard, (Journal{"ApplicationFocusLost", "ApplicationPaused", "ApplicationResumed",
                                       "ApplicationFocusGained"}));
}

struct Beacon : Component {
    void Light() { journal.push_back(GetObject().name); }
    // Lets the responses in the template below call Light by its name.
    ACTIONS(Light)
};
COMPONENT(Beacon)

TEST(GameEvent, LightsTheLastListenerFirstAfterRealTime) {
    Stage stage;
    auto lanterns =
        Template::FromText(R"({"components": [{"type": "GameEventPublisher", "gameEvent": "dusk"}],
        "children": [
            {"name": "first", "components": [{"type": "Beacon"}, {"type": "GameEventListener",
                "gameEvent": "dusk", "response": [{"target": "first", "action": "Light"}]}]},
            {"name": "second", "components": [{"type": "Beacon"}, {"type": "GameEventListener",
                "gameEvent": "dusk", "response": [{"target": "second", "action": "Light"}]}]},
            {"name": "slow", "components": [{"type": "Beacon"}, {"type": "GameEventListener",
                "gameEvent": "dusk", "waitDuration": 0.5, "response": [{"target": "slow", "action": "Light"}]}]}
        ]})",
                           "lanterns.json");
    SceneObject* made = lanterns->Instantiate();
    // At scale 0 game time stands still, so the wait of 0.5 seconds can only end if it runs in
    // real time: not yet after 0.4 seconds, but after 0.6.
    Time::SetScale(0);
    made->Get<GameEventPublisher>()->Publish();
    stage.Run(0.4f);
    EXPECT_EQ(TakeJournal(), (Journal{"second", "first"}));
    made->transform.Child(0)->object.SetActive(false);
    stage.Run(0.2f);
    EXPECT_EQ(TakeJournal(), Journal{"slow"});
    // The first child is inactive now and slow has to wait again, so after 0.1 seconds only second
    // is heard.
    made->Get<GameEventPublisher>()->Publish();
    stage.Run(0.1f);
    EXPECT_EQ(TakeJournal(), Journal{"second"});
    EXPECT_TRUE(stage.errors.empty());
}

}  // namespace
}  // namespace keepfront
