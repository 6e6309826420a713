/*
 * Sets an object's place from the weighted clips of a timeline. Clips on one spline have their
 * places along it blended, while those on different splines have their positions in space blended.
 */
#include "framework/animation/PositionOnSpline.h"

namespace keepfront {

COMPONENT(PositionOnSplineTrack)

static Quaternion Along(const SplinePoint& point) { return LookRotation(point.tangent, point.up); }

void PositionOnSplineMixerBehaviour::ProcessFrame(
    std::span<const PlayingClip<PositionOnSplineBehaviour>> inputs, Transform* bound) const {
    if (!bound) return;
    std::vector<Spline*> splines;
    Vector3 position{0};
    Quaternion rotation = NoTurn;
    float weights = 0, t = 0;
    for (const auto& [clip, weight] : inputs) {
        // Clips without weight or spline count for nothing, so weights is above zero whenever
        // splines has an entry.
        if (weight <= 0 || !clip.spline) continue;
        splines.push_back(clip.spline);
        position += weight * clip.spline->At(clip.normalizedT).position;
        weights += weight;
        t += weight * clip.normalizedT;
        Quaternion look = Along(clip.spline->At(weight * clip.normalizedT));
        bool isFirst = glm::dot(rotation, NoTurn) > 0.999999f;
        rotation = isFirst ? look : glm::slerp(rotation, look, weight);
    }
    if (splines.empty()) return;
    if (splines.size() == 1 || splines[0] == splines[1]) {
        // Keeps the object on the curve: 0.2 and 0.6 at half weight each give 0.4 along it, not a
        // point on the straight line between.
        SplinePoint point = splines[0]->At(t);
        position = point.position;
        rotation = Along(point);
    } else {
        // Without this, weights that add up to less than 1 would pull the object toward the
        // origin.
        position /= weights;
    }
    bound->SetPosition(position);
    if (RotateToSpline) bound->SetRotation(rotation);
}

void PositionOnSplineTrack::Play(float, float to) {
    // Only the end of the time step matters, so a jump in time gives the same place as steady
    // play.
    PositionOnSplineMixerBehaviour{rotateToSpline}.ProcessFrame(ClipsAt(to, clips),
                                                                bound ? &bound->transform : nullptr);
}

}  // namespace keepfront
