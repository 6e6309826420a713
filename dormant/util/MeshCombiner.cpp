#include "engine/render/MeshRenderer.h"

namespace keepfront {

// Says which meshes may become one when a scene is prepared. The running game only carries it along.
class MeshCombiner final : public Component {
public:
    std::vector<Ref<MeshRenderer>> meshesToCombine;
    Ref<SceneObject> parentMeshContainer;  // of what comes out
    bool setGeneratedAsStatic = false;
    // By the number of their map of light, and then by their material.
    std::map<int32_t, std::map<std::string, std::vector<Ref<MeshRenderer>>>>
        meshesWithSharedLightmapAndMaterials;
    FIELDS(meshesToCombine, parentMeshContainer, setGeneratedAsStatic, meshesWithSharedLightmapAndMaterials)
};
COMPONENT(MeshCombiner)

}  // namespace keepfront
