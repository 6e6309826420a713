#pragma once

#include "game/entities/BuildingEntity.h"

namespace keepfront {

// The headquarters. Its armour grows while it falls, it sends out the player's allies, and its end is the end
// of the run.
class HQEntity : public BuildingEntity {
public:
    bool NeedUpdate() const override { return true; }
};

}  // namespace keepfront
