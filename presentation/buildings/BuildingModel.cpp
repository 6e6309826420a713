/*
 * Puts up the model for the building's type once the entity is initialized, and replaces it each
 * time that happens again. The weapon slots get the new model and the colliders are fitted to its
 * bounds, so neither keeps to the old one.
 */
#include "presentation/buildings/BuildingModel.h"

#include "engine/models/ModelObject.h"
#include "engine/physics/Collider.h"
#include "engine/scene/World.h"
#include "game/data/ids/FactionsType.h"
#include "game/data/player/FactionData.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/weapons/WeaponSlot.h"

namespace keepfront {

COMPONENT(BuildingModel)

void BuildingModel::OnWake() {
    buildingEntity->OnInitiliazed.Add(this, [this] { Show(); });
}

const std::string& BuildingModel::Palette() {
    // Without a faction the first known one lends its palette.
    const std::string& faction = RunningGame::Get().faction();
    return FactionData::ResourceLoad(faction.empty() ? FactionsType::Keys.front() : faction)->palette;
}

void BuildingModel::Show() {
    Destroy(model);
    model =
        &PlaceModel(buildingEntity->buildingType,
                    {.palette = Palette(), .stands = true, .material = material, .parent = &GetTransform()});
    for (auto& slot : buildingEntity->weaponSlots) slot->UseModel(*model);
    FitColliders();
}

void BuildingModel::FitColliders() {
    const Bounds& bounds = FindModel(buildingEntity->buildingType, Palette())->bounds;
    for (auto& one : buildingEntity->buildingEntityColliders) {
        auto* box = one->Get<BoxCollider>();
        box->center = bounds.center;
        // Extents reach from the center to one side: 1.5 makes a box 3 wide.
        box->size = bounds.extents * 2.0f;
    }
}

}  // namespace keepfront
