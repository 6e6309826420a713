/*
 * Checks the content, opens the saves and starts the online services, then hands over to the next
 * scene. Mistakes in the content are gathered into one list and reported together. If the content
 * is broken or the saves cannot be reached, the start ends there and the later steps do not run. A
 * second component only leads back to this scene.
 */
#include "device/analytics/AnalyticsManager.h"
#include "device/notifications/NotificationSettingsData.h"
#include "device/online/ServerManager.h"
#include "engine/Application.h"
#include "engine/core/Log.h"
#include "engine/platform/Window.h"
#include "engine/scene/NeededTemplate.h"
#include "framework/messaging/ApplicationStateMonitor.h"
#include "game/board/biome/Biome.h"
#include "game/board/paths/SectionPatternPathsManager.h"
#include "game/boot/SaveComponents.h"
#include "game/boot/SceneEnum.h"
#include "game/data/ContentCheck.h"
#include "game/data/ids/FactionsType.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "ui/toolkit/views/ViewManagerInitialization.h"
#include "ui/toolkit/views/ViewRegistrar.h"

namespace keepfront {

// What is read only when the saves are open: here everybody sees whether it is there.
static std::vector<std::string> GapsInContent() {
    std::vector<std::string> mistakes;
    // Notes a file only when loading it gave null, and goes on, so one pass can name several gaps.
    auto need = [&](const std::string& file, const void* found) {
        if (!found) mistakes.push_back(file + ".json: cannot be read");
    };
    for (auto& scene : EnumItems<SceneEnum>()) {
        const std::string path = "scenes/" + std::string(scene.name);
        need("templates/" + path, Template::Load(path));
    }
    ViewRegistrar registrar = ViewRegistrar::Load();
    // An empty list would pass the loop below without a word, so it counts as a mistake of its
    // own.
    if (registrar.views.empty()) mistakes.push_back("views.json: there are none");
    for (auto& [name, view] : registrar.views)
        need("templates/" + view.ViewPath(), Template::Load(view.ViewPath()));
    for (const std::string& path : NeededTemplate::Paths()) need("templates/" + path, Template::Load(path));
    for (const std::string& faction : FactionsType::Keys)
        need("biomes/" + faction, Assets::Load<Biome>(faction));
    std::ranges::move(SectionPatternPathsManager::Mistakes(), std::back_inserter(mistakes));
    // The result is not used; what this throws is caught in OnStart.
    NotificationSettingsData::Instance();  // raises its own
    return mistakes;
}

// The program's first steps, in "Boot": what must stand before anything else.
class InitialBoot : public Component {
    void OnStart() override {
        std::vector<std::string> mistakes = BrokenContent();
        try {
            // Gaps are looked for only when the first check found nothing.
            if (mistakes.empty()) mistakes = GapsInContent();
        } catch (const std::exception& error) {
            // An exception leaves GapsInContent without its list, so its message stands here
            // alone.
            mistakes.push_back(error.what());
        }
        if (!mistakes.empty()) {
            std::string all = "its content is broken.";
            for (const std::string& mistake : mistakes) all += "\n    " + mistake;
            // Each mistake stands on its own line under the headline. The return keeps the saves
            // and all later steps from running.
            return Application::Fail(all);
        }
        Application::SetTargetFrameRate(30);
        // Bootstrap sets vertical sync again later, from the settings.
        Window::Current().SetVSync(false);
        try {
            const std::string& forced = GlobalSettingsData::Instance().generalSettings.SaveFileToForce;
            // A forced save has to be named before Initialize opens the saves.
            if (!forced.empty()) SaveSystem::PreSetSave(forced, "SaveFolder");
            SaveSystem::Initialize(CreateSaveComponents());
        } catch (const std::exception& error) {
            return Application::Fail(fmt::format("the saves cannot be reached: {}", error.what()));
        }
        ApplicationStateMonitor::Initialize();
        InitOnlineServices();
        ViewManagerInitialization::Initialize();
#ifdef KEEPFRONT_DEBUG
        // Unlike the mistakes above, these are only logged, and the start goes on.
        for (const std::string& mistake : CheckContent()) Log::Error("{}", mistake);
#endif
        // Comes last, so that the saves, the online services and the views are set up before the
        // next scene is asked for.
        LoadScene(SceneEnum::MainLoading);
    }

    // The online services hear what the game's services say as they start: a session begins, somebody is
    // logged in.
    static void InitOnlineServices() {
        ServerManager::InstantiateAndInitialize();
        AnalyticsManager::InstantiateAndInitialize();
    }
};
COMPONENT(InitialBoot)

// Leads back to "Boot" from a scene that was started by itself.
class Loading : public Component {
    void OnStart() override { LoadScene(SceneEnum::Boot); }
};
COMPONENT(Loading)

}  // namespace keepfront
