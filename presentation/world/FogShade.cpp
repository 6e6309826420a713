/*
 * Late in each frame the object's x and z go to all shaders with a 1 behind them, and disabling
 * sets the whole vector to zero.
 */
#include "presentation/world/FogShade.h"

#include "engine/render/Properties.h"
#include "engine/scene/SceneObject.h"

namespace keepfront {

COMPONENT(FogShade)

void FogShade::OnLateUpdate() {
    const Vector3& place = GetTransform().Position();
    Globals().SetVector("_FogShade", {place.x, place.z, 1, 0});
}

void FogShade::OnDisable() { Globals().SetVector("_FogShade", Vector4(0)); }

}  // namespace keepfront
