/*
 * Turns the application callbacks of a component into ApplicationStateEvent messages on the relay.
 * Initialize creates the object that carries this component.
 */
#include "framework/messaging/ApplicationStateMonitor.h"

#include "engine/scene/World.h"
#include "framework/messaging/MessageRelay.h"

namespace keepfront {

class AppStateMonitor : public Component {
    using enum ApplicationStateEvent;
    void OnApplicationPause(bool paused) override {
        MessageRelay::Dispatch(paused ? ApplicationPaused : ApplicationResumed);
    }
    void OnApplicationFocus(bool focused) override {
        MessageRelay::Dispatch(focused ? ApplicationFocusGained : ApplicationFocusLost);
    }
    void OnApplicationQuit() override { MessageRelay::Dispatch(ApplicationQuit); }
};

// To be called once: a second call adds another monitor, and each notice would then be dispatched
// twice.
void ApplicationStateMonitor::Initialize() {
    SceneObject* object = SceneObject::Create("ApplicationStateMonitor");
    World::Survive(*object);
    object->Add<AppStateMonitor>();
}

}  // namespace keepfront
