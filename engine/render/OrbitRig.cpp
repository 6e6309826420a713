/*
 * Turns the heading late in each frame, lets the shake run down, and places the rig behind its
 * target.
 */
#include "engine/render/OrbitRig.h"

#include "engine/core/Time.h"

namespace keepfront {

COMPONENT(OrbitRig)

void OrbitRig::Shake(float strength, float seconds) {
    shake = strength;
    // Never zero, because Follow divides by shakeLength.
    shakeLength = shakeLeft = std::max(seconds, 0.01f);
}

void OrbitRig::OnLateUpdate() {
    heading = std::remainder(heading + headingInput * Time::RealDelta(), 360.0f);
    shakeLeft = std::max(0.0f, shakeLeft - Time::Delta());
    Follow();
}

void OrbitRig::Follow() {
    if (!target) return;
    Quaternion turn = Euler(pitch, -heading, 0);
    Vector3 place = target->transform.Position() - turn * Forward * distance;
    if (shakeLeft > 0) {
        // Fades in a straight line: a shake of 0.15 over 0.4 seconds has 0.075 left after 0.2.
        float fading = shake * shakeLeft / shakeLength, at = shakeLeft * 60;
        place += turn * Vector3(std::sin(at), std::sin(at * 1.37f + 1), 0) * fading;
    }
    GetTransform().SetPositionAndRotation(place, turn);
}

}  // namespace keepfront
