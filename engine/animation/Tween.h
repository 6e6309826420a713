#pragma once

#include "engine/animation/Easing.h"
#include "engine/core/Object.h"
#include "engine/scene/Transform.h"

#include <functional>
#include <memory>
#include <vector>

namespace keepfront {

struct TweenState;

// A motion that was started. It may be dropped; the motion goes on.
class TweenHandle {
public:
    bool IsPlaying() const;
    void Kill();      // where it stands, and nobody is told
    void Complete();  // at its end, as if its time were over

private:
    friend class Tween;
    std::weak_ptr<TweenState> state;
};

// A change that takes its time, in game time or real time:
//
//     Tween::Scale(lid, Vector3(1.1f), 0.2f).Ease(Easing::OutCubic).OnComplete(Open).Play();
//     Tween::Sequence().Append(Tween::Move(shell, top, 0.3f)).Wait(0.1f).Append(Tween::Move(shell, end,
//     0.2f)).Play();
//
// It begins where its target stands when its turn comes, and ends silently when the target is destroyed.
class Tween {
public:
    static Tween Move(Transform& target, const Vector3& to, float seconds);  // in the world
    static Tween Scale(Transform& target, const Vector3& to, float seconds);
    // Jumps by `punch` and swings back to where it was.
    static Tween PunchScale(Transform& target, const Vector3& punch, float seconds, int swings = 10);
    // Any number, from one value to another.
    static Tween Value(Object* owner, float from, float to, float seconds, std::function<void(float)> set);

    // Tweens one after the other, side by side, or from a given time on.
    static Tween Sequence();
    Tween&& Append(Tween next) &&;
    Tween&& Join(Tween beside) &&;  // begins with the one before
    Tween&& Insert(float at, Tween one) &&;
    Tween&& Wait(float seconds) &&;
    Tween&& Call(std::function<void()> call) &&;

    Tween&& Ease(Easing easing) &&;  // OutQuad if nothing is said
    Tween&& Delay(float seconds) &&;
    Tween&& InRealTime() &&;
    Tween&& Loop(int rounds, bool thereAndBack = false) &&;  // -1: for ever
    Tween&& OnComplete(std::function<void()> call) &&;

    TweenHandle Play() &&;

    // Moves all of them; called by the frame.
    static void Update();

private:
    std::shared_ptr<TweenState> state;

    // `begin` answers what each step does with the eased part of the way.
    using Step = std::function<void(float)>;
    static Tween Of(Object* target, float seconds, std::function<Step()> begin);
};

}  // namespace keepfront
