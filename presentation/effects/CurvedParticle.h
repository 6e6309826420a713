#pragma once

#include "engine/animation/Curve.h"
#include "engine/render/ParticleSystem.h"

namespace keepfront {

// Leads the particles of its object along curves from here to another place. All are as far as the system's
// own time.
class CurvedParticle final : public Component {
public:
    // The way along one axis of the world.
    struct RandomizableAnimationCurve {
        bool Randomize = false;  // or straight on
        Vector2 RandomRange{0, 0};
        int32_t RandomSteps = 0;  // bends on the way
        AnimationCurve Curve;
        FIELDS(Randomize, RandomRange, RandomSteps)

        void Lead(float from, float to);
        float Angle(float time) const;  // degrees, as steep as it is at that time
    };
    Ref<SceneObject> destination;      // here, if there is none
    bool randomizeByParticle = false;  // each on a way of its own
    bool forceOrientation = true;      // they turn along their way
    RandomizableAnimationCurve animationCurveX, animationCurveY, animationCurveZ;
    FIELDS(destination, randomizeByParticle, forceOrientation, animationCurveX, animationCurveY,
           animationCurveZ)

protected:
    void OnLateUpdate() override;

private:
    using Way = std::array<RandomizableAnimationCurve, 3>;
    std::vector<Way> ways;  // of each particle, or one for all

    Way NewWay() const;
};

}  // namespace keepfront
