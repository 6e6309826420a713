#pragma once

#include "engine/render/FramePass.h"

namespace keepfront {

// Measures the sea round the explored land for the fog, whenever that land has changed.
class Coast : public FramePass {
public:
    Coast() { point = FramePoint::BeforeOpaques; }
    void Draw(Painter& painter) override;

private:
    static constexpr float Span = 96;  // of the world
    static constexpr int Size = 512;

    RenderTexture measured{Size, Size, PixelFormat::RgbaHalf};
    Material material{"Coast"};
    std::vector<Vector4> seen;
};

}  // namespace keepfront
