#pragma once

#include "engine/render/Material.h"
#include "game/entities/buildings/BuildingEntity.h"

namespace keepfront {

// A building as one sees it: the model of its id, in the colors of the player's faction. Its weapons turn
// what the model lets them turn. The pointer finds the building where the model is.
class BuildingModel final : public Component {
public:
    Ref<BuildingEntity> buildingEntity;
    Ref<Material> material;
    FIELDS(buildingEntity, material)

    static const std::string& Palette();  // of the player's faction

protected:
    void OnWake() override;

private:
    Ref<SceneObject> model;

    void Show();
    void FitColliders();
};

}  // namespace keepfront
