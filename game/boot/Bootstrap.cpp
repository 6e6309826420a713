#include "game/boot/Bootstrap.h"

#include "device/analytics/AnalyticsManager.h"
#include "device/online/ServerManager.h"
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
#include "game/lessons/Lessons.h"
#include "game/meta/SettingsDataService.h"
#include "game/meta/achievements/AchievementManager.h"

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
    if (std::ranges::count(Texts::Languages(), chosen)) Texts::SetLanguage(chosen);
}

// While the film runs there are no services: nothing here may ask for one.
Routine Bootstrap::Prepare() {
    *instance = this;
    SettingsProvider::Initialize();
    co_await AudioManager::Instance()->LoadContext(AudioContextID::Default);
    initializationManager = std::make_unique<ComponentInitializationManager>();
    initializationManager->AddComponentInitialization(
        std::make_unique<ServicesInitializer>(Services::InOrder()));
    co_await NextFrame();
    ServiceHub::Dispose();
    InitializeGraphics();
    LoadScene(SceneEnum::VideoBumper, SceneMode::Additive);
}

void Bootstrap::VideoBumperCompleted() {
    if (initializationManager) Routines::Start(FinalizingBoot(std::move(initializationManager)));
}

// Belongs to nobody: it goes on when this scene is gone.
Routine Bootstrap::FinalizingBoot(std::unique_ptr<ComponentInitializationManager> initialization) {
    // They hear what the services say as they start: a session begins, an achievement is reached.
    AnalyticsManager::InstantiateAndInitialize();
    AchievementManager::InstantiateAndInitialize();
    ServerManager::InstantiateAndInitialize();
    co_await initialization->StartInitialization();
    LoadScene(SceneEnum::GameplayScene);
    co_await NextFrame{};
    FtueManager::SetSteps(MakeLesson);
    InitializeLanguage();
    Services::GamePlayContextService().StartNewGame();
}

}  // namespace keepfront
