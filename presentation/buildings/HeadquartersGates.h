#pragma once

#include "game/entities/buildings/HQEntity.h"

namespace keepfront {

// The headquarters has a gate over each road of its zone, and none where there is no road.
class HeadquartersGates final : public Component {
public:
    Ref<HQEntity> buildingEntity;
    FIELDS(buildingEntity)

protected:
    void OnWake() override;

private:
    void ApplyPathConfiguration();
};

}  // namespace keepfront
