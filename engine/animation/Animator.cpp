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
        Log::Error("{}", mistake.what());
        return nullptr;
    }
    return made;
}

const AnimationState* AnimationStates::Find(std::string_view name) const {
    auto found = std::ranges::find(states, name, &AnimationState::name);
    return found == states.end() ? nullptr : &*found;
}

void Animator::OnWake() {
    if (asset || states.empty()) return;
    SetStates(Assets::Load<AnimationStates>(states));
    if (!asset) Log::Error("{}: no animation '{}'", GetObject().name, states);
}

void Animator::SetStates(AnimationStates* value) {
    asset = value;
    Enter(value && !value->states.empty() ? &value->states.front() : nullptr);
}

void Animator::SetTrigger(std::string trigger) {
    if (!asset || !state) return;
    auto own = state->triggers.find(trigger);
    if (own != state->triggers.end()) return Play(own->second);
    auto common = asset->triggers.find(trigger);
    if (common != asset->triggers.end()) Play(common->second);
}

void Animator::Play(std::string name) {
    const AnimationState* next = asset ? asset->Find(name) : nullptr;
    next ? Enter(next) : Log::Error("{}: no animation state '{}'", GetObject().name, name);
}

void Animator::Enter(const AnimationState* next) {
    state = next;
    time = 0;
    targets.clear();
    if (!state) return;
    for (const AnimationTrack& track : state->tracks) {
        Transform* target = track.of.empty() ? &GetTransform() : GetTransform().Find(track.of);
        if (!target) Log::Error("{}: animation '{}' finds no '{}'", GetObject().name, state->name, track.of);
        targets.push_back(target);
    }
    Show(0);
}

void Animator::OnUpdate() {
    if (!state) return;
    const AnimationState* played = state;
    float before = time, length = state->length;
    time += (inRealTime ? Time::RealDelta() : Time::Delta()) * speed * state->speed;
    bool isOver = !state->loops && before < length && time >= length;
    if (isOver) time = std::max(time, std::nextafter(length, 2 * length));  // past an event at the very end
    Show(state->loops ? std::fmod(time, length) : std::min(time, length));
    TellMoments(before, time);
    if (!isOver || state != played) return;
    onEnd(state->name);
    if (state == played && !state->next.empty()) Play(state->next);
}

void Animator::TellMoments(float from, float to) {
    const AnimationState* played = state;
    for (const AnimationMoment& moment : played->events) {
        float at = moment.time;
        if (played->loops) at += std::floor(std::max(0.0f, from - at) / played->length + 1) * played->length;
        if (from <= moment.time && moment.time < to) at = moment.time;
        if (from <= at && at < to && state == played) onMoment(moment.name);
    }
}

static Vector3 ValueAt(const AnimationTrack& track, float time, Vector3 rest) {
    const AnimationCurve* curves[] = {&track.x, &track.y, &track.z};
    for (int i = 0; i < 3; i++) {
        if (!curves[i]->keys.empty()) rest[i] = curves[i]->Evaluate(time);
    }
    return rest;
}

void Animator::Show(float at) {
    for (size_t i = 0; i < targets.size(); i++) {
        if (!targets[i]) continue;
        const AnimationTrack& track = state->tracks[i];
        Transform& target = *targets[i];
        switch (track.value) {
            case AnimatedValue::Position:
                target.SetLocalPosition(ValueAt(track, at, target.LocalPosition()));
                break;
            case AnimatedValue::Scale:
                target.SetLocalScale(ValueAt(track, at, target.LocalScale()));
                break;
            case AnimatedValue::Active:
                target.object.SetActive(ValueAt(track, at, Vector3(1)).x > 0.5f);
                break;
            case AnimatedValue::Rotation: {
                Vector3 angles = ValueAt(track, at, Vector3(0));
                target.SetLocalRotation(Euler(angles.x, angles.y, angles.z));
                break;
            }
        }
    }
}

}  // namespace keepfront
