#pragma once

#include "framework/data/ManagedSubData.h"
#include "game/data/ids/AreaOfEffectPoolDataId.h"
#include "game/data/ids/BulletPoolDataId.h"

namespace keepfront {

ENUM(ShapeType, Circle, Line, Cone)
ENUM(TargetPointType, Enemy, FixedPoint, MovingPoint)
ENUM(TrajectoryType, Linear)

// What happens where a bullet lands, a mine is trodden on or somebody bursts.
struct AreaOfEffectData {
    AreaOfEffectPoolDataId aoEPoolDataId = AreaOfEffectPoolDataId::SimpleAoE;
    ShapeType shapeType = ShapeType::Circle;
    float size = 0;  // radius in tiles
    bool isAntiAircraft = false, isAntiShield = false, isArmorBreak = false;
    float damage = 0;
    float duration = 0, damageRate = 0;  // of an area that stays
    int32_t maxTarget = 0;               // foes hit, the one aimed at included
    FIELDS(aoEPoolDataId, shapeType, size, isAntiAircraft, isAntiShield, isArmorBreak, damage, duration,
           damageRate, maxTarget)
};

class BulletData : public ManagedSubData {
public:
    BulletPoolDataId templateId = BulletPoolDataId::AssaultTeam301A;
    float speed = 0;  // tiles a second
    TrajectoryType trajectoryType = TrajectoryType::Linear;
    TargetPointType targetPointType = TargetPointType::Enemy;
    AreaOfEffectData areaOfEffectData;
    FIELDS(templateId, speed, trajectoryType, targetPointType, areaOfEffectData)

    bool IsAntiAircraft() const { return areaOfEffectData.isAntiAircraft; }
    bool IsAntiShield() const { return areaOfEffectData.isAntiShield; }
    bool IsArmorBreak() const { return areaOfEffectData.isArmorBreak; }
};

}  // namespace keepfront
