#pragma once

#include "device/online/LoginInterfaces.h"
#include "engine/core/Enum.h"
#include "engine/core/TypeName.h"
#include "framework/time/TimeManager.h"
#include "framework/util/MonoSingleton.h"

namespace keepfront {

ENUM(ServerMessages, SoftReload)

// The way to the server on which a player has an account. As long as nobody binds the interfaces of one, he
// plays offline: the device's clock counts, and the saves stay here.
class ServerManager : public MonoSingleton<ServerManager>, public ITimeServer {
public:
    static constexpr const char* UID_KEYNAME = "ServerManager.DeviceID";  // in the preferences

    // Each makes an implementation of its own.
    template <class T>
    void BindBaseLoginInterface() {
        Bind(std::make_unique<T>());
    }
    template <class T>
    void BindServicesLoginInterface() {
        servicesLoginInterface = std::make_unique<T>();
        servicesLoginInterface->baseLoginInterface = baseLoginInterface.get();
    }
    template <class T>
    void BindServicesLoginError() {
        servicesLoginError = std::make_unique<T>();
    }
    template <class T>
    void BindPreprocessorInterface() {
        Bind(std::make_unique<T>(), TypeName(typeid(T)));
    }
    template <class T = IBaseLoginInterface>
    T* GetLoginInterface() const {
        return dynamic_cast<T*>(baseLoginInterface.get());
    }

    bool IsLoggedIn() const override { return baseLoginInterface && baseLoginInterface->IsLoggedIn(); }
    std::string LoginId() const { return baseLoginInterface ? baseLoginInterface->LoginId() : ""; }
    const std::string& PlayerUid() const { return playerUid; }
    bool ServerCantBeReached() const { return serverCantBeReached; }

    // With the account that is known already, or has to be; otherwise as a guest.
    void Login(TimeoutCallback onTimeout, LoginCallback onLoginDone, bool forceLoginToService, float timeout);
    void LoginToService(const std::string& environment, TimeoutCallback onTimeout, LoginCallback done);
    void EnableLinkWasFoundCallback(bool enable);

    std::optional<DateTime> ServerTime() const override;
    void RequestCurrentTime(int retries, std::function<void(std::optional<DateTime>)> answer) override;
    void CheckConnection(std::function<void()> done) override;

protected:
    void OnInitialize() override;
    void OnDestroy() override;

private:
    std::unique_ptr<IBaseLoginInterface> baseLoginInterface;
    std::unique_ptr<IServicesLoginInterface> servicesLoginInterface;
    std::unique_ptr<IServicesLoginError> servicesLoginError;
    std::string playerUid;
    bool serverCantBeReached = false;

    bool isLoggingToService = false;
    LoginCallback loginToServiceDone;
    RoutineHandle timeLimit;

    void Bind(std::unique_ptr<IBaseLoginInterface> login);
    void Bind(std::unique_ptr<IServerLoginPreprocessorInterface> preprocessor, const std::string& name);
    void OnLoginToServiceDone(const std::string& error);
    Routine LimitTime(float seconds);
    static std::string DeviceId();
};

}  // namespace keepfront
