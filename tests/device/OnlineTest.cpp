/*
 * Tests the ConnectionMonitor against a real socket on the loopback address, and the ServerManager
 * against login interfaces that answer as a test needs. Know writes a connection.json into the
 * stage's folder and makes that the content folder, which is how an address reaches the game. The
 * fixture collects the names of the connection events in news, in the order they come.
 */
#include "device/online/ConnectionMonitor.h"
#include "device/online/ServerManager.h"
#include "engine/core/Files.h"
#include "engine/core/Preferences.h"
#include "engine/core/Time.h"
#include "tests/Stage.h"

#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <sys/socket.h>
#include <unistd.h>

namespace keepfront {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A machine of the network, as far as anybody can tell.
struct Machine {
    int listener = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in place{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};

    Machine() {
        // The port is still 0, which lets the system choose a free one. getsockname then writes
        // the chosen port back into place, where Address finds it.
        socklen_t size = sizeof place;
        bind(listener, reinterpret_cast<sockaddr*>(&place), size);
        getsockname(listener, reinterpret_cast<sockaddr*>(&place), &size);
        // Nobody ever accepts: the system completes connections by itself while the queue has
        // room, and that is enough for a check that only connects.
        listen(listener, 100);
    }
    ~Machine() { Leave(); }
    void Leave() {
        // The exchange leaves -1 behind, so the destructor does nothing after a test has already
        // called Leave.
        if (listener >= 0) close(std::exchange(listener, -1));
    }
    std::string Address() const { return fmt::format("127.0.0.1:{}", ntohs(place.sin_port)); }
};

struct Online : testing::Test, IMessageObserver {
    Stage stage;
    std::vector<std::string> news;

    Online() { MessageRelay::Register<ConnectionEvent>(this); }
    void HandleMessage(const Message& message, const std::vector<Boxed>&) override {
        // The fixture registers for ConnectionEvent alone, so the message can be read as one
        // without a test.
        news.emplace_back(NameOf(*message.As<ConnectionEvent>()));
    }
    void Know(const std::string& address) {
        // The doubled braces are how fmt writes single ones. An empty address still makes a list
        // with one entry, an empty text.
        WriteFile(stage.folder / "connection.json", fmt::format(R"({{"ADDRESSES": ["{}"]}})", address));
        Folders::SetContent(stage.folder);
    }
};

TEST_F(Online, TheMonitorTellsOnceOfEachChange) {
    Machine machine;
    Know(machine.Address());
    ConnectionMonitor& monitor = ConnectionMonitor::Instance();
    EXPECT_FALSE(monitor.GetLastInternetConnectionCheckResult());
    int answers = 0;
    // The second request comes while the first check is still under way. Both callers must get
    // their answer.
    for (int i = 0; i < 2; i++) monitor.RequestCheckForInternetConnection([&] { answers++; });
    EXPECT_TRUE(monitor.IsCheckingInternet());
    stage.Frames(2);
    EXPECT_EQ(answers, 2);
    // Long enough for many checks, yet news may hold just one event, as it tells of changes and
    // not of results.
    stage.Run(200);
    EXPECT_THAT(news, ElementsAre("ConnectionEstablished"));
    machine.Leave();
    stage.Run(100);
    EXPECT_THAT(news, ElementsAre("ConnectionEstablished", "ConnectionLost"));
    EXPECT_FALSE(monitor.GetLastInternetConnectionCheckResult());
}

TEST_F(Online, WithoutAddressesTheGameIsOffline) {
    ConnectionMonitor& monitor = ConnectionMonitor::Instance();
    stage.Run(30);
    EXPECT_FALSE(monitor.GetLastInternetConnectionCheckResult());
    // None of these is a numeric address with a numeric port: nothing at all, a host by name, no
    // port, only colons, and a port by name. Each has to leave the game offline without any event.
    for (const char* address : {"", "localhost:80", "127.0.0.1", "::", "[::1]:http"}) {
        Know(address);
        monitor.Debug_SetDebugMode(ConnectionMonitor::DebugMode::Off);
        stage.Run(13);
        EXPECT_THAT(news, IsEmpty()) << address;
    }
}

struct Backend : IBaseLoginInterface {
    // Static, because the server is given only the type and makes the object itself. The values
    // therefore last from one test to the next within a process.
    static inline int requests = 0;
    static inline bool isKnown = false;
    bool isLoggedIn = false;

    std::string LoginId() const override { return "me"; }
    bool IsLoggedIn() const override { return isLoggedIn; }
    bool IsIdCached() const override { return isKnown; }
    std::string GetTargetEnvironment() const override { return "Test"; }
    std::unique_ptr<ISaveInterface> SaveInterface() const override { return nullptr; }
    std::optional<DateTime> ServerTime() const override { return {}; }
    void RequestDateTime(std::function<void(DateTime)>, LoginCallback onFailure) override {
        // Fails within the call, so repeated requests are all over by the time RequestCurrentTime
        // returns.
        requests++;
        onFailure("busy");
    }
    void LoginAsGuest(const std::string& player, const std::string&, LoginCallback done,
                      TimeoutCallback) override {
        // Counts as logged in only if the server passes the id it keeps in the preferences. The
        // empty text handed to done means that there was no error.
        isLoggedIn = player == Preferences::GetText(ServerManager::UID_KEYNAME);
        done("");
    }
    void LoginToGooglePlayServices(const std::string&, const std::string&, LoginCallback,
                                   TimeoutCallback) override {}
    void LoginToApple(const std::string&, const std::string&, LoginCallback, TimeoutCallback) override {}
};

// Calls neither of its callbacks, so a login through it can only run out of time.
struct SilentService : IServicesLoginInterface {
    void Login(const std::string&, LoginCallback, TimeoutCallback) override {}
};

struct Board : IServicesLoginError {
    static inline std::vector<std::string> shown;
    void ShowError(const std::string& error) override { shown.push_back(error); }
};

TEST_F(Online, APlayerLogsInWhereSomebodyAnswers) {
    ServerManager& server = *ServerManager::Instance();
    std::vector<std::string> answers;
    // Lets eight seconds pass, then hands over the answers and leaves the list empty for the next
    // login.
    auto login = [&] {
        server.Login(
            nullptr, [&](auto& error) { answers.push_back(error); }, false, 5);
        stage.Run(8);
        return std::exchange(answers, {});
    };
    // The same login meets one obstacle after another: no interface bound, then no connection,
    // then none at all once a machine listens.
    EXPECT_THAT(login(), ElementsAre("Could not login to server, there is none"));
    server.BindBaseLoginInterface<Backend>();
    EXPECT_THAT(login(), ElementsAre("Could not login to server, no internet connection"));
    EXPECT_TRUE(server.ServerCantBeReached());

    Machine machine;
    Know(machine.Address());
    ConnectionMonitor::Instance().Debug_SetDebugMode(ConnectionMonitor::DebugMode::Off);
    EXPECT_THAT(login(), ElementsAre(""));
    EXPECT_TRUE(server.IsLoggedIn());
    EXPECT_FALSE(server.ServerCantBeReached());

    // With a cached id and a services login bound, the login now waits for SilentService. The
    // caller hears nothing, and the timeout goes to the error board instead.
    Backend::isKnown = true;
    server.BindServicesLoginInterface<SilentService>();
    server.BindServicesLoginError<Board>();
    EXPECT_THAT(login(), IsEmpty());
    EXPECT_THAT(Board::shown, ElementsAre("Timeout"));
}

TEST_F(Online, TheTimeIsAskedForThreeTimes) {
    ServerManager& server = *ServerManager::Instance();
    server.BindBaseLoginInterface<Backend>();
    int answers = 0;
    // Adds one for an answer without a time, so three failed requests must end in a single empty
    // answer. The current time then comes from the clock of the device.
    server.RequestCurrentTime(3, [&](auto time) { answers += !time; });
    EXPECT_EQ(Backend::requests, 3);
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(TimeManager::CurrentTime(), Time::Utc());
}

}  // namespace
}  // namespace keepfront
