#pragma once

#include "engine/scene/Component.h"
#include "framework/services/ComponentInitializationManager.h"

namespace keepfront {

// Brings the game up, from "MainLoading" over the bumper to "GameplayScene".
class Bootstrap : public Component {
public:
    static Bootstrap* Instance();

    // The film has ended or was skipped, or both. Only the first call counts.
    void VideoBumperCompleted();

protected:
    void OnStart() override { Start(Prepare()); }

private:
    // Until the game is finally brought up.
    std::unique_ptr<ComponentInitializationManager> initializationManager;

    Routine Prepare();
    static Routine FinalizingBoot(std::unique_ptr<ComponentInitializationManager> initialization);
};

}  // namespace keepfront
