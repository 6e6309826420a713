#pragma once

#include "game/data/ids/TargetingPriority.h"
#include "game/saved/BulletSavedData.h"

#include <vector>

namespace keepfront {

// What upgrades and doctrines have made of a weapon, in the save of the run.
struct WeaponSavedData {
    std::string EntityID;
    bool Enabled = true;
    float DistanceRangeMin = 0, DistanceRangeMax = 0;  // only older versions of the game read these
    int32_t MagazineSize = 0;
    GameEffectValue ReloadTime, RateOfFire;
    int32_t MaximumExitPoint = 0;
    int32_t Heading = -1;  // in degrees: to the next foe it turns from here; older saves have none
    bool IsDetection = false;
    std::vector<TargetingPriority> TargetingPriorities;  // and these
    BulletSavedData DummyBullet;
    FIELDS(EntityID, Enabled, DistanceRangeMin, DistanceRangeMax, MagazineSize, ReloadTime, RateOfFire,
           MaximumExitPoint, Heading, IsDetection, TargetingPriorities, DummyBullet)
};

}  // namespace keepfront
