/*
 * Stores ceremonies in a save component and plays them on request, group by group. Trigger builds
 * each one with the factory that Initialize handed over, and Activate works from the front group
 * until the store is empty. Both coroutines check the save component again after they wait, since
 * Dispose may have cleared it meanwhile.
 */
#include "dormant/services/CeremonyService.h"

#include "dormant/data/ManagedDataHandler.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/save/SaveSystem.h"
#include "framework/time/CoroutineRunner.h"

namespace keepfront {

Routine CeremonyService::Initialize(const Dependencies& dependencies) {
    saveComponent = SaveSystem::GetComponent<CeremonySaveComponent>();
    if (auto* registry = ManagedDataHandler::DataResources())
        saveComponent->priorities = registry->GetRootData<CeremonyPriorityData>();
    for (const auto& dependency : dependencies) {
        if (auto factory = std::dynamic_pointer_cast<ICeremonyFactory>(dependency))
            saveComponent->SetCeremonyFactory(factory);
    }
    co_return;
}

void CeremonyService::TriggerCeremony(const std::string& id, std::shared_ptr<ICeremonyData> data,
                                      bool waitOneFrame) {
    CoroutineRunner::RunCoroutine(Trigger(id, std::move(data), waitOneFrame));
}

// Takes id and data by value, because the coroutine can outlive the caller's arguments. With
// waitOneFrame set it yields twice, for i = 0 and i = 1.
Routine CeremonyService::Trigger(std::string id, std::shared_ptr<ICeremonyData> data, bool waitOneFrame) {
    for (int i = 0; i < 2 && waitOneFrame; i++) co_await NextFrame{};
    if (saveComponent)
        saveComponent->AddCeremony(saveComponent->CeremonyFactory()->CreateCeremony(id, std::move(data)));
}

void CeremonyService::ActivateCeremonies() {
    // A call during playback starts no second loop over the same store.
    if (!activation.IsRunning() && IsCeremonyRunning())
        activation = CoroutineRunner::RunCoroutine(Activate());
}

// Whatever comes meanwhile waits until the group under way is through.
Routine CeremonyService::Activate() {
    while (saveComponent && IsCeremonyRunning()) {
        const std::string id = saveComponent->Ceremonies()[0][0]->CeremonyId;
        // Ends when the id is no longer found, so a played ceremony must be removed or it plays
        // again. The shared pointer keeps it alive even if it is removed while playing.
        while (auto ceremony = saveComponent ? FindCeremony(id, nullptr) : nullptr) {
            MessageRelay::Dispatch(CeremonyEvents::CeremonyStarted);
            Routine playing = ceremony->HandleCeremony();
            co_await playing;
            MessageRelay::Dispatch(CeremonyEvents::CeremonyCompleted);
        }
    }
    if (saveComponent) MessageRelay::Dispatch(CeremonyEvents::AllCeremoniesActivated);
}

}  // namespace keepfront
