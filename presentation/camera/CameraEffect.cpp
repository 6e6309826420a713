#include "engine/render/OrbitRig.h"
#include "engine/scene/Template.h"

namespace keepfront {

// Shakes the view, whenever an event of the scene asks for it.
class CameraEffect final : public Component {
public:
    ACTIONS(ShakeCamera)

    void ShakeCamera() { Get<OrbitRig>()->Shake(); }
};
COMPONENT(CameraEffect)

}  // namespace keepfront
