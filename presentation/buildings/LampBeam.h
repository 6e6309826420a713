#pragma once

#include "engine/render/MeshRenderer.h"

namespace keepfront {

// Two fans of light that leave the headquarters' lamp and sweep round. They follow the lamp of the model that
// stands beside this object.
class LampBeam final : public Component {
public:
    Ref<Material> material;
    float pace = 9;      // degrees a second
    float heading = 60;  // where they begin
    FIELDS(material, pace, heading)

protected:
    void OnWake() override;
    void OnLateUpdate() override;
};

}  // namespace keepfront
