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
    float transition = 0;  // seconds in which it takes over from the state before it
    bool loops = false;
    std::vector<AnimationTrack> tracks;
    std::vector<AnimationMoment> events;
    std::string next;                             // entered at the end
    std::map<std::string, std::string> triggers;  // the state that each trigger leads to
    FIELDS(name, length, speed, transition, loops, tracks, events, next, triggers)
};

// States of which one plays at a time. The first one is entered at the beginning.
struct AnimationLayer {
    std::vector<AnimationState> states;
    std::map<std::string, std::string> triggers;  // those that work in every state
    FIELDS(states, triggers)

    const AnimationState* Find(std::string_view name) const;
};

// What an animator plays, content/animations/NAME.json: a layer, and others that play over it at the same
// time.
class AnimationStates : public Asset, public AnimationLayer {
public:
    std::vector<AnimationLayer> layers;
    FIELDS_OF(AnimationLayer, layers)

    static std::unique_ptr<AnimationStates> LoadAsset(const std::string& path);
};

// Moves an object and what hangs on it through the states of its animation.
class Animator : public Component {
public:
    std::string states;  // the name of its asset
    float speed = 1;
    bool inRealTime = false;
    Event<std::string> onMoment;  // an event of a running state
    Event<std::string> onEnd;     // a state that has played to its end
    FIELDS(states, speed, inRealTime, onMoment, onEnd)

    void SetStates(AnimationStates* value);
    // For every layer whose state knows the trigger.
    void SetTrigger(std::string trigger);
    void Play(std::string state);
    ACTIONS(SetTrigger, Play)

    struct Playing {
        const AnimationState* state = nullptr;
        float time = 0;
        // 1 for one full play; grows on while the state loops.
        float NormalizedTime() const { return state ? time / state->length : 0; }
    };
    // In a transition the state before it is still the current one.
    Playing Current(size_t layer = 0) const;
    Playing Next(size_t layer = 0) const;  // nothing outside a transition

protected:
    void OnWake() override;
    void OnUpdate() override;

private:
    // What a track moves, and where it stood when the track's state was entered.
    struct Target {
        Transform* transform;
        Vector3 position, scale;
        Quaternion rotation;
    };
    struct Layer {
        const AnimationLayer* plan;
        Playing playing, leaving;     // the second only in a transition
        std::vector<Target> targets;  // of the state's tracks
    };
    Ref<AnimationStates> asset;
    std::vector<Layer> layers;

    void Enter(Layer& layer, const std::string& name);
    void Advance(size_t index, float seconds);
    static void Show(const Layer& layer);
    void TellMoments(size_t index, float from);
};

}  // namespace keepfront
