#pragma once

#include "engine/animation/Tween.h"

namespace keepfront {

// Lets something jump, so that one sees it change. It swings back to its own size, also when it jumps again
// before.
class Punch {
public:
    void Play(Transform& what, float by, float seconds, int swings = 10) {
        running.Kill();
        what.SetLocalScale(Vector3(1));
        running = Tween::PunchScale(what, Vector3(by), seconds, swings).InRealTime().Play();
    }

private:
    TweenHandle running;
};

}  // namespace keepfront
