#pragma once

#include "game/entities/Weapon.h"

namespace keepfront {

// Fires at the road tiles before it, one after another, whether anybody stands there or not.
class StraightLineWeapon : public Weapon {
public:
    bool isContinuousLine = false;  // goes on where the road leaves the line
    bool isIgnoreHQ = false;
    float startDelay = 1;  // seconds before each magazine
    FIELDS_OF(Weapon, isContinuousLine, isIgnoreHQ, startDelay)
};

}  // namespace keepfront
