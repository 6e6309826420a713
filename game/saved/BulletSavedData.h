#pragma once

#include "game/data/effects/GameEffectValue.h"

#include <optional>
#include <string>

namespace keepfront {

// What upgrades and doctrines have made of a weapon's shots, in the save of the run.
struct AreaOfEffectSavedData {
    std::string EntityID;  // the name of its pool
    GameEffectValue Damage;
    float Size = 0;  // of old saves, which have no SizeValue
    std::optional<GameEffectValue> SizeValue;
    int32_t MaxTarget = 0;
    FIELDS(EntityID, Damage, Size, SizeValue, MaxTarget)
};

struct BulletSavedData {
    std::string EntityID;
    bool IsAntiAircraft = false;
    float AircraftModifier = 0, AntiAircraftModifier = 0;
    float ShieldModifier = 0, AntiShieldModifier = 0;
    bool IsPinnedTrigger = false;
    float PinnedSpeedModifier = 0, PinnedTimeLength = 0;
    std::optional<AreaOfEffectSavedData> AreaOfEffect;
    FIELDS(EntityID, IsAntiAircraft, AircraftModifier, AntiAircraftModifier, ShieldModifier,
           AntiShieldModifier, IsPinnedTrigger, PinnedSpeedModifier, PinnedTimeLength, AreaOfEffect)
};

}  // namespace keepfront
