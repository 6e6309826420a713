#pragma once

#include "engine/render/MeshRenderer.h"

namespace keepfront {

// Shows all that lies below its object in other materials, each in place of one of the originals.
class SwapMaterials : public Component {
public:
    std::vector<Ref<Material>> originalMaterials, replaceMaterials;
    FIELDS(originalMaterials, replaceMaterials)
    ACTIONS(Execute)

    void Execute();
};

}  // namespace keepfront
