/*
 * Draws a jagged line between two objects for as long as it plays. Play starts the sparks and
 * makes the first line at once; after that OnUpdate has a new one made whenever the countdown is
 * over. Jump stops everything if either end is gone.
 */
#include "presentation/effects/RandomPathLineRenderer.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"

namespace keepfront {

COMPONENT(RandomPathLineRenderer)

void RandomPathLineRenderer::OnWake() {
    if (!origin) origin = &GetObject();
    if (!destination) destination = &GetObject();
}

void RandomPathLineRenderer::Play(SceneObject& to) {
    destination = &to;
    Play();
}

void RandomPathLineRenderer::Play() {
    isPlaying = true;
    if (muzzleSpark) muzzleSpark->GetTransform().SetPosition(origin->transform.Position());
    for (ParticleSystem* spark : {muzzleSpark.Get(), collisionSpark.Get()}) {
        if (spark) spark->Play();
    }
    Jump();
}

void RandomPathLineRenderer::Stop() {
    isPlaying = false;
    for (ParticleSystem* spark : {muzzleSpark.Get(), collisionSpark.Get()}) {
        if (spark) spark->Stop();
    }
    Get<LineRenderer>()->points.clear();
}

void RandomPathLineRenderer::OnUpdate() {
    untilJump -= Time::RealDelta();
    // While game time stands still the line keeps its shape, although the countdown runs in real
    // time.
    if (isPlaying && Time::Delta() > 0 && untilJump <= 0) Jump();
}

void RandomPathLineRenderer::Jump() {
    if (!origin || !destination) return Stop();
    // Set, not added: at 60 frames a second the countdown falls below 0 with the second frame,
    // which makes 30 jumps a second.
    untilJump = 0.03f;
    Vector3 from = origin->transform.Position(), to = destination->transform.Position();
    std::vector<Vector3>& points = Get<LineRenderer>()->points;
    // `positions` has to be 2 or more: the first corner stays at `from` and the last becomes `to`.
    points.assign(static_cast<size_t>(positions), from);
    for (int32_t i = 1; i < positions - 1; i++) {
        float part = static_cast<float>(i) / static_cast<float>(positions + 1);
        points[i] = glm::mix(from, to, part) + Random::Cosmetic().Range(-maxPathHeight, maxPathHeight) * Up;
    }
    points.back() = to;
    if (collisionSpark) collisionSpark->GetTransform().SetPosition(to);
}

}  // namespace keepfront
