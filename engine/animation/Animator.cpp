/*
 * Plays named states in layers that run side by side. SetStates, Play, a trigger or the end of the
 * state before lead to Enter, which notes where the targets stand. From then on OnUpdate advances
 * each layer's time, shows the pose, and reports moments and then the end. Listeners may change
 * states or replace the layers while they are told, so the code checks after a report that the
 * same state still plays before it goes on.
 */
#include "engine/animation/Animator.h"

#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace keepfront {

COMPONENT(Animator)

std::unique_ptr<AnimationStates> AnimationStates::LoadAsset(const std::string& path) {
    std::string file = "animations/" + path + ".json";
    auto text = ReadFile(Folders::Content() / file);
    if (!text) return nullptr;
    auto made = std::make_unique<AnimationStates>();
    try {
        ReadText(*text, *made, file);
    } catch (const JsonError& mistake) {
        // A file with a mistake is logged and then counts as missing.
        Log::Error("{}", mistake.what());
        return nullptr;
    }
    return made;
}

const AnimationState* AnimationLayer::Find(std::string_view name) const {
    auto found = std::ranges::find(states, name, &AnimationState::name);
    return found == states.end() ? nullptr : &*found;
}

void Animator::OnWake() {
    // States that were set before waking take precedence over the name.
    if (asset || states.empty()) return;
    SetStates(Assets::Load<AnimationStates>(states));
    if (!asset) Log::Error("{}: no animation '{}'", GetObject().name, states);
}

void Animator::SetStates(AnimationStates* value) {
    asset = value;
    layers.clear();
    if (!value) return;
    // The asset is itself the lowest layer. Those above come later in the list and are shown
    // later, so they win where two move the same target. The layers only point into the asset.
    layers.push_back({.plan = value});
    for (const AnimationLayer& above : value->layers) layers.push_back({.plan = &above});
    for (Layer& layer : layers) {
        if (!layer.plan->states.empty()) Enter(layer, layer.plan->states.front().name);
    }
}

void Animator::SetTrigger(std::string trigger) {
    for (Layer& layer : layers) {
        if (!layer.playing.state) continue;
        // The state's own triggers come before the layer's, and the break keeps one trigger from
        // being answered twice in a layer.
        for (const auto* known : {&layer.playing.state->triggers, &layer.plan->triggers}) {
            auto found = known->find(trigger);
            if (found == known->end()) continue;
            Enter(layer, found->second);
            break;
        }
    }
}

void Animator::Play(std::string name) {
    if (layers.empty()) return;
    auto owner = std::ranges::find_if(layers, [&](const Layer& one) { return one.plan->Find(name); });
    // The first layer that has the state plays it. If none does, the lowest gets the name, only so
    // that Enter logs the error.
    Enter(owner == layers.end() ? layers.front() : *owner, name);
}

void Animator::Enter(Layer& layer, const std::string& name) {
    const AnimationState* next = layer.plan->Find(name);
    if (!next) return Log::Error("{}: no animation state '{}'", GetObject().name, name);
    // Must come before playing is overwritten. The first state of a layer has nothing to leave, so
    // it shows in full at once even if it has a transition.
    layer.leaving = next->transition > 0 ? layer.playing : Playing();
    layer.playing = {next};
    layer.targets.clear();
    for (const AnimationTrack& track : next->tracks) {
        Transform* target = track.of.empty() ? &GetTransform() : GetTransform().Find(track.of);
        if (target) {
            layer.targets.push_back(
                {target, target->LocalPosition(), target->LocalScale(), target->LocalRotation()});
        } else {
            Log::Error("{}: animation '{}' finds no '{}'", GetObject().name, name, track.of);
            // An empty target keeps targets and tracks in step, since Show pairs them by index; it
            // skips this one.
            layer.targets.push_back({});
        }
    }
    // Shows time 0 right away. In a transition, place, size and turn are still as they were;
    // without one they jump to the first pose.
    Show(layer);
}

Animator::Playing Animator::Current(size_t layer) const {
    if (layer >= layers.size()) return {};
    return layers[layer].leaving.state ? layers[layer].leaving : layers[layer].playing;
}

Animator::Playing Animator::Next(size_t layer) const {
    return layer < layers.size() && layers[layer].leaving.state ? layers[layer].playing : Playing();
}

void Animator::OnUpdate() {
    float seconds = (inRealTime ? Time::RealDelta() : Time::Delta()) * speed;
    // By index, with the size read anew, because a listener in Advance may replace the layers.
    for (size_t i = 0; i < layers.size(); i++) {
        if (layers[i].playing.state) Advance(i, seconds);
    }
}

// Whoever hears of a moment may send the animator elsewhere.
void Animator::Advance(size_t index, float seconds) {
    Layer& layer = layers[index];
    const AnimationState* played = layer.playing.state;
    float before = layer.playing.time, length = played->length;
    float& time = layer.playing.time;
    time += seconds * played->speed;
    // The state left behind no longer moves anything; its time runs on for those who ask Current.
    if (layer.leaving.state) layer.leaving.time += seconds * layer.leaving.state->speed;
    // Ends the transition before Show, so that the share there stays below 1 as long as a state is
    // being left.
    if (time >= played->transition) layer.leaving = {};
    // Time runs on past the end, so only the step that crosses it counts. With length 1, going
    // from 0.9 to 1.1 is the end, and from 1.1 to 1.3 isn't.
    bool isOver = !played->loops && before < length && time >= length;
    if (isOver) time = std::max(time, std::nextafter(length, 2 * length));  // past an event at the very end
    Show(layer);
    // Looks the layer up again by index, as the reference above may dangle once a listener has
    // replaced the layers.
    auto goesOn = [&] { return index < layers.size() && layers[index].playing.state == played; };
    TellMoments(index, before);
    if (!isOver || !goesOn()) return;
    onEnd(played->name);
    if (goesOn() && !played->next.empty()) Enter(layers[index], played->next);
}

void Animator::TellMoments(size_t index, float from) {
    const AnimationState* played = layers[index].playing.state;
    // Taken once, because a listener may change the layer's time.
    const float to = layers[index].playing.time;
    for (const AnimationMoment& moment : played->events) {
        float at = moment.time;
        if (played->loops) at += std::floor(std::max(0.0f, from - at) / played->length + 1) * played->length;
        if (from <= moment.time && moment.time < to) at = moment.time;
        if (from > at || at >= to) continue;
        onMoment(moment.name);
        // The listener has led elsewhere, so the remaining moments of the old state are dropped.
        if (index >= layers.size() || layers[index].playing.state != played) return;
    }
}

// An axis without keys answers with what the caller passes as rest.
static Vector3 ValueAt(const AnimationTrack& track, float time, Vector3 rest) {
    const AnimationCurve* curves[] = {&track.x, &track.y, &track.z};
    for (int i = 0; i < 3; i++) {
        if (!curves[i]->keys.empty()) rest[i] = curves[i]->Evaluate(time);
    }
    return rest;
}

void Animator::Show(const Layer& layer) {
    const AnimationState& state = *layer.playing.state;
    const float time = layer.playing.time;
    // With length 2 and time 5.3, a looping state shows 1.3, while any other holds its last pose
    // at 2.
    const float at = state.loops ? std::fmod(time, state.length) : std::min(time, state.length);
    // Blends from where the target stood on entering, not from the moving pose of the old state.
    // With a transition of 0.4, time 0.1 is a quarter of the way. A state is being left only if
    // the transition is above 0, so this never divides by zero.
    const float share = layer.leaving.state ? time / state.transition : 1;
    for (size_t i = 0; i < layer.targets.size(); i++) {
        const Target& before = layer.targets[i];
        if (!before.transform) continue;
        const AnimationTrack& track = state.tracks[i];
        Transform& target = *before.transform;
        switch (track.value) {
            case AnimatedValue::Position:
                // An axis without keys is given its present value, so once the transition is over,
                // whatever else moves that axis isn't undone.
                target.SetLocalPosition(
                    glm::mix(before.position, ValueAt(track, at, target.LocalPosition()), share));
                break;
            case AnimatedValue::Scale:
                target.SetLocalScale(glm::mix(before.scale, ValueAt(track, at, target.LocalScale()), share));
                break;
            case AnimatedValue::Active:
                // Can't be blended, so it switches at once, even in a transition.
                target.object.SetActive(ValueAt(track, at, Vector3(1)).x > 0.5f);
                break;
            case AnimatedValue::Rotation: {
                Vector3 angles = ValueAt(track, at, Vector3(0));
                target.SetLocalRotation(
                    glm::slerp(before.rotation, Euler(angles.x, angles.y, angles.z), share));
                break;
            }
        }
    }
}

}  // namespace keepfront
