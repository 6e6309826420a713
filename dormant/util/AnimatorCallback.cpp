/*
 * Binds the configured entries to component actions, then compares each layer's current and next
 * state, frame by frame, with what it remembered from the frame before. ExtractElements has to run
 * first, since the size of layers decides how many layers OnUpdate watches. The wasCalled mark of
 * an element holds it to one call per visit; Watch clears it on state changes, ForgetCalls after a
 * loop.
 */
#include "dormant/util/AnimatorCallback.h"

#include "engine/scene/SceneObject.h"

#include <charconv>

namespace keepfront {

COMPONENT(AnimatorCallback)

void AnimatorCallback::SetTargetAnimator(Animator* animator) {
    // Rebuilding also drops the remembered states and wasCalled marks, which belong to the former
    // animator.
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
    layers.clear();
    for (const AnimatorCallbackData& data : callbackData) {
        const std::string& method = data.method.method;
        size_t slash = method.find('/'), path = data.state.find('/'), layer = 0;
        if (slash == std::string::npos || path == std::string::npos) continue;
        // "1/Run" gives layer 1 and state "Run", and layers grows to at least 2 entries. Without a
        // leading number the layer stays 0.
        std::from_chars(data.state.data(), data.state.data() + path, layer);
        layers.resize(std::max(layers.size(), layer + 1));
        Argument argument = ArgumentOf(data.method);
        for (Component* component : GetObject().Components()) {
            if (component->Type().name != method.substr(0, slash)) continue;
            const Action* action = component->Type().FindAction(std::string_view(method).substr(slash + 1));
            if (action && action->example.index() == argument.index())
                elements.push_back({layer, data.state.substr(path + 1), data.behaviour, data.percentage,
                                    component, action, argument});
        }
    }
}

void AnimatorCallback::OnUpdate() {
    if (!targetAnimator || !targetAnimator->GetObject().IsActive()) return;
    for (size_t i = 0; i < layers.size(); i++) Watch(i);
}

static float Fraction(float time) { return time - std::floor(time); }

void AnimatorCallback::Watch(size_t index) {
    using enum AnimatorCallbackBehaviour;
    const Animator::Playing now = targetAnimator->Current(index), next = targetAnimator->Next(index);
    Layer& layer = layers[index];
    // After a loop the state is the same, so layer.looped, set in the frame before, makes this
    // frame count as a new beginning.
    const bool hasChanged = now.state != layer.lastState, nextHasChanged = next.state != layer.nextState;
    const bool begins = hasChanged || layer.looped;
    for (Element& element : elements) {
        if (element.layer != index) continue;
        auto is = [&](const AnimationState* state) { return state && state->name == element.state; };
        auto hasCome = [&](const Animator::Playing& to) {
            float time = to.NormalizedTime();
            // A looping state compares only the part of its current round: 0.5 has not come at
            // 2.25, but has at 2.6.
            return is(to.state) && element.percentage <= (to.state->loops ? Fraction(time) : time);
        };
        const bool isTime = element.behaviour == Time, wasLeft = begins && is(layer.lastState);
        if (isTime && nextHasChanged && is(next.state)) element.wasCalled = false;  // entered again
        bool isDue = begins && is(now.state);
        // In a blend, entering counts from its start. When the blend ends the state is due once
        // more, but wasCalled still holds the call back.
        if (element.behaviour == EnterState && next.state) isDue = nextHasChanged && is(next.state);
        if (element.behaviour == ExitState) isDue = wasLeft;
        // Leaving counts too, so a point that a long frame jumped over is still called.
        if (isTime) isDue = hasCome(now) || hasCome(next) || wasLeft;
        if (isDue && !std::exchange(element.wasCalled, true))
            element.action->Call(*element.component, element.argument);
        // Comes after the call, so that the mark can stop a repeat in this frame. A Time element
        // waits until its own state is left, as it may have been called while that state was still
        // blending in.
        if (hasChanged && (!isTime || is(layer.lastState))) element.wasCalled = false;
    }
    // A new round shows as a falling fraction: from 0.95 to 1.05 is 0.95 > 0.05.
    layer.looped = !hasChanged && now.state && now.state->loops &&
                   Fraction(layer.lastNormalizedTime) > Fraction(now.NormalizedTime());
    if (layer.looped) Start(ForgetCalls(index, now.state->name));
    layer.lastState = now.state;
    layer.nextState = next.state;
    layer.lastNormalizedTime = now.NormalizedTime();
}

// Searches by layer and name after the wait, because ExtractElements may have rebuilt the elements
// meanwhile.
Routine AnimatorCallback::ForgetCalls(size_t layer, std::string state) {
    co_await NextFrame();
    for (Element& element : elements) {
        if (element.layer == layer && element.state == state) element.wasCalled = false;
    }
}

}  // namespace keepfront
