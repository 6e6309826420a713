#pragma once

#include "engine/animation/Curve.h"
#include "engine/core/Asset.h"
#include "engine/core/Event.h"
#include "engine/scene/Template.h"

#include <map>

namespace keepfront {

ENUM(AnimatedValue, Position, Rotation, Scale, Active)

// What follows curves: place, turn in degrees, or size of an object below the animator, or whether it is
// active (x above one half). An axis without keys keeps its place and size, and doesn't turn.
struct AnimationTrack {
    std::string of;  // the path of the object, or nothing for the animator's own
    AnimatedValue value = AnimatedValue::Position;
    AnimationCurve x, y, z;
    FIELDS(of, value, x, y, z)
};

struct AnimationMoment {
    float time = 0;
    std::string name;
    FIELDS(time, name)
};

// What happens as long as an animator is in this state.
struct AnimationState {
    std::string name;
    float length = 1;
    float speed = 1;
    bool loops = false;
    std::vector<AnimationTrack> tracks;
    std::vector<AnimationMoment> events;
    std::string next;                             // entered at the end
    std::map<std::string, std::string> triggers;  // the state that each trigger leads to
    FIELDS(name, length, speed, loops, tracks, events, next, triggers)
};

// The states of an animator, content/animations/NAME.json. The first one is entered at the beginning.
class AnimationStates : public Asset {
public:
    std::vector<AnimationState> states;
    std::map<std::string, std::string> triggers;  // those that work in every state
    FIELDS(states, triggers)

    static std::unique_ptr<AnimationStates> LoadAsset(const std::string& path);
    const AnimationState* Find(std::string_view name) const;
};

// Moves an object and what hangs on it through the states of its animation.
class Animator : public Component {
public:
    std::string states;  // the name of its asset
    float speed = 1;
    bool inRealTime = false;
    Event<std::string> onMoment;  // an event of the running state
    Event<std::string> onEnd;     // a state that has played to its end
    FIELDS(states, speed, inRealTime, onMoment, onEnd)

    void SetStates(AnimationStates* value);
    // Does nothing where the state doesn't know the trigger.
    void SetTrigger(std::string trigger);
    void Play(std::string state);
    ACTIONS(SetTrigger, Play)

    const AnimationState* State() const { return state; }
    // 1 for one full play; grows on while the state loops.
    float NormalizedTime() const { return state ? time / state->length : 0; }

protected:
    void OnWake() override;
    void OnUpdate() override;

private:
    Ref<AnimationStates> asset;
    const AnimationState* state = nullptr;
    float time = 0;
    std::vector<Transform*> targets;  // of the state's tracks

    void Enter(const AnimationState* next);
    void Show(float at);
    void TellMoments(float from, float to);
};

}  // namespace keepfront
