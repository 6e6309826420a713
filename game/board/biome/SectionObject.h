#pragma once

#include "engine/render/MeshRenderer.h"

namespace keepfront {

// A piece of ground, or something that stands on it and becomes a part of it.
class SectionObject : public Component {
public:
    std::string materialId;      // under which the biome lists its material
    std::string model, palette;  // the model that it shows, if it has no mesh of its own
    FIELDS(materialId, model, palette)

    // On this object when it has no children, else on one of them.
    MeshRenderer* Renderer() const { return renderer; }

protected:
    void OnWake() override;

private:
    Ref<MeshRenderer> renderer;
};

}  // namespace keepfront
