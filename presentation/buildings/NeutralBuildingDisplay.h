#pragma once

#include "engine/render/MeshRenderer.h"
#include "engine/scene/Template.h"
#include "game/entities/buildings/NeutralTowerEntity.h"
#include "presentation/buildings/AdjacentRangeProjector.h"

namespace keepfront {

// Lets a neutral building glow while it is at work, its window most of all; asleep it is dark. Round one that
// sleeps the player sees where he would wake it, while he points at it or has something in hand; round the
// selected one always.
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
    bool isActive = false, isPlacing = false, isPointed = false, isSelected = false;
    float light = 0;
    RoutineHandle glow;

    std::vector<MeshRenderer*> Windows() const;
    void SetLight(float value);
    Routine Glow(bool active);
    void ShowRange();
    AdjacentRangeProjector& Projector();
};

}  // namespace keepfront
