#pragma once

#include "game/entities/buildings/BuildingEntity.h"

namespace keepfront {

// The building whose panel opens.
struct BuildingViewData {
    Ref<keepfront::BuildingEntity> BuildingEntity;
};

// The building that the player is about to sell.
struct SellConfirmViewData {
    Ref<keepfront::BuildingEntity> BuildingEntity;
};

}  // namespace keepfront
