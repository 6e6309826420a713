#include "ui/toolkit/views/ViewManagerEventService.h"

#include "framework/messaging/MessageRelay.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

Routine ViewManagerEventService::Initialize(const Dependencies&) {
    auto& views = ViewManager::Instance();
    opened = views.onViewOpened.Add([](int32_t id) { MessageRelay::Dispatch(ViewEvent::ViewOpened, {id}); });
    closed = views.onViewClosed.Add([](int32_t id) { MessageRelay::Dispatch(ViewEvent::ViewClosed, {id}); });
    co_await NextFrame();
}

void ViewManagerEventService::Dispose() {
    ViewManager::Instance().onViewOpened.Remove(opened);
    ViewManager::Instance().onViewClosed.Remove(closed);
}

}  // namespace keepfront
