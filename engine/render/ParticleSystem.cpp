/*
 * Throws particles, moves them and hands them to the draw list. Play starts a round with a burst;
 * from then on OnUpdate ages and moves the living, removes the dead and lets Throw add new ones by
 * rate until the round ends or begins again. All new particles pass through Emit, which keeps to
 * maxCount, and Make, which draws their values at random.
 */
#include "engine/render/ParticleSystem.h"

#include "engine/core/Gradient.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/Solids.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

COMPONENT(ParticleSystem)

static float Between(const Vector2& range) { return Random::Cosmetic().Range(range.x, range.y); }

static Vector3 Direction(float spread) {
    // A sphere's surface is spread evenly over its height, so an even height gives even
    // directions, without crowding round the axis. A spread of 180 lets it run from -1 to 1, the
    // whole sphere.
    float turn = Between({0, 2 * Pi}), height = Between({std::cos(spread * DegreesToRadians), 1});
    float flat = std::sqrt(std::max(0.0f, 1 - height * height));
    return {flat * std::cos(turn), flat * std::sin(turn), height};
}

void ParticleSystem::OnEnable() {
    Drawable::OnEnable();
    if (playsAtOnce) Play();
}

void ParticleSystem::Play() {
    if (playing) return;
    playing = true;
    time = owed = 0;
    Emit(burst);
}

void ParticleSystem::Emit(int count) {
    // With 95 of 100 alive, Emit(10) makes 5. A full system gives zero or less, and the loop
    // doesn't run.
    count = std::min(count, maxCount - static_cast<int>(particles.size()));
    for (int i = 0; i < count; i++) particles.push_back(Make());
}

Particle ParticleSystem::Make() const {
    Particle made;
    // Volume grows with the cube of the radius, so the cube root fills the ball evenly: 0.125
    // lands at half the radius.
    made.position = Direction(180) * radius * std::cbrt(Between({0, 1}));
    made.velocity = Direction(spread) * Between(speed);
    if (inWorld) {
        made.position = GetTransform().TransformPoint(made.position);
        made.velocity = GetTransform().Rotation() * made.velocity;
    }
    made.rotation = startRotation;
    made.size = Between(size);
    made.life = Between(life);
    made.color = startColor;
    return made;
}

void ParticleSystem::OnUpdate() {
    float delta = Time::Delta();
    for (Particle& one : particles) {
        one.age += delta;
        one.velocity.y -= gravity * delta;
        one.position += one.velocity * delta;
        one.color = Mixed(startColor, endColor, one.age / one.life);
    }
    // Goes before Throw, so that the dead make room under maxCount in the same frame.
    std::erase_if(particles, [](const Particle& one) { return one.age >= one.life; });
    if (playing) Throw(delta);
}

void ParticleSystem::Throw(float delta) {
    time += delta;
    owed += rate * delta;
    Emit(static_cast<int>(owed));
    // Keeps the fraction for later frames. At 10 a second and 0.016 seconds a frame, the seventh
    // frame reaches 1.12, throws one and carries 0.12 over.
    owed -= std::floor(owed);
    if (time < duration) return;
    if (!loops) return Stop();
    // What ran past the end counts for the next round. A frame longer than several rounds still
    // brings one burst.
    time = std::fmod(time, duration);
    Emit(burst);
}

void ParticleSystem::AddTo(DrawList& list) const {
    for (const Particle& one : particles) {
        float grown = one.size * sizeOverLife.Evaluate(one.age / one.life);
        Matrix place = glm::translate(Matrix(1), one.position);
        if (one.rotation != Vector3(0)) {
            place *= glm::mat4_cast(Euler(one.rotation.x, one.rotation.y, one.rotation.z));
        }
        place = glm::scale(place, Vector3(grown));
        list.items.push_back({.mesh = mesh ? mesh.Get() : PebbleMesh(),
                              .material = &GetMaterial(),
                              .place = inWorld ? place : GetTransform().ToWorld() * place,
                              .tint = one.color,
                              .layers = LayerBit(),
                              .renderingLayers = renderingLayers});
    }
}

}  // namespace keepfront
