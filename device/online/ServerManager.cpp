/*
 * Connects the game with whichever login interfaces are bound, and serves TimeManager as its
 * source of server time. Login first waits for a connection check, then goes on either as a guest
 * or through the platform's service. The service path shares isLoggingToService,
 * loginToServiceDone and timeLimit: the service's answer and the time limit both end in
 * OnLoginToServiceDone. A login interface has to be bound before a preprocessor or the link
 * callback.
 */
#include "device/online/ServerManager.h"

#include "device/online/ConnectionMonitor.h"
#include "engine/core/Preferences.h"
#include "engine/core/Time.h"
#include "engine/platform/Device.h"
#include "framework/logging/LoggingExtensions.h"
#include "framework/save/SaveServer.h"
#include "framework/util/ActionExtensions.h"

namespace keepfront {

COMPONENT(ServerManager)

void ServerManager::OnInitialize() { TimeManager::SetServer(this); }

void ServerManager::OnDestroy() {
    // TimeManager was given a pointer to this object, so it is taken back here, unless TimeManager
    // itself is no longer active.
    if (TimeManager::IsInstanceActive()) TimeManager::SetServer(nullptr);
}

// -- what a server brings --------------------------------------------------------------------------

void ServerManager::Bind(std::unique_ptr<IBaseLoginInterface> login) {
    baseLoginInterface = std::move(login);
    // The assignment above destroys an earlier login, so the plain pointer in the platform login
    // must be renewed with it.
    if (servicesLoginInterface) servicesLoginInterface->baseLoginInterface = baseLoginInterface.get();
    SaveServer::BindLogin({.isLoggedIn =
                               [] {
                                   // Looked up at each call, so a missing manager counts as not
                                   // logged in.
                                   const ServerManager* server = Instance();
                                   return server && server->IsLoggedIn();
                               },
                           .createSaveInterface = [this] { return baseLoginInterface->SaveInterface(); }});
}

void ServerManager::Bind(std::unique_ptr<IServerLoginPreprocessorInterface> preprocessor,
                         const std::string& name) {
    if (!baseLoginInterface)
        return LogError(
            *this, "Cannot bind Server Preprocessor Interface {0} because no Login Interface has been set.",
            name);
    baseLoginInterface->LoginPreprocessorInterface = std::move(preprocessor);
}

// The account belongs to another installation as well: what stands there takes the place of this one's.
void ServerManager::EnableLinkWasFoundCallback(bool enable) {
    // Needs a bound login. Clearing first makes switching off the same path as switching on, only
    // shorter.
    baseLoginInterface->LinkWasFound = nullptr;
    if (!enable) return;
    baseLoginInterface->LinkWasFound = [](bool idsWereDifferent) {
        if (idsWereDifferent) MessageRelay::Dispatch(ServerMessages::SoftReload);
    };
}

// -- logging in ------------------------------------------------------------------------------------

void ServerManager::Login(TimeoutCallback onTimeout, LoginCallback onLoginDone, bool forceLoginToService,
                          float timeout) {
    serverCantBeReached = false;
    if (!baseLoginInterface) return SafeInvoke(onLoginDone, "Could not login to server, there is none");
    // The rest runs when the check is over, possibly after Login has returned, hence the copies of
    // both callbacks and of the timeout.
    ConnectionMonitor::Instance().RequestCheckForInternetConnection([=, this] {
        if (!ConnectionMonitor::Instance().GetLastInternetConnectionCheckResult()) {
            isLoggingToService = false;
            serverCantBeReached = true;
            return SafeInvoke(onLoginDone, "Could not login to server, no internet connection");
        }
        playerUid = DeviceId();
        const std::string environment = baseLoginInterface->GetTargetEnvironment();
        // A guest login hands both callbacks straight to the server interface; the time limit
        // below covers only the service path.
        if (!forceLoginToService && !baseLoginInterface->IsIdCached())
            return baseLoginInterface->LoginAsGuest(playerUid, environment, onLoginDone, onTimeout);
        // Flag and callback are set before the service is asked, so that an immediate answer finds
        // them. LimitTime then sees the flag cleared and ends at once.
        isLoggingToService = true;
        loginToServiceDone = onLoginDone;
        LoginToService(environment, onTimeout, [this](auto& error) { OnLoginToServiceDone(error); });
        timeLimit.Stop();
        timeLimit = Start(LimitTime(timeout));
    });
}

void ServerManager::LoginToService(const std::string& environment, TimeoutCallback onTimeout,
                                   LoginCallback done) {
    // Without a platform login nothing is asked and nobody calls done; in Login it is then the
    // time limit that ends the attempt.
    if (servicesLoginInterface)
        servicesLoginInterface->Login(environment, std::move(done), std::move(onTimeout));
}

Routine ServerManager::LimitTime(float seconds) {
    while (isLoggingToService) {
        seconds -= Time::Delta();
        // Strictly below zero: with a limit of 1 and frames of 0.25 seconds, the fourth step
        // reaches 0 and the fifth one ends the login. That clears isLoggingToService, which also
        // ends this loop.
        if (seconds < 0) OnLoginToServiceDone("Timeout");
        co_await NextFrame{};
    }
}

void ServerManager::OnLoginToServiceDone(const std::string& error) {
    isLoggingToService = false;
    if (error.empty()) {
        SafeInvoke(loginToServiceDone, error);
    } else if (servicesLoginError) {
        servicesLoginError->ShowError(error);
    }
}

std::string ServerManager::DeviceId() {
    // The identifier is kept on first use, so the player's id stays the same even if the device
    // later reports another one.
    if (Preferences::GetText(UID_KEYNAME).empty())
        Preferences::SetText(UID_KEYNAME, Device::UniqueIdentifier());
    return Preferences::GetText(UID_KEYNAME);
}

// -- the server's time -----------------------------------------------------------------------------

std::optional<DateTime> ServerManager::ServerTime() const {
    return baseLoginInterface ? baseLoginInterface->ServerTime() : std::nullopt;
}

void ServerManager::RequestCurrentTime(int retries, std::function<void(std::optional<DateTime>)> answer) {
    // Here retries counts the requests still allowed: 2 asks, a failure leaves 1 and asks again,
    // the next failure leaves 0 and answers with nothing.
    if (retries <= 0 || !baseLoginInterface) return answer({});
    baseLoginInterface->RequestDateTime(answer,
                                        [=, this](auto&) { RequestCurrentTime(retries - 1, answer); });
}

void ServerManager::CheckConnection(std::function<void()> done) {
    ConnectionMonitor& monitor = ConnectionMonitor::Instance();
    // When the last result was a connection, done runs before this returns; otherwise after a new
    // check, whatever its outcome. The caller has to ask for the result himself.
    if (monitor.GetLastInternetConnectionCheckResult()) return done();
    monitor.RequestCheckForInternetConnection(std::move(done));
}

}  // namespace keepfront
