#pragma once

#include "engine/Application.h"
#include "engine/scene/World.h"
#include "framework/util/BaseSingleton.h"

namespace keepfront {

// What all of them do, compiled once.
class MonoSingletonBase : public Component, public ISingleton {
protected:
    struct State {
        Ref<Component> instance;
        bool isSelfMade = false;
    };
    // Nothing once the program quits.
    static Component* FindOrAssignInstance(State& state, const std::type_info& type,
                                           bool (*isOne)(Component*));
    void Leave(State& state);
};

// A component that exists once: class AudioManager : public MonoSingleton<AudioManager>, and in its source
// file COMPONENT(AudioManager). The first access finds it in the loaded scenes, or makes it on an object of
// its own that survives them.
template <class T>
class MonoSingleton : public MonoSingletonBase {
public:
    // Nothing once the program quits: who works until the end must ask.
    static T* Instance() { return static_cast<T*>(FindOrAssignInstance(*state, typeid(T), &IsOne)); }
    static bool IsInstanceNull() { return !state->instance; }
    static void InstantiateAndInitialize() { Instance(); }

    bool IsInitialized() const override { return !IsInstanceNull(); }

    void DestroySingleton() override {
        DestroyComponent();
        Leave(*state);
    }

protected:
    virtual void OnInitialize() = 0;
    virtual void DestroyComponent() {}

private:
    void Initialize() override { OnInitialize(); }
    static bool IsOne(Component* one) { return dynamic_cast<T*>(one) != nullptr; }

    static inline ProcessState<State> state;
};

}  // namespace keepfront
