#pragma once

#include "engine/render/Drawable.h"

namespace keepfront {

// Shows a mesh where its object stands.
class MeshRenderer : public Drawable {
public:
    Ref<Mesh> mesh;
    Color tint;
    Shadow shadow = Shadow::Moving;
    // How it is moved from its place on the way into the picture: what trembles or recoils there stands still
    // for everybody else.
    Matrix sway{1};
    FIELDS(tint, renderingLayers)

    // A mesh of its own, which goes with the component.
    void SetOwnMesh(MeshData data);

    void AddTo(DrawList& list) const override;

private:
    std::unique_ptr<Mesh> ownMesh;
};

}  // namespace keepfront
