/*
 * Swaps by place in two parallel lists; a renderer whose material isn't among the originals keeps
 * it.
 */
#include "dormant/util/SwapMaterials.h"

namespace keepfront {

COMPONENT(SwapMaterials)

void SwapMaterials::Execute() {
    for (MeshRenderer* one : GetObject().GetAllInChildren<MeshRenderer>(true)) {
        auto original = std::find(originalMaterials.begin(), originalMaterials.end(), one->SharedMaterial());
        // at() throws if the second list is too short for the place found in the first.
        if (original != originalMaterials.end())
            one->SetSharedMaterial(replaceMaterials.at(original - originalMaterials.begin()));
    }
}

}  // namespace keepfront
