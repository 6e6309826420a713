#pragma once

#include "engine/scene/SceneObject.h"

namespace keepfront {

// Carries a camera round a target: how far it is turned, how steeply it looks down, and from how far. Shakes
// fade by themselves.
class OrbitRig : public Component {
public:
    Ref<SceneObject> target;
    float heading = 32;  // degrees, counter-clockwise from the south, seen from above
    float pitch = 46;    // down from the horizon
    float distance = 62;
    float headingInput = 0;  // degrees a second, for as long as somebody turns it
    FIELDS(target, heading, pitch, distance)

    // Up to so many tiles to each side, fading out over the given seconds.
    void Shake(float strength = 0.15f, float seconds = 0.4f);

    // Takes its place at once; otherwise it does so late in every frame.
    void Follow();

protected:
    void OnWake() override { Follow(); }
    void OnLateUpdate() override;

private:
    float shake = 0, shakeLength = 1, shakeLeft = 0;
};

}  // namespace keepfront
