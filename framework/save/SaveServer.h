#pragma once

#include "engine/core/Log.h"
#include "framework/save/BaseSaveComponent.h"
#include "framework/save/ISaveInterface.h"
#include "framework/util/FileUtils.h"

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
    // In place of the login's own.
    template <class T>
    static void BindSaveInterface() {
        Bind(std::make_unique<T>());
    }

    // Sends what has changed: at most once in the server's own period, or now.
    static void Upload(std::span<const std::unique_ptr<BaseSaveComponent>> components, bool now);

    // Other objects that the server keeps. Without an interface these raise an error. The answer is nothing
    // when what the server sent is no T.
    template <class T>
    static void RequestObjectData(const std::string& entityName, const std::string& entityType,
                                  std::function<void(std::optional<T>)> answer) {
        Bound().GetObjectData(entityName, entityType, [answer = std::move(answer)](const std::string& json) {
            std::optional<T> object;
            try {
                object = FileUtils::LoadFromJSON<T>(json);
            } catch (const JsonError& error) {
                Log::Error("[SaveSystem] The server's answer is unreadable: {}", error.what());
            }
            answer(std::move(object));
        });
    }
    static void DeleteObjectData(const std::string& entityName, const std::string& entityType,
                                 std::function<void()> onSuccess);

private:
    static void Bind(std::unique_ptr<ISaveInterface> saveInterface);
    static ISaveInterface& Bound();
    static void SaveComponentDataToService(BaseSaveComponent& component);
};

}  // namespace keepfront
