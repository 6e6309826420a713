#pragma once

#include "engine/render/FramePass.h"
#include "presentation/rendering/BlurProfile.h"

namespace keepfront {

// The mask leaves a circle sharp; its measures are parts of the picture's height.
struct BlurSettings {
    bool pushToCamera = false;  // shows the result; otherwise it is only there as _CameraBlurTexture
    int blurPasses = 2, downSample = 1;
    float blurWeight = 1, blurMaskRadius = 0, blurMaskSmoothness = 0, saturation = 1;
    Color color;
    FIELDS(pushToCamera, blurPasses, downSample, blurWeight, blurMaskRadius, blurMaskSmoothness, saturation,
           color)

    FramePoint renderPassEvent = FramePoint::AfterTransparents;
    Ref<BlurProfile> profileOverride;

    float BlurWeight() const { return Effective(&BlurProfile::blurWeight, blurWeight); }
    float BlurMaskRadius() const { return Effective(&BlurProfile::blurMaskRadius, blurMaskRadius); }
    float BlurMaskSmoothness() const {
        return Effective(&BlurProfile::blurMaskSmoothness, blurMaskSmoothness);
    }
    float Saturation() const { return Effective(&BlurProfile::saturation, saturation); }
    Color GetColor() const { return Effective(&BlurProfile::color, color); }

private:
    template <class T>
    T Effective(ProfileParameter<T> BlurProfile::*parameter, const T& own) const {
        return profileOverride ? ((*profileOverride).*parameter).Or(own) : own;
    }
};

}  // namespace keepfront
