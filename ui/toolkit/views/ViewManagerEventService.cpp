/*
 * Connects the view manager's two events to signals, so that a listener needs no access to the
 * manager. Initialize subscribes and Dispose takes back the same two subscriptions.
 */
#include "ui/toolkit/views/ViewManagerEventService.h"

#include "framework/messaging/MessageRelay.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

Routine ViewManagerEventService::Initialize(const Dependencies&) {
    // Instance() sets up the manager if there is none yet, so this service doesn't depend on
    // somebody having done so before.
    auto& views = ViewManager::Instance();
    opened = views.onViewOpened.Add(OnViewOpened);
    closed = views.onViewClosed.Add(OnViewClosed);
    co_await NextFrame();
}

void ViewManagerEventService::Dispose() {
    ViewManager::Instance().onViewOpened.Remove(opened);
    ViewManager::Instance().onViewClosed.Remove(closed);
}

void ViewManagerEventService::OnViewOpened(int32_t viewId) { Signal<ViewEvent::ViewOpened>::Send(viewId); }

void ViewManagerEventService::OnViewClosed(int32_t viewId) { Signal<ViewEvent::ViewClosed>::Send(viewId); }

}  // namespace keepfront
