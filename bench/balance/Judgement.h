#pragma once

#include "game/data/effects/GameEffectData.h"

namespace keepfront {

class BlueprintData;
class BuildingEntity;
class SkillData;
struct BundleCard;

// What somebody who knows the game expects of a choice on the board as it stands: roughly, in supply.
struct Judgement {
    static float Worth(const BundleCard& card);
    static float Worth(const BlueprintData& blueprint);
    // Of all effects of a doctrine, or of an upgrade of one building.
    static float Worth(const GameEffectList& effects, BuildingEntity* self = nullptr);
};

}  // namespace keepfront
