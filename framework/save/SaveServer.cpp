/*
 * Sends changed save components to the server through one login and one save interface, both kept
 * in a shared state. The interface comes from ServerInterfacesAreSetup or BindSaveInterface; until
 * there is one and the login reports a user, Upload does nothing. Each component has its own
 * server mark, so one that fails holds up none of the others.
 */
#include "framework/save/SaveServer.h"

#include "engine/core/ProcessState.h"
#include "engine/core/Time.h"
#include "engine/core/TypeName.h"

#include <nlohmann/json.hpp>

namespace keepfront {

struct ServerState {
    SaveServer::Login login;
    std::unique_ptr<ISaveInterface> saveInterface;
    double lastUpload = 0;
};
static ProcessState<ServerState> server;

void SaveServer::BindLogin(Login login) { server->login = std::move(login); }
ISaveInterface* SaveServer::Interface() { return server->saveInterface.get(); }
bool SaveServer::IsLoggedIn() {
    // A login without the isLoggedIn function counts as logged out.
    return Interface() && server->login.isLoggedIn && server->login.isLoggedIn();
}

bool SaveServer::ServerInterfacesAreSetup() {
    // Without a creator function, an interface from BindSaveInterface stays in place.
    if (server->login.createSaveInterface) Bind(server->login.createSaveInterface());
    return Interface();
}

void SaveServer::Bind(std::unique_ptr<ISaveInterface> one) { server->saveInterface = std::move(one); }

ISaveInterface& SaveServer::Bound() {
    if (!Interface()) throw std::logic_error("[SaveSystem] There is no save interface.");
    return *Interface();
}

void SaveServer::DeleteObjectData(const std::string& entityName, const std::string& entityType,
                                  std::function<void()> onSuccess) {
    Bound().ClearObjectData(entityName, entityType, std::move(onSuccess));
}

void SaveServer::Upload(std::span<const std::unique_ptr<BaseSaveComponent>> components, bool now) {
    if (!IsLoggedIn()) return;
    // With a period of 30 and the last upload at 100, a call at 129 is dropped and one at 130
    // sends.
    if (!now && Time::Now() - server->lastUpload < Interface()->PeriodBetweenUploads()) return;
    server->lastUpload = Time::Now();
    for (const auto& component : components) {
        if (component->isBackendDirty) SaveComponentDataToService(*component);
    }
}

// What fails stays marked and is sent with the next upload.
void SaveServer::SaveComponentDataToService(BaseSaveComponent& component) {
    try {
        // Stamped before it becomes JSON, as LoadFromJSON picks the newer copy by that time.
        component.UpdateSaveData();
        JsonDocument document = component.ObjectToJSON();
        if ((*document).is_null()) throw std::runtime_error("it holds no data");
        std::string text = FileUtils::CompressString(JsonText(*document, true));
        Interface()->SendUserData(component.SaveFileName(), text);
        component.isBackendDirty = false;
    } catch (const std::exception& error) {
        Log::Error("[SaveSystem] Failed to save file on service for {}, ABORT: {}",
                   FullTypeName(typeid(component)), error.what());
    }
}

}  // namespace keepfront
