/*
 * Finds or makes the one component behind a singleton's Instance(), and on leaving destroys the
 * object if it was made here. The state comes from the template, one for each type.
 */
#include "framework/util/MonoSingleton.h"

#include "engine/Application.h"
#include "engine/scene/World.h"

namespace keepfront {

Component* MonoSingletonBase::FindOrAssignInstance(State& state, const std::type_info& type,
                                                   bool (*isOne)(Component*)) {
    if (Application::IsQuitting()) return nullptr;
    Ref<Component>& instance = state.instance;
    // An instance whose scene is leaving is searched for anew, so that one in another scene can
    // take over.
    if (instance && !instance->GetObject().GetScene()->leaving) return instance;
    if (Component* found = World::Find(isOne)) {
        instance = found;
        state.isSelfMade = false;
    } else if (instance) {
        return instance;  // it answers until its scene is gone
    } else {
        const ComponentType* known = FindComponentType(TypeName(type));
        if (!known) throw std::logic_error(TypeName(type) + " needs a COMPONENT line");
        SceneObject* object = SceneObject::Create(known->name);
        World::Survive(*object);
        state.isSelfMade = true;
        object->Add(*known, [&](Component& made) { instance = &made; });
    }
    // Reached only by an instance just found or made; the returns above skip it.
    static_cast<MonoSingletonBase&>(*instance).Initialize();
    return instance;
}

void MonoSingletonBase::Leave(State& state) {
    // The flag is cleared first, so a second call destroys nothing. A component found in a scene
    // leaves its object standing.
    if (std::exchange(state.isSelfMade, false)) Destroy(&GetObject());
}

}  // namespace keepfront
