#pragma once

#include "framework/save/BaseSaveComponent.h"
#include "framework/save/ISaveInterface.h"

#include <functional>
#include <memory>
#include <span>

namespace keepfront {

// The saves' copies on a server. It rests until a login is bound that has a save interface and a user.
class SaveServer {
public:
    struct Login {
        std::function<bool()> isLoggedIn;
        std::function<std::unique_ptr<ISaveInterface>()> createSaveInterface;
    };
    // Before the save system starts.
    static void BindLogin(Login login);

    // Creates the login's save interface; false when it has none.
    static bool ServerInterfacesAreSetup();
    static ISaveInterface* Interface();
    static bool IsLoggedIn();

    // Sends what has changed: at most once in the server's own period, or now.
    static void Upload(std::span<const std::unique_ptr<BaseSaveComponent>> components, bool now);

private:
    static void SaveComponentDataToService(BaseSaveComponent& component);
};

}  // namespace keepfront
