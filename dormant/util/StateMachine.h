#pragma once

#include "framework/logging/LoggingExtensions.h"

#include <memory>

namespace keepfront {

template <class D>
class StateMachine;

// What a machine does in one of its states. D is what its states share.
template <class D>
class BaseState {
public:
    virtual ~BaseState() = default;
    virtual void OnStateEnter() {}
    virtual void OnStateUpdate() {}
    virtual void OnStateFixedUpdate() {}
    virtual void OnStateLateUpdate() {}
    virtual void OnStateExit() {}

protected:
    D* ParameterData() const { return machine->ParameterData(); }
    keepfront::StateMachine<D>& StateMachine() const { return *machine; }

private:
    friend class keepfront::StateMachine<D>;
    keepfront::StateMachine<D>* machine = nullptr;
};

// Is in one state at a time. Its owner calls the three steps, each in its phase of the frame.
template <class D>
class StateMachine {
public:
    StateMachine() {
        if constexpr (!std::is_abstract_v<D>) parameterData = std::make_unique<D>();
    }

    // With the next step, or at once.
    template <class State>
    void SetState(bool forced = false) {
        next = std::make_shared<State>();
        if (forced) Switch();
    }

    void Update() { Step(&BaseState<D>::OnStateUpdate); }
    void FixedUpdate() { Step(&BaseState<D>::OnStateFixedUpdate); }
    void LateUpdate() { Step(&BaseState<D>::OnStateLateUpdate); }
    void Dispose() {
        if (current) current->OnStateExit();
    }

    BaseState<D>* CurrentState() const { return current.get(); }

    D* ParameterData() const {
        if (!parameterData)
            LogError(*this, "Statemachine data of type {} is abstract and cannot be used! Derive it instead.",
                     TypeName(typeid(D)));
        return parameterData.get();
    }
    void SetParameterData(std::unique_ptr<D> data) { parameterData = std::move(data); }

private:
    std::shared_ptr<BaseState<D>> current, next;
    std::unique_ptr<D> parameterData;

    void Switch() {
        if (!next) return;
        if (current) current->OnStateExit();
        current = std::move(next);
        current->machine = this;
        Call(&BaseState<D>::OnStateEnter);
    }

    void Step(void (BaseState<D>::*hook)()) {
        Switch();
        Call(hook);
    }

    // A state stays until its step is over: it may ask for the next one in it.
    void Call(void (BaseState<D>::*hook)()) {
        if (auto held = current) (held.get()->*hook)();
    }
};

}  // namespace keepfront
