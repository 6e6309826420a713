#pragma once

#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"

namespace keepfront {

// The sea of glowing fog round the board. It measures the coast of the explored land whenever that land has
// changed, and every shader that knows fog reads from it.
class FogSea : public Component, FramePass {
public:
    // What the sea shares with drowned land, for decals that lie on the fog.
    static constexpr uint32_t Mark = 256;

protected:
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnApplicationFocus(bool) override { seen.clear(); }  // some drivers lose the coast, asleep

private:
    static constexpr int Size = 512;

    RenderTexture coast{Size, Size, PixelFormat::RgbaHalf};
    Material measure{"Coast"}, surface{"Sea"};
    std::vector<Vector4> seen;
    Subscription subscription = 0;

    void Draw(Painter& painter) override;
    void SetColors();
};

}  // namespace keepfront
