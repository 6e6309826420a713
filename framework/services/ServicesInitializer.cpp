/*
 * Turns the table of services into the unit's tasks, with the message to everybody as the last,
 * and lets the base class run them.
 */
#include "framework/services/ServicesInitializer.h"

#include "framework/messaging/MessageRelay.h"

namespace keepfront {

Routine ServicesInitializer::RunInitializationSteps() {
    // These routines start when they are awaited, so a service can ask for those above it in the
    // table.
    for (auto create : services) tasks.push_back(create());
    tasks.push_back(SendAllServicesInitialized());
    return ComponentInitialization::RunInitializationSteps();
}

Routine ServicesInitializer::SendAllServicesInitialized() {
    co_await NextFrame();
    MessageRelay::Dispatch(ServicesEvent::OnAllServicesInitialized);
}

}  // namespace keepfront
