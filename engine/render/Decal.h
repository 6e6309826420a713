#pragma once

#include "engine/render/Drawable.h"

namespace keepfront {

// Throws a picture on what stands in a box before it: along its forward axis, as deep as `size` says.
class Decal : public Drawable {
public:
    Vector3 size{1, 1, 1};
    Ref<Material> material;
    FIELDS(size, material, renderingLayers)

    void AddTo(DrawList& list) const override;

protected:
    void OnWake() override;
};

}  // namespace keepfront
