#pragma once

#include "engine/render/MeshRenderer.h"

namespace keepfront {

// Shows its object's mesh in one color.
class VertexColor : public Component {
public:
    Color color{1, 1, 1, 1};
    FIELDS(color)

    void UpdateMesh();

protected:
    void OnWake() override;

private:
    Ref<MeshRenderer> renderer;
    Ref<Mesh> originalMesh;
    Mesh mesh;
};

}  // namespace keepfront
