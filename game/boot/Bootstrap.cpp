/*
 * Brings the game up in two halves with a film between them. Prepare readies settings, sound and
 * graphics, queues the services without starting them, and loads the film's scene on top.
 * VideoBumperCompleted hands the queue to FinalizingBoot, which starts the services, loads the
 * gameplay scene and begins a new game. The queue's pointer doubles as the mark that the second
 * half is still to come.
 */
#include "game/boot/Bootstrap.h"

#include "device/segments/SettingsProvider.h"
#include "device/settings/SettingsBootstrap.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"
#include "engine/core/Texts.h"
#include "engine/render/Quality.h"
#include "framework/audio/AudioManager.h"
#include "game/Services.h"
#include "game/boot/SceneEnum.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/run/RunDisplay.h"
#include "game/lessons/Lessons.h"
#include "game/meta/SettingsDataService.h"
#include "game/meta/achievements/AchievementManager.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

COMPONENT(Bootstrap)

static ProcessState<Ref<Bootstrap>> instance;
Bootstrap* Bootstrap::Instance() { return *instance; }

// As the machine bears it, then as the player has chosen.
static void InitializeGraphics() {
    const SegmentSettings& segment = SettingsProvider::GetDeviceSpecificSettings();
    Quality::SetLevel(static_cast<QualityLevel>(segment.GetIntProperty("Quality")));
    Log::Info("Quality : {}", segment.segmentName);
    SettingsBootstrap& settings = *SettingsBootstrap::Instance();
    settings.InitializeQuality();
    settings.InitializeVsync();
    settings.InitializeResolution();
}

static void InitializeLanguage() {
    const std::string& chosen = Services::SettingsDataService().SettingsSaveData().SelectedLocaleCode;
    // A saved code that the texts do not list falls back to "en".
    Texts::SetLanguage(std::ranges::count(Texts::Languages(), chosen) ? chosen : "en");
}

// While the film runs there are no services: nothing here may ask for one.
Routine Bootstrap::Prepare() {
    *instance = this;
    // Must come before InitializeGraphics, which reads the device's settings.
    SettingsProvider::Initialize();
    co_await AudioManager::Instance()->LoadContext(AudioContextID::Default);
    AchievementManager::InstantiateAndInitialize();
    initializationManager = std::make_unique<ComponentInitializationManager>();
    // Only queued here; the services start in FinalizingBoot.
    initializationManager->AddComponentInitialization(
        std::make_unique<ServicesInitializer>(Services::InOrder()));
    ViewManager::Instance().RemoveAllViews(true);
    co_await NextFrame();
    ServiceHub::Dispose();
    InitializeGraphics();
    // Comes last: the end of the film needs initializationManager to be set.
    LoadScene(SceneEnum::VideoBumper, SceneMode::Additive);
}

void Bootstrap::VideoBumperCompleted() {
    // Moving the pointer out leaves it null, so a second call does nothing. The same goes for a
    // call that comes before Prepare has made the manager.
    if (initializationManager) Routines::Start(FinalizingBoot(std::move(initializationManager)));
}

// Belongs to nobody: it goes on when this scene is gone.
Routine Bootstrap::FinalizingBoot(std::unique_ptr<ComponentInitializationManager> initialization) {
    co_await RunDisplay::Instance().showLoadingView();
    // The routine owns the manager through its parameter, which keeps it alive across the waits.
    co_await initialization->StartInitialization();
    LoadScene(SceneEnum::GameplayScene);
    co_await NextFrame{};
    FtueManager::SetSteps(MakeLesson);
    // Reads the chosen language from a service, so it must follow StartInitialization.
    InitializeLanguage();
    Services::GamePlayContextService().StartNewGame();
}

}  // namespace keepfront
