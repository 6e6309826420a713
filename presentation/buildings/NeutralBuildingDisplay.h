#pragma once

#include "engine/render/MeshRenderer.h"
#include "engine/scene/Template.h"
#include "game/entities/buildings/NeutralTowerEntity.h"
#include "presentation/buildings/AdjacentRangeProjector.h"

namespace keepfront {

// Lights the window of a neutral building while it is at work. As long as the player has something in hand,
// he sees where it would wake it.
class NeutralBuildingDisplay final : public Component {
public:
    Ref<NeutralTowerEntity> buildingEntity;
    Ref<Template> activeEffect;  // what rises from its window meanwhile
    FIELDS(buildingEntity, activeEffect)

protected:
    void OnWake() override;
    void OnDestroy() override;

private:
    Ref<AdjacentRangeProjector> neutralAdjacentRangeProjector;
    bool isActive = false;
    float light = 0;
    RoutineHandle glow;

    std::vector<MeshRenderer*> Windows() const;
    void SetLight(float value);
    Routine Glow(bool active);
    void ShowRange();
};

}  // namespace keepfront
