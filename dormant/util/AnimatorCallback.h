#pragma once

#include "engine/animation/Animator.h"

namespace keepfront {

ENUM(AnimatorCallbackBehaviour, EnterState, ExitState, Time, EnterStateIgnoreTransition)

// An operation of a component on the same object.
struct AnimatorCallbackMethod {
    std::string method;  // "Lamp/SetBrightness"
    int32_t intValue = 0;
    bool boolValue = false;
    float floatValue = 0;
    std::string parameterType;  // which of them is passed: "Int32", "Boolean", "Single", or none
    FIELDS(method, intValue, boolValue, floatValue, parameterType)
};

struct AnimatorCallbackData {
    std::string state;  // the layer's number and the state: "0/Run"
    AnimatorCallbackMethod method;
    AnimatorCallbackBehaviour behaviour = AnimatorCallbackBehaviour::EnterState;
    float percentage = 0;  // for Time: 1 is one full play
    FIELDS(state, method, behaviour, percentage)
};

// Calls operations when an animator enters a state, leaves it, or comes to a point of it. Each is called once
// until its state is left, entered again, or begins its next round.
class AnimatorCallback : public Component {
public:
    Ref<Animator> targetAnimator;
    std::vector<AnimatorCallbackData> callbackData;
    FIELDS(targetAnimator, callbackData)

    void SetTargetAnimator(Animator* animator);

protected:
    void OnWake() override { ExtractElements(); }
    void OnUpdate() override;

private:
    struct Element {
        size_t layer;
        std::string state;
        AnimatorCallbackBehaviour behaviour;
        float percentage;
        Component* component;
        const Action* action;
        Argument argument;
        bool wasCalled = false;
    };
    std::vector<Element> elements;

    // A layer as it was in the frame before.
    struct Layer {
        const AnimationState *lastState = nullptr, *nextState = nullptr;
        float lastNormalizedTime = 0;
        bool looped = false;
    };
    std::vector<Layer> layers;

    void ExtractElements();
    void Watch(size_t layer);
    Routine ForgetCalls(size_t layer, std::string state);
};

}  // namespace keepfront
