#pragma once

#include "engine/core/ProcessState.h"

#include <memory>

namespace keepfront {

struct ISingleton {
    virtual ~ISingleton() = default;
    virtual bool IsInitialized() const = 0;
    virtual void Initialize() = 0;
    virtual void DestroySingleton() = 0;
};

// A plain object that exists once: class PoolManager : public BaseSingleton<PoolManager>. The first access
// makes it.
template <class T>
class BaseSingleton : public ISingleton {
public:
    static T& Instance() {
        if (!IsInstanceActive()) InstantiateAndInitialize();
        return *state->instance;
    }
    static bool IsInstanceActive() { return state->instance != nullptr; }

    static void Instantiate() {
        if (!IsInstanceActive()) state->instance = std::make_unique<T>();
    }
    static void InstantiateAndInitialize() {
        Instantiate();
        static_cast<ISingleton&>(*state->instance).Initialize();
    }
    static void DestroyInstance() {
        if (IsInstanceActive()) state->instance->DestroySingleton();
    }

    bool IsInitialized() const override { return isInitialized; }

    // The next access makes a new one. This one stays until then: its own class may not be through with it.
    void DestroySingleton() override {
        isInitialized = false;
        if (this == state->instance.get()) state->last = std::move(state->instance);
    }

protected:
    // Once, when the object can already be found.
    virtual void OnInitialize() = 0;

private:
    void Initialize() override {
        if (!std::exchange(isInitialized, true)) OnInitialize();
    }

    struct State {
        std::unique_ptr<T> instance, last;
    };
    static inline ProcessState<State> state;
    bool isInitialized = false;
};

}  // namespace keepfront
