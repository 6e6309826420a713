#pragma once

#include "engine/Application.h"
#include "engine/scene/World.h"
#include "framework/util/BaseSingleton.h"

namespace keepfront {

// A component that exists once: class AudioManager : public MonoSingleton<AudioManager>. The first access
// finds it in the loaded scenes, or makes it on an object of its own that survives them.
template <class T>
class MonoSingleton : public Component, public ISingleton {
public:
    // Nothing once the program quits: who works until the end must ask.
    static T* Instance() {
        if (Application::IsQuitting()) return nullptr;
        FindOrAssignInstance();
        return state->instance;
    }
    static bool IsInstanceNull() { return !state->instance; }
    static void InstantiateAndInitialize() { Instance(); }

    bool IsInitialized() const override { return !IsInstanceNull(); }

    void DestroySingleton() override {
        DestroyComponent();
        if (std::exchange(state->isSelfMade, false)) Destroy(&GetObject());
    }

protected:
    virtual void OnInitialize() = 0;
    virtual void DestroyComponent() {}

private:
    void Initialize() override { OnInitialize(); }

    static void FindOrAssignInstance() {
        Ref<T>& instance = state->instance;
        if (instance && !instance->GetObject().GetScene()->leaving) return;
        if (T* found = World::Find<T>()) {
            instance = found;
            state->isSelfMade = false;
        } else if (instance) {
            return;  // it answers until its scene is gone
        } else {
            SceneObject* object = SceneObject::Create(TypeName(typeid(T)));
            World::Survive(*object);
            state->isSelfMade = true;
            object->Add<T>([](T& made) { state->instance = &made; });
        }
        static_cast<ISingleton&>(*instance).Initialize();
    }

    struct State {
        Ref<T> instance;
        bool isSelfMade = false;
    };
    static inline ProcessState<State> state;
};

}  // namespace keepfront
