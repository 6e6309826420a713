/*
 * Abstract contracts between ServerManager and a server, whose slow answers come back through
 * callbacks. ServerManager owns the login, the platform login and the error display, while the
 * login owns its preprocessor. The platform login reaches the login through a plain pointer that
 * ServerManager keeps up to date.
 */
#pragma once

#include "engine/core/DateTime.h"
#include "framework/save/ISaveInterface.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace keepfront {

// What a server must offer before the game can log in to it. This game comes without one.

using TimeoutCallback = std::function<void()>;
using LoginCallback = std::function<void(const std::string& error)>;  // empty: all went well

struct IServerLoginPreprocessorInterface {
    virtual ~IServerLoginPreprocessorInterface() = default;
    virtual std::string GetEnvironmentFromPreProcessorDirectives() const = 0;
};

struct IBaseLoginInterface {
    virtual ~IBaseLoginInterface() = default;

    std::function<void(std::function<void(const std::string& token)>)> RegenerateAuthTokenMethod;
    std::unique_ptr<IServerLoginPreprocessorInterface> LoginPreprocessorInterface;
    // Empty while ServerManager has it switched off, so test it before the call: an empty
    // std::function throws when called.
    std::function<void(bool idsWereDifferent)> LinkWasFound;

    virtual std::string LoginId() const = 0;
    virtual bool IsLoggedIn() const = 0;
    virtual bool IsIdCached() const = 0;
    virtual std::string GetTargetEnvironment() const = 0;
    virtual std::unique_ptr<ISaveInterface> SaveInterface() const = 0;

    virtual std::optional<DateTime> ServerTime() const = 0;
    // ServerManager answers from onSuccess and asks again from onFailure, so one of the two has to
    // be called or its question stays open.
    virtual void RequestDateTime(std::function<void(DateTime)> onSuccess, LoginCallback onFailure) = 0;

    virtual void LoginAsGuest(const std::string& playerId, const std::string& environment, LoginCallback done,
                              TimeoutCallback onTimeout) = 0;
    virtual void LoginToGooglePlayServices(const std::string& authCode, const std::string& environment,
                                           LoginCallback done, TimeoutCallback onTimeout) = 0;
    virtual void LoginToApple(const std::string& identityToken, const std::string& environment,
                              LoginCallback done, TimeoutCallback onTimeout) = 0;
};

// Logs in with the player's account at the platform.
struct IServicesLoginInterface {
    virtual ~IServicesLoginInterface() = default;
    // Not owned, and null as long as no login is bound.
    IBaseLoginInterface* baseLoginInterface = nullptr;
    virtual void Login(const std::string& environment, LoginCallback done, TimeoutCallback onTimeout) = 0;
};

struct IServicesLoginError {
    virtual ~IServicesLoginError() = default;
    // Gets the text of a service login that failed, or "Timeout" when ServerManager's time limit
    // ran out.
    virtual void ShowError(const std::string& error) = 0;
};

}  // namespace keepfront
