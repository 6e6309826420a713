/*
 * Connects publishers with listeners through a shared event asset. Listeners are registered while
 * enabled, and a raised event starts a routine in each that answers after its delay.
 */
#include "framework/messaging/GameEvent.h"

namespace keepfront {

COMPONENT(GameEventListener)
COMPONENT(GameEventPublisher)

void GameEvent::RegisterListener(IGameEventListener* listener) {
    if (std::ranges::find(listeners, listener, &Ref<IGameEventListener>::Get) == listeners.end())
        listeners.emplace_back(listener);
}

void GameEvent::UnregisterListener(IGameEventListener* listener) {
    auto found = std::ranges::find(listeners, listener, &Ref<IGameEventListener>::Get);
    if (found != listeners.end()) listeners.erase(found);
}

void GameEvent::Raise() {
    for (size_t i = listeners.size(); i-- > 0;) {
        // The size is checked again because one call may remove several: if the last of three
        // removes two, index 1 no longer exists.
        if (i < listeners.size() && listeners[i]) listeners[i]->OnEventRaised();
    }
}

void GameEventListener::OnEnable() {
    if (gameEvent) gameEvent->RegisterListener(this);
}

void GameEventListener::OnDisable() {
    if (gameEvent) gameEvent->UnregisterListener(this);
}

Routine GameEventListener::PlaySequence() {
    co_await RealSeconds(waitDuration);
    response();
}

void GameEventPublisher::Publish() {
    if (gameEvent) gameEvent->Raise();
}

}  // namespace keepfront
