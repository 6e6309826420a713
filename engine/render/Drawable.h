#pragma once

#include "engine/render/DrawList.h"
#include "engine/scene/SceneObject.h"

namespace keepfront {

// A component that can be seen. While it works, it adds to what every frame draws.
class Drawable : public Component {
public:
    uint32_t renderingLayers = 1;  // marks, by which outlines and decals choose

    // The material that others may share, and the copy that belongs to this component alone: made when first
    // asked for, and drawn from then on.
    Material* SharedMaterial() const { return shared; }
    void SetSharedMaterial(Material* material);
    Material& OwnMaterial();

    virtual void AddTo(DrawList& list) const = 0;

    // Fills the list with everything there is.
    static void Collect(DrawList& list);

protected:
    void OnEnable() override;
    void OnDisable() override;

    const Material& GetMaterial() const;
    uint32_t LayerBit() const { return 1u << GetObject().layer; }

private:
    Ref<Material> shared;
    std::unique_ptr<Material> own;
    size_t place = 0;  // in the list of all
};

}  // namespace keepfront
