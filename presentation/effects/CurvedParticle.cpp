/*
 * Puts every particle of the system on this object onto curves, one for each world axis.
 * OnLateUpdate sets the positions itself in each frame, and has a way made for a particle that
 * isn't marked in its custom data yet. NewWay copies the three settings, and Lead fills their
 * curves between this object's place and the destination. A way is fixed once it is made, so later
 * movement of either end shows only in ways made afterwards.
 */
#include "presentation/effects/CurvedParticle.h"

#include "engine/core/Random.h"

namespace keepfront {

COMPONENT(CurvedParticle)

// It keeps near its start until the first bend, and near its end from the second one on.
void CurvedParticle::RandomizableAnimationCurve::Lead(float from, float to) {
    Curve = AnimationCurve::Linear(0, from, 1, to);
    if (!Randomize) return;
    for (int32_t i = 0; i < RandomSteps; i++) {
        float aside = Random::Cosmetic().Range(RandomRange.x, RandomRange.y);
        // Three steps give bends at 0.25, 0.5 and 0.75, so none falls on the ends at 0 and 1.
        Curve.AddKey({.time = static_cast<float>(i + 1) / static_cast<float>(RandomSteps + 1),
                      .value = (i == 0 ? from : to) + aside});
    }
    // Each tangent runs parallel to the line between both neighbours, which keeps the curve smooth
    // at its bends. That needs all keys in place, hence a second loop; the two ends have one
    // neighbour only and are left out.
    for (size_t i = 1; i + 1 < Curve.keys.size(); i++) {
        const CurveKey &before = Curve.keys[i - 1], &after = Curve.keys[i + 1];
        Curve.keys[i].inTangent = Curve.keys[i].outTangent =
            (after.value - before.value) / (after.time - before.time);
    }
}

float CurvedParticle::RandomizableAnimationCurve::Angle(float time) const {
    constexpr float Ahead = 0.1f;
    Vector2 now(time, Curve.Evaluate(time)), next(time, Curve.Evaluate(time + Ahead));
    float lengths = glm::length(now) * glm::length(next);
    if (lengths < 1e-15f) return 0;
    return std::acos(std::clamp(glm::dot(now, next) / lengths, -1.0f, 1.0f)) / DegreesToRadians;
}

CurvedParticle::Way CurvedParticle::NewWay() const {
    Way way{animationCurveX, animationCurveY, animationCurveZ};
    Vector3 from = GetTransform().Position(), to = destination ? destination->transform.Position() : from;
    for (int axis = 0; axis < 3; axis++) way[axis].Lead(from[axis], to[axis]);
    return way;
}

void CurvedParticle::OnLateUpdate() {
    auto& system = *Get<ParticleSystem>();
    float time = std::fmod(system.PlaybackTime(), system.duration);
    std::vector<Particle>& particles = system.Particles();
    for (size_t i = 0; i < particles.size(); i++) {
        Particle& one = particles[i];
        size_t own = randomizeByParticle ? i : 0;
        Vector4& isUnderWay = one.custom[1];
        // With one way for all, a particle not yet marked replaces it for the others too.
        if (isUnderWay == Vector4(0) || own >= ways.size()) {
            ways.resize(std::max(ways.size(), own + 1));
            ways[own] = NewWay();
            isUnderWay = Vector4(1);
        }
        const auto& [x, y, z] = ways[own];
        one.position = {x.Curve.Evaluate(time), y.Curve.Evaluate(time), z.Curve.Evaluate(time)};
        if (forceOrientation)
            one.rotation = {0, x.Angle(time) + system.startRotation.y,
                            y.Angle(time) - system.startRotation.z};
    }
}

}  // namespace keepfront
