#pragma once

#include "engine/render/MeshRenderer.h"
#include "game/entities/NeutralTowerEntity.h"

namespace keepfront {

// Lights the window of a neutral building while it is at work.
class NeutralBuildingDisplay final : public Component {
public:
    Ref<NeutralTowerEntity> buildingEntity;
    FIELDS(buildingEntity)

protected:
    void OnWake() override;

private:
    float light = 0;
    RoutineHandle glow;

    void SetLight(float value);
    Routine Glow(bool isActive);
};

}  // namespace keepfront
