#pragma once

#include "engine/scene/SceneObject.h"

#include <limits>

namespace keepfront {

// Whom the next press would reach, at one place of the screen or as a key. It means the one whom the player
// sees there: a newcomer must have been in sight for a while, unless the player has chosen him before.
class Addressee {
public:
    explicit Addressee(float patience) : patience(patience) {}

    // By the frame: who is there. Nobody is the board.
    void Look(const SceneObject* one);
    void Choose(const SceneObject* one);  // the player has pressed him, or gone to him
    // A press that he doesn't hear. Whoever pressed just before he came, and presses on, hasn't seen him yet.
    void Refuse(double lastPress);

    void Renew(const SceneObject& one);  // the player has yet to see what he stands for now

    bool Means(const SceneObject* pressed, float itsPatience = 0) const;
    bool Is(const SceneObject& one) const { return there == one.InstanceId(); }

private:
    float patience;                  // in seconds
    int32_t there = 0, chosen = -1;  // ids: they outlive whoever goes
    double since = -std::numeric_limits<double>::infinity();
};

}  // namespace keepfront
