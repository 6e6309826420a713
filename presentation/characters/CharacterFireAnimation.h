#pragma once

#include "presentation/characters/CharacterEntityAnimation.h"
#include "presentation/characters/Fade.h"

namespace keepfront {

// How somebody stands who has stopped to fight: astride, turned to the target. Guns are levelled and kick;
// who only reaches his neighbours strikes.
class CharacterFireAnimation final : public CharacterEntityAnimation {
public:
    float Aim() const { return aim.Value(); }  // 0 on the way, 1 in the pose
    float Turn() const;                        // from the way ahead to the target
    Matrix Posture(bool turnsWhole) const;     // vehicles turn only their head
    Matrix Hand() const;                       // of what the right hand holds, round the hand

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Fade aim{0.15f};
    Ref<Weapon> weapon;
    bool isMelee = false;
    double shotTime = -1e9;

    void OnSpawn();
    void Watch(bool isWatching);
    float Kick() const;  // from 1, when it has just fired, to 0
    float Blow() const;  // 0 raised, 1 struck
};

}  // namespace keepfront
