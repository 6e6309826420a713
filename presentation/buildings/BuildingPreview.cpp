#include "presentation/buildings/BuildingPreview.h"

#include "engine/render/MeshRenderer.h"
#include "game/entities/WeaponSlot.h"

namespace keepfront {

COMPONENT(BuildingPreview)

void BuildingPreview::OnWake() {
    buildingEntity->OnUpdateVisualsState.Add(this, [this](bool isPreview, bool isValid) {
        for (MeshRenderer* one : GetObject().GetAllInChildren<MeshRenderer>(true))
            one->tint = isPreview && !isValid ? previewColorInvalid : Color();
    });
}

}  // namespace keepfront
