/*
 * Ties the way a character covers to its walk cycle. OnSpawn hands the entity a getVelocity
 * function that asks GetVelocity for the way of one frame, and CharacterModel reads the same cycle
 * for its pose, so feet and ground keep together. With bending on, OnUpdate also feeds Bend, which
 * smooths the turning rate into the weight by which the model leans.
 */
#include "presentation/characters/CharacterMoveAnimation.h"

#include "engine/core/Random.h"

namespace keepfront {

COMPONENT(CharacterMoveAnimation)

void CharacterMoveAnimation::OnEnable() {
    characterEntity->OnSpawn.Add(this, [this](CharacterEntity&, GameEntity*) { OnSpawn(); });
    if (!bending) return;
    characterEntity->OnUpdate.Add(this, [this](const Vector3&, const Vector3& orientation, float deltaTime) {
        Bend(orientation, deltaTime);
    });
}

void CharacterMoveAnimation::OnDisable() {
    characterEntity->OnSpawn.RemoveAll(this);
    characterEntity->OnUpdate.RemoveAll(this);
}

void CharacterMoveAnimation::OnSpawn() {
    // A random start in the cycle keeps characters that spawn together from marching in step.
    moveCycleOffset = Random::Cosmetic().Range(0.0f, static_cast<float>(moveAnimationMapData->frameCount));
    // Without this, a heading from before the spawn would count as a sharp turn in the first Bend.
    lastOrientation = GetTransform().Forward();
    characterEntity->getVelocity = [this](double time, float deltaTime) {
        return GetVelocity(time, deltaTime);
    };
}

float CharacterMoveAnimation::GetVelocity(double time, float deltaTime) const {
    // A standing character must stop here, as the length of the cycle is the distance divided by
    // its speed.
    if (deltaTime <= 0 || characterEntity->Speed() <= 0) return 0;
    if (moveAnimationMapData->isEven) return characterEntity->Speed() * deltaTime;
    // The result is tiles in this frame, not tiles per second.
    return static_cast<float>(TilesWalked(time) - TilesWalked(time - deltaTime));
}

double CharacterMoveAnimation::TilesWalked(double time) const {
    // Whole cycles are counted so that the way goes on growing across the seam. With an even
    // curve, going from 0.95 to 1.05 cycles gives 0.1 and not -0.9.
    double cycles = std::floor((moveCycleOffset + time) / ModifiedAnimationLength());
    return (cycles + GetNormalizedTimeInAnimation(time)) * moveAnimationMapData->distance;
}

float CharacterMoveAnimation::GetNormalizedTimeInAnimation(double time) const {
    double cycles = (moveCycleOffset + time) / ModifiedAnimationLength();
    float part = static_cast<float>(cycles - std::floor(cycles));
    return std::clamp(moveAnimationMapData->normalizedTimeCurve.Evaluate(part), 0.0f, 1.0f);
}

void CharacterMoveAnimation::Bend(const Vector3& orientation, float deltaTime) {
    constexpr float UsualFrame = 1.0f / 30;  // for which the factor is meant
    // The old heading seen against the new right side tells how far it has turned. Dividing by the
    // frame's time makes this a rate: 0.02 in a thirtieth of a second and 0.01 in a sixtieth both
    // give 0.5 at a factor of 25.
    float turn = -bendingFactor * glm::dot(lastOrientation, GetTransform().Right()) * UsualFrame /
                 std::max(deltaTime, 0.001f);
    currentRotationWeight = SmoothDamp(currentRotationWeight, std::clamp(turn, -1.0f, 1.0f),
                                       rotationWeightVelocity, 0.1f, deltaTime);
    lastOrientation = orientation;
}

}  // namespace keepfront
