#pragma once

#include "presentation/characters/AnimationMapData.h"
#include "presentation/characters/CharacterEntityAnimation.h"

namespace keepfront {

// The character's walk. It decides how far each step leads: where the cycle gathers speed, so does the
// character. Over a whole cycle it keeps its speed.
class CharacterMoveAnimation final : public CharacterEntityAnimation {
public:
    Ref<AnimationMapData> moveAnimationMapData;
    bool bending = false;  // leans into turns
    float bendingFactor = 25;
    FIELDS_OF(CharacterEntityAnimation, moveAnimationMapData, bending, bendingFactor)

    void SetMoveData(AnimationMapData* animationMapData) { moveAnimationMapData = animationMapData; }

    // The part of the cycle's way that is done, from 0 to 1.
    float GetNormalizedTimeInAnimation(double time) const;
    float GetVelocity(double time, float deltaTime) const;
    float RotationWeight() const { return currentRotationWeight; }  // -1 leans to the left, 1 to the right

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    float moveCycleOffset = 0;  // seconds
    float currentRotationWeight = 0, rotationWeightVelocity = 0;
    Vector3 lastOrientation{0};

    void OnSpawn();
    void Bend(const Vector3& orientation, float deltaTime);
    // Seconds of a cycle at the character's own speed.
    double ModifiedAnimationLength() const {
        return moveAnimationMapData->distance / characterEntity->Speed();
    }
    double TilesWalked(double time) const;
};

}  // namespace keepfront
