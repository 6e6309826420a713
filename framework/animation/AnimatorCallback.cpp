/*
 * Calls operations of components when an animator enters a state, leaves it or reaches a moment in
 * it. SetTargetAnimator makes ExtractElements resolve the names in callbackData once; OnUpdate
 * then compares the animator with what it saw in the frame before. Each element remembers that it
 * was called until the state changes or loops.
 */
#include "framework/animation/AnimatorCallback.h"

#include "engine/scene/SceneObject.h"

namespace keepfront {

COMPONENT(AnimatorCallback)

void AnimatorCallback::SetTargetAnimator(Animator* animator) {
    targetAnimator = animator;
    ExtractElements();
}

static Argument ArgumentOf(const AnimatorCallbackMethod& method) {
    if (method.parameterType == "Int32") return method.intValue;
    if (method.parameterType == "Boolean") return method.boolValue;
    if (method.parameterType == "Single") return method.floatValue;
    return {};
}

// What names no operation, or one that takes something else, is never called.
void AnimatorCallback::ExtractElements() {
    elements.clear();
    for (const AnimatorCallbackData& data : callbackData) {
        const std::string& method = data.method.method;
        size_t slash = method.find('/');
        // A method reads "Component/Action" and a state "0/Name"; entries of another form are
        // passed over.
        if (slash == std::string::npos || !data.state.starts_with("0/")) continue;
        Argument argument = ArgumentOf(data.method);
        for (Component* component : GetObject().Components()) {
            if (component->Type().name != method.substr(0, slash)) continue;
            const Action* action = component->Type().FindAction(std::string_view(method).substr(slash + 1));
            // The example holds the kind of argument that the action takes, so equal indices mean
            // equal types.
            if (action && action->example.index() == argument.index())
                elements.push_back(
                    {data.state.substr(2), data.behaviour, data.percentage, component, action, argument});
        }
    }
}

static float Fraction(float time) { return time - std::floor(time); }

void AnimatorCallback::OnUpdate() {
    if (!targetAnimator || !targetAnimator->GetObject().IsActive()) return;
    const AnimationState* now = targetAnimator->State();
    float time = targetAnimator->NormalizedTime();
    bool hasChanged = now != lastState;
    // By index, since an action that leads to SetTargetAnimator refills the elements during the
    // loop. For the same reason wasCalled is set before the call.
    for (size_t i = 0; i < elements.size(); i++) {
        Element& element = elements[i];
        if (!element.wasCalled && IsDue(element, now, time)) {
            element.wasCalled = true;
            element.action->Call(*element.component, element.argument);
        }
    }
    for (Element& element : elements) {
        bool isUnderWay =
            element.behaviour == AnimatorCallbackBehaviour::Time && now && element.state == now->name;
        // A Time element of the state just entered may have been called above already; forgetting
        // that would call it again in the next frame.
        if (hasChanged && !isUnderWay) element.wasCalled = false;
    }
    // The fraction falls when a loop starts over: from 0.95 to 1.05 it goes from 0.95 to 0.05.
    // IsDue reads the flag in the next update, as a new beginning.
    looped = !hasChanged && now && now->loops && Fraction(lastNormalizedTime) > Fraction(time);
    if (looped) Start(ForgetCalls());
    // Stored last, because IsDue and the test for a loop need the values of the frame before.
    lastState = now;
    lastNormalizedTime = time;
}

bool AnimatorCallback::IsDue(const Element& element, const AnimationState* now, float time) const {
    using enum AnimatorCallbackBehaviour;
    bool isIn = now && element.state == now->name;
    bool begins = now != lastState || looped;
    bool wasLeft = begins && lastState && element.state == lastState->name;
    switch (element.behaviour) {
        case ExitState:
            return wasLeft;
        case Time:
            // A moment that the animator skipped is made up for when the state is left. At 0.5, a
            // looping state is due at time 3.6, whose fraction is 0.6.
            return (isIn && element.percentage <= (now->loops ? Fraction(time) : time)) || wasLeft;
        default:
            return isIn && begins;
    }
}

Routine AnimatorCallback::ForgetCalls() {
    co_await NextFrame();
    for (Element& element : elements) element.wasCalled = false;
}

}  // namespace keepfront
