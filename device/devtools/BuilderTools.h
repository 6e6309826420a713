#pragma once

#include "device/devtools/Cheat.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/util/MonoSingleton.h"

namespace keepfront {

// What those who build the game have at hand when they start it with --tools: F1 opens the cheats of a run,
// F3 the figures of the program.
class BuilderTools : public MonoSingleton<BuilderTools>, public IMessageObserver {
public:
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

    ICheatCategory& Cheats();

protected:
    void OnInitialize() override;
    void OnUpdate() override;

private:
    std::unique_ptr<ICheatCategory> cheats;
    bool areViewsThere = false, isRunThere = false;
};

}  // namespace keepfront
