#include "game/boot/Bootstrap.h"

#include "engine/core/ProcessState.h"
#include "game/Services.h"
#include "game/boot/SceneEnum.h"

namespace keepfront {

COMPONENT(Bootstrap)

static ProcessState<Ref<Bootstrap>> instance;
Bootstrap* Bootstrap::Instance() { return *instance; }

// While the film runs there are no services: nothing here may ask for one.
Routine Bootstrap::Prepare() {
    *instance = this;
    initializationManager = std::make_unique<ComponentInitializationManager>();
    initializationManager->AddComponentInitialization(
        std::make_unique<ServicesInitializer>(Services::InOrder()));
    co_await NextFrame();
    ServiceHub::Dispose();
    LoadScene(SceneEnum::VideoBumper, SceneMode::Additive);
}

void Bootstrap::VideoBumperCompleted() {
    if (initializationManager) Routines::Start(FinalizingBoot(std::move(initializationManager)));
}

// Belongs to nobody: it goes on when this scene is gone.
Routine Bootstrap::FinalizingBoot(std::unique_ptr<ComponentInitializationManager> initialization) {
    co_await initialization->StartInitialization();
    LoadScene(SceneEnum::GameplayScene);
}

}  // namespace keepfront
