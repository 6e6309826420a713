/*
 * Declares the two view signals, each carrying the view's id, and the service that sends them
 * between its Initialize and Dispose.
 */
#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Event.h"
#include "framework/messaging/Signal.h"
#include "framework/services/IService.h"

namespace keepfront {

ENUM(ViewEvent, ViewOpened, ViewClosed)
SIGNAL(ViewEvent::ViewOpened, int32_t viewId)
SIGNAL(ViewEvent::ViewClosed, int32_t viewId)

// Tells everybody which views open and close.
class ViewManagerEventService : public IService {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override;

    static void OnViewOpened(int32_t viewId);
    static void OnViewClosed(int32_t viewId);

private:
    // Handed out by Initialize and needed by Dispose to remove exactly these handlers.
    Subscription opened = 0, closed = 0;
};

}  // namespace keepfront
