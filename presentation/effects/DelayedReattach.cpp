/*
 * Waits for `delay`, stops the object's particles if it has some, and then destroys the object or,
 * only if it has particles, moves it to the parent.
 */
#include "presentation/effects/DelayedReattach.h"

#include "engine/render/ParticleSystem.h"
#include "engine/scene/World.h"

namespace keepfront {

COMPONENT(DelayedReattach)

static Routine LetGo(Ref<SceneObject> object, Ref<SceneObject> parent, float delay, bool destroy) {
    co_await Seconds(delay);
    // The object itself may have been destroyed during the wait.
    if (!object) co_return;
    auto* particles = object->Get<ParticleSystem>();
    if (particles) particles->Stop();
    if (destroy) {
        Destroy(object);
    } else if (particles) {
        object->transform.SetParent(parent ? &parent->transform : nullptr);
    }
}

// It waits on, whatever happens to the component.
void DelayedReattach::OnStart() { Routines::Start(LetGo(&GetObject(), parent, delay, destroy)); }

}  // namespace keepfront
