#pragma once

#include "presentation/rendering/BlurSettings.h"

namespace keepfront {

// Blurs a camera's picture in steps that reach farther and farther.
class BlurPass : public FramePass {
public:
    void Setup(Material* material, const BlurSettings& settings);
    void Draw(Painter& painter) override;

private:
    Ref<Material> material;
    const BlurSettings* settings = nullptr;

    void OnCameraSetup() const;
};

}  // namespace keepfront
