/*
 * Declares the service that queues ceremonies and plays them, with the save component holding the
 * queue. Triggering and activating are separate steps, so several can be gathered first.
 */
#pragma once

#include "game/meta/progression/CeremonySaveComponent.h"

namespace keepfront {

// Plays ceremonies one after another, when it is asked to.
class CeremonyService : public IService {
public:
    // Takes the factory that makes them.
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override { saveComponent = nullptr; }

    void TriggerCeremony(const std::string& id, std::shared_ptr<ICeremonyData> data, bool waitOneFrame);
    void ActivateCeremonies();
    // True as soon as anything is queued, even if playback has not begun.
    bool IsCeremonyRunning() const { return !saveComponent->Ceremonies().empty(); }

    void RemoveCeremony(const BaseCeremony& ceremony) { saveComponent->RemoveCeremony(ceremony); }
    std::shared_ptr<BaseCeremony> FindCeremony(const std::string& id, const ICeremonyData* data) const {
        return saveComponent->FindCeremony(id, data);
    }

private:
    CeremonySaveComponent* saveComponent = nullptr;
    // Handle of the playback loop, which keeps ActivateCeremonies from starting a second one.
    RoutineHandle activation;

    Routine Trigger(std::string id, std::shared_ptr<ICeremonyData> data, bool waitOneFrame);
    Routine Activate();
};

}  // namespace keepfront
