#pragma once

#include "engine/models/Model.h"
#include "engine/render/Mesh.h"
#include "engine/render/NumberTexture.h"
#include "presentation/characters/AnimationMapData.h"

namespace keepfront {

// A model as one mesh, and its walk as a texture that tells where each corner is in every frame.
class BakedWalk {
public:
    // Made when first asked for, and kept for all who look like this and walk like this.
    static const BakedWalk& Of(std::string_view model, std::string_view palette,
                               const AnimationMapData& cycle);

    const Mesh& GetMesh() const { return *mesh; }
    const AnimationMapData& GetAnimation() const { return animation; }
    int32_t Frame(float cycle) const;  // so far into the cycle, from 0 to 1
    static constexpr int32_t AtRest = -1;
    // The first so many corners of the mesh move, and are in the texture.
    int32_t MovingCorners() const { return movingCorners; }

private:
    std::unique_ptr<Mesh> mesh;
    std::unique_ptr<NumberTexture> map;
    AnimationMapData animation;
    int32_t movingCorners = 0;

    void Bake(const std::vector<ModelPart>& parts, const AnimationMapData& cycle);
};

}  // namespace keepfront
