#pragma once

#include "engine/animation/Curve.h"
#include "engine/render/Drawable.h"

namespace keepfront {

struct Particle {
    Vector3 position{0}, velocity{0};
    Vector3 rotation{0};  // in degrees
    float size = 1;
    Color color{1, 1, 1, 0};  // the last value is how strongly it shines
    float age = 0, life = 1;
    std::array<Vector4, 2> custom{Vector4(0), Vector4(0)};  // for whoever moves particles by rules of its own
};

// Throws many small things: sparks, smoke, splinters.
class ParticleSystem : public Drawable {
public:
    Ref<Mesh> mesh;  // of each particle; a pebble if there is none

    float duration = 1;  // of one round of throwing
    bool loops = false, playsAtOnce = true;
    float rate = 10;  // particles a second
    int burst = 0;    // at the beginning of each round
    int maxCount = 100;
    Vector2 life{1, 1}, speed{1, 1}, size{0.1f, 0.1f};  // each between two numbers
    float spread = 25;                                  // degrees off the forward axis; 180 for all sides
    float radius = 0;                                   // of the ball in which they begin
    float gravity = 0;
    Vector3 startRotation{0};
    Color startColor{1, 1, 1, 0}, endColor{1, 1, 1, 0};
    AnimationCurve sizeOverLife = AnimationCurve::Linear(0, 1, 1, 0);
    bool inWorld = true;  // or carried along by the object
    FIELDS(duration, loops, playsAtOnce, rate, burst, maxCount, life, speed, size, spread, radius, gravity,
           startRotation, startColor, endColor, sizeOverLife, inWorld, renderingLayers)

    void Play();
    // No new particles; those under way live on.
    void Stop() { playing = false; }
    void Clear() { particles.clear(); }
    void Emit(int count);

    bool IsEmitting() const { return playing; }
    bool IsPlaying() const { return playing || !particles.empty(); }
    float PlaybackTime() const { return time; }

    // Those that live now, to be read and changed.
    std::vector<Particle>& Particles() { return particles; }

    void AddTo(DrawList& list) const override;

protected:
    void OnEnable() override;
    void OnUpdate() override;

private:
    std::vector<Particle> particles;
    bool playing = false;
    float time = 0, owed = 0;

    void Throw(float delta);
    Particle Make() const;
};

}  // namespace keepfront
