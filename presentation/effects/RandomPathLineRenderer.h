#pragma once

#include "engine/render/LineRenderer.h"
#include "engine/render/ParticleSystem.h"

namespace keepfront {

// Lightning: the line of its object stands between two places, and its corners jump 30 times a second.
class RandomPathLineRenderer final : public Component {
public:
    Ref<SceneObject> origin, destination;             // here, if there is none
    int32_t positions = 10;                           // of the line's corners, both ends included
    float maxPathHeight = 1;                          // up or down, in tiles
    Ref<ParticleSystem> muzzleSpark, collisionSpark;  // what flies off at both ends; each may be missing
    FIELDS(origin, destination, positions, maxPathHeight, muzzleSpark, collisionSpark)

    void SetOrigin(SceneObject& value) { origin = &value; }
    void Play();
    void Play(SceneObject& to);
    void Stop();
    bool IsPlaying() const { return isPlaying; }

protected:
    void OnWake() override;
    void OnUpdate() override;

private:
    bool isPlaying = false;
    float untilJump = 0;  // seconds

    void Jump();
};

}  // namespace keepfront
